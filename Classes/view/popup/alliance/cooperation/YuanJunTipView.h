#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that shows the room for allied soldiers at a place on the map, and opens the march that sends them.
class YuanJunTipView : public LayoutPopup {
public:
    static YuanJunTipView* create(int tile);
    bool init(int tile);
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void getData(Object* answer);
    void onSendClick(Object* sender, ControlEvent event);

    int m_tile = 0, m_room = 0;
    float m_barWidth = 0;
    Color3 m_tipColor;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_titleText, m_tipTxt1, m_numTxt0, m_numTxt;
    CCSafeObject<Button> m_cancelBtn, m_sendBtn;
    CCSafeObject<Node> m_numNode, m_progress, m_touchNode;
};

}
