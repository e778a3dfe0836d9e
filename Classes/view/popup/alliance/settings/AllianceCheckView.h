#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/alliance/settings/AllianceFlagList.h"

namespace game {

class CCLabelZD;

/// Dialog to browse the flags. Members with the necessary right can buy a new one for the alliance.
class AllianceCheckView : public LayoutPopup {
public:
    static AllianceCheckView* create();
    bool init() override;
    void onEnter() override;
    std::function<void()> getReopening() const override;

private:
    void bindLayout(LayoutBinder& layout) override;
    bool flagView();
    void setSelectFlage();
    void onChangeClick(Object* sender, ControlEvent event);
    void saveSuccess();
    void changeViewCloseCallBack(Object*) { closeSelf(); }

    std::string m_chosen;
    CCSafeObject<AllianceFlagList> m_carousel;

    // Nodes from the layout
    CCSafeObject<Node> m_bgNode1, m_flagList;
    CCSafeObject<Button> m_btnChange;
    CCSafeObject<CCLabelZD> m_goldTxt, m_btnTxt;
};

}
