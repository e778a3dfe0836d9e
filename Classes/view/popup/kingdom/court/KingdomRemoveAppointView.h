#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class OfficeInfo;

/// Dialog about one office: its holder and its effects. With `mayAct`, the king can appoint a player or dismiss the holder.
class KingdomRemoveAppointView : public LayoutPopup {
public:
    static KingdomRemoveAppointView* create(OfficeInfo* office, bool mayAct);
    bool init(OfficeInfo* office, bool mayAct);
    void removeAppointedFun();

private:
    using PopupBaseView::init;
    void showWelfare();
    void onGoWorldClick(Object*, ControlEvent);
    void onRemoveClick(Object*, ControlEvent);
    void removeSuccess(Object*);
    void bindLayout(LayoutBinder& layout) override;

    std::vector<CCSafeObject<CCLabelZD>> m_txts;
    std::vector<CCSafeObject<Node>> m_tipNodes;
    CCSafeObject<Node> m_clickArea, m_iconNode, m_roleNode;
    CCSafeObject<CCLabelZD> m_titleTxt;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<Button> m_goBtn, m_removeBtn;
    CCSafeObject<OfficeInfo> m_office;
};

}
