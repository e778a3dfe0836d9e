#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog with the contents of a pack that has just been delivered.
class FreeListView : public LayoutPopup {
public:
    static FreeListView* create(const std::string& packId);
    bool init(const std::string& packId);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClickCollectBtn(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<Button> m_okBtn;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<CCLabelZD> m_goldNumText, m_goldTitleText;
};

}
