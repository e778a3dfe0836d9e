#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Popup that announces a finished quest and offers its reward.
class AchieveFinishView : public PopupBaseView, public LayoutOwner {
public:
    static AchieveFinishView* create(const std::string& questId);
    bool init(const std::string& questId);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void keypressedBtnOk(Object* sender, ControlEvent event);
    void keypressedBtnCancel(Object* sender, ControlEvent event);

    CCSafeObject<Button> m_btnOk;
    CCSafeObject<CCLabelZD> m_titleText, m_nameTxt, m_descTxt;
    std::string m_questId;
};

}
