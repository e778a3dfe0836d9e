/*
 * Runs a skill reset from the question to the counting of the returned points. askForReset() picks
 * the means of payment, and one of its two callbacks sends the request for the tree m_treeId.
 * resetSuccess() then sends out the balls, calls forgetSkills() and starts the timers that count
 * m_shownPoints upward. For a tree that the general does not have yet, the same button leads to
 * chooseTree() instead.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/lord/GeneralCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/skills/GeneralSkillCell.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"

// Functions for resetting skills. The player pays with an item or gold, and gets the spent points back.

namespace game {

namespace {
constexpr int mostBalls = 35, fewBalls = 30;
constexpr int countedPoints = 5;

int resetPrice() { return CCCommonUtils::getGoldBuyItem(itemIds::skillReset); }
int freePoints() { return generals()->getFreePointsOfLord(); }
}

void GeneralSkillListPopUpView::onClickReset(Object*) { askForReset(texts::ok); }

void GeneralSkillListPopUpView::onSkillReset(Object*, ControlEvent) {
    if (m_general->skillTrees.count(m_treeId))
        askForReset(texts::resetSkills);
    else
        chooseTree();
}

void GeneralSkillListPopUpView::askForReset(const std::string& yesTextId) {
    if (m_isResetting) return;
    const std::string question = lang(texts::askToResetSkills, CC_CMDITOA(resetPrice()));
    // An owned item comes before gold. The question names the gold price in both cases, but
    // yesTextId is used only for gold.
    if (toolInfo(itemIds::skillReset).getCNT() > 0) {
        YesNoDialog::showVariableTitle(question, Callback::create(this, &GeneralSkillListPopUpView::resetTalentByTool), lang(texts::ok));
        return;
    }
    YesNoDialog::showButtonAndGold(question, Callback::create(this, &GeneralSkillListPopUpView::confirmResetSkill), lang(yesTextId),
                                   resetPrice());
}

void GeneralSkillListPopUpView::chooseTree() {
    std::vector<std::string>& offered = m_general->selectableAbilities;
    const auto chosen = std::find(offered.begin(), offered.end(), m_treeId);
    if (chosen == offered.end()) return;
    // The values are captured by copy and the view is not captured at all, because
    // goBackPopupView() below may end this view before the command fails. The list must be copied
    // here, before clear() empties it.
    const auto takeBack = [general = Ref<GeneralInfo>(m_general.get()), treeId = m_treeId, offered] {
        generals()->removeGeneralAbility(*general, treeId);
        general->selectableAbilities = offered;
        post("generalAbilityChoose");
    };
    (new GeneralAbilityChooseCommand(m_general->uuid, static_cast<int>(chosen - offered.begin()), m_treeId))
        ->sendAndRelease(Outcome().failed(takeBack));
    generals()->addGeneralAbility(*m_general, m_treeId);
    offered.clear();
    popups()->goBackPopupView();
}

void GeneralSkillListPopUpView::confirmResetSkill() {
    // The price is read again, because the price and the player's gold may have changed while the
    // question was open.
    if (affords(resetPrice()))
        request::resetTalentsForGold(m_general->uuid, text::toInt(m_treeId), resetPrice(), Outcome(this).raising(m_isResetting));
}

void GeneralSkillListPopUpView::resetTalentByTool() {
    request::resetTalentsWithItem(m_general->uuid, text::toInt(m_treeId), Outcome(this).raising(m_isResetting));
}

void GeneralSkillListPopUpView::resetSuccess(Object*) {
    // The start value and the balls come first, because both must be taken from the state before
    // forgetSkills().
    m_shownPoints = freePoints();
    post("Skill_Reset_Effect");
    flyPointsOf(skillTree::war, m_tabValue1);
    flyPointsOf(skillTree::growth, m_tabValue2);
    flyPointsOf(skillTree::support, m_tabValue2);
    generals()->forgetSkills();
    scheduleOnce(&GeneralSkillListPopUpView::delayPlayAni, 0.9f);
    showHud(getShowUItype());
}

void GeneralSkillListPopUpView::flyPointsOf(const std::string& treeId, const Node* from) {
    const int balls = std::min(mostBalls, m_general->getUsePoint(treeId));
    // The shorter gap keeps a big tree from taking much longer: the last of 30 balls gets 1.2 + 29
    // * 0.08 = 3.52, the last of 35 gets 1.2 + 34 * 0.07 = 3.58.
    const float gap = balls <= fewBalls ? 0.08f : 0.07f;
    for (int i = 0; i < balls; ++i) flySkillPoint(m_aniContainer, from->convertToWorldSpace(Point()), 1.2f + i * gap, true);
}

void GeneralSkillListPopUpView::delayPlayAni(float) {
    Action* beat = Sequence::create(ScaleTo::create(0.1f, 1.2f, 1.1f), ScaleTo::create(0.1f, 1));
    m_expTxt->runAction(Sequence::create(DelayTime::create(0.05f), Repeat::create(beat, 4)));
    // The direct call below makes the first step at once and five timer steps of 0.3 seconds
    // follow, so the label rises by at most 6, however many points came back.
    m_countTicks = countedPoints;
    schedule(&GeneralSkillListPopUpView::playCountPoint, 0.3f);
    playCountPoint(0);
}

void GeneralSkillListPopUpView::playCountPoint(float) {
    // The count never passes the real number: from 3 with 5 free points it shows 4, then 5, and
    // stays at 5 for the remaining steps.
    m_shownPoints = std::min(m_shownPoints + 1, freePoints());
    showFreePoints(m_shownPoints);
    if (m_countTicks-- >= 1) return;
    unschedule(&GeneralSkillListPopUpView::playCountPoint);
    m_aniContainer->removeAllChildren();
    post("generalSkillUpdate");
}

}
