/*
 * Offers the reward of a quest with one button for claiming and one for cancelling; both end by
 * closing the popup.
 */
#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Popup that announces a finished quest. Unused in the game.
class AchieveFinishView : public LayoutPopup {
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
    // The popup keeps the id, not the quest, and looks up the reward and the guide when a button
    // is tapped.
    std::string m_questId;
};

}
