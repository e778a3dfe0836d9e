/*
 * Draws one goal and handles its two actions for any owner that binds the widgets. bind() has to
 * come first, then show(), which stores the goal that claim() and explain() use later. Progress is
 * visible until the goal is finished, and the button takes over from there.
 */
#include "Classes/view/popup/events/threeDays/GoalPanel.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ThreeDaysInfo.h"
#include "Classes/net/request/events.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/threeDays/ActivityLastWishTips.h"

namespace game {

ThreeDaysInfo* GoalPanel::find(const std::string& id) {
    const auto& goals = events()->lastWishQuests;
    const auto found = goals.find(id);
    return found == goals.end() ? nullptr : found->second.get();
}

void GoalPanel::bind(LayoutBinder& layout, const char* textMember) {
    BIND_MEMBERS(layout, m_picHead, m_btnReward, m_proNode, m_progress, m_progressTxt, m_rewardNode, m_rewardNum0);
    layout.member(textMember, m_text);
}

void GoalPanel::show(ThreeDaysInfo* goal, float iconSide, bool mayIconGrow) {
    constexpr float rewardSide = 50;
    if (!goal) return;
    // Holds a reference, so the goal stays valid even if the controller drops it from its map.
    m_goal = goal;
    // A goal with an aim below 2 uses its finished text; from 2 on, the number is inserted into
    // the translated one.
    m_text->setString(goal->aim < 2 ? goal->dialog : lang(goal->dialogId, CC_CMDITOA(goal->aim)));
    m_btnReward->setVisible(goal->finish);
    // A claimed goal keeps its button, disabled and with another title; the end of the event
    // disables it too.
    m_btnReward->setEnabled(!goal->receive && events()->lastWishEndTime > now());
    fitButtonTitle(m_btnReward, lang(goal->receive ? texts::rewardClaimed : texts::claimQuestReward));
    m_proNode->setVisible(!goal->finish);
    showProgress();
    showPicture(m_rewardNode, goal->rewardIcon, rewardSide);
    m_rewardNum0->setString(CC_CMDITOA(goal->rewardnum));
    showPicture(m_picHead, eventPicture(goal->icon), iconSide, mayIconGrow);
}

void GoalPanel::showProgress() {
    // Progress 3 of 12 gives a quarter of the bar. The clamp keeps 15 of 12 at full width, though
    // the text still reads 15/12, and an aim of 0 gives an empty bar instead of a division by
    // zero.
    const float share = m_goal->aim > 0 ? std::clamp(static_cast<float>(m_goal->progress) / m_goal->aim, 0.0f, 1.0f) : 0;
    m_progress->setContentSize(share * m_proNode->getContentSize().width, m_progress->getContentSize().height);
    m_progressTxt->setString(CC_CMDITOA(m_goal->progress) + "/" + CC_CMDITOA(m_goal->aim));
}

void GoalPanel::claim() const {
    if (m_goal) request::takeThreeDayReward(text::toInt(m_goal->id));
}

void GoalPanel::explain() const { openDialog(ActivityLastWishTips::create(m_goal)); }

}
