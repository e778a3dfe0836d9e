/*
 * Shows one skill in one of three states, mastered, locked or learnable, and lets the player raise
 * a learnable one. refreshView() chooses the state and hands over to the matching show method; it
 * runs again after each answer and after a level-up. A press of the button raises the level in the
 * shared skill object first and then asks the manager to save it. While m_isSaving is set, a
 * level-up does not redraw the dialog. On exit, other views are told if the level has changed.
 */
#include "Classes/view/popup/lord/skills/GeneralSkillUpdatePopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/lord/skills/GeneralSkillCell.h"

namespace game {

namespace {
// valuesWithoutButton is the height of the value row for a mastered skill, which has no button
// below it.
constexpr float barWidth = 404, valuesWithoutButton = -120, conditionWidth = 150;
/// The position of a skill's cell that puts its icon at the parent node's origin.
constexpr Point cellAroundIcon{-79, -124};

std::string levelText(int level) { return lang(texts::levelNumber, CC_ITOA(level)); }

Node* sample(const char* skillId) {
    return GeneralSkillUpdatePopUpView::create(GeneralInfo::lord()->findSkill(skillId), GeneralInfo::lord());
}

const ViewEntry<GeneralSkillUpdatePopUpView> s_entry(
    "GeneralSkillUpdatePopUpView", [] { return sample("600100"); }, true);
const ViewEntry<GeneralSkillUpdatePopUpView> s_locked(
    "GeneralSkillUpdatePopUpViewLocked", [] { return sample("600200"); }, true);
}

GeneralSkillUpdatePopUpView* GeneralSkillUpdatePopUpView::create(GeneralSkillInfo* skill, GeneralInfo* general) {
    return initialised(new GeneralSkillUpdatePopUpView, skill, general);
}

bool GeneralSkillUpdatePopUpView::init(GeneralSkillInfo* skill, GeneralInfo* general) {
    // The null checks come before the layout is loaded, so the rest of the class can use m_skill
    // and m_general without asking.
    if (!skill || !general || !initWithLayout("GeneralSkillTip")) return false;
    onTapBeside(m_clickArea);
    m_skill = skill;
    m_general = general;
    m_openLevel = skill->level;
    m_titleText->setString(CCCommonUtils::getNameById(skill->skillId));
    fitButtonTitle(m_updateBtn, lang(texts::learnSkill));
    // The dialog has its own texts for name and level, so the cell hides its own. If no cell can
    // be made, the dialog still opens, without the icon.
    if (GeneralSkillCell* cell = GeneralSkillCell::create(skill, general, nullptr, false)) {
        cell->setPosition(cellAroundIcon);
        cell->lightUpCell();
        cell->hideName();
        cell->hideLevel();
        m_picContainer->addChild(cell);
    }
    refreshView();
    return true;
}

void GeneralSkillUpdatePopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_updateBtn, m_titleText, m_descriptionText, m_lvText, m_nextLVText, m_maxlvText, m_curProTxt, m_addTxt,
                 m_unlockText, m_clickArea, m_picContainer, m_proNode, m_progress, m_nextPro, m_lockNode, m_lockDetailNode, m_curRomanNode,
                 m_nextRomanNode, m_maxRomanNode, m_bgNode1, m_bgNode2);
    layout.selector("onUpdateClick", this, &GeneralSkillUpdatePopUpView::onUpdateClick);
    layout.selector("onClickCloseBtn", this, &GeneralSkillUpdatePopUpView::onClickCloseBtn);
}

void GeneralSkillUpdatePopUpView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &GeneralSkillUpdatePopUpView::saveSuccess, "saveSkillSuccess");
    news()->addObserver(this, &GeneralSkillUpdatePopUpView::saveFail, "saveSkillFAIL");
    news()->addObserver(this, &GeneralSkillUpdatePopUpView::showNewPoint, "PlayerLevelup");
    post("guide_index_change", String::create("TA_" + m_skill->skillId));
}

void GeneralSkillUpdatePopUpView::onExit() {
    PopupBaseView::onExit();
    // The exchange also stores the new level, so a second exit reports nothing twice. Opened at
    // level 3 and raised to 4, the first exit compares 3 with 4 and posts; the next one compares 4
    // with 4 and returns.
    if (std::exchange(m_openLevel, m_skill->level) == m_skill->level) return;
    if (m_skill->isAtMaximum())
        post("generalUnlockSkillUpdate", String::create(m_skill->skillId));
    else
        post("generalSkillUpdate");
}

// Updating the dialog

void GeneralSkillUpdatePopUpView::refreshView() {
    // Exactly one of the three flags is true. Mastered is tested first, so a skill at its maximum
    // never counts as locked.
    const bool isMastered = m_skill->isAtMaximum(), isLocked = !isMastered && m_skill->isLocked(), isLearnable = !isMastered && !isLocked;
    for (Node* node : {m_bgNode1.get(), m_curRomanNode.get(), m_nextRomanNode.get()}) node->setVisible(isLearnable);
    m_updateBtn->setVisible(isLearnable);
    m_bgNode2->setVisible(!isLearnable);
    m_maxRomanNode->setVisible(isMastered);
    m_lockDetailNode->setVisible(isLocked);
    m_proNode->setVisible(!isLocked && !m_skill->isActive());
    // showLocked() adds its cells anew, so the old ones must go first or they would pile up with
    // each refresh.
    m_lockNode->removeAllChildren();
    // This must start from the plain description, because showLearnable() appends a line to the
    // label. Without the reset, each refresh would add one more.
    m_descriptionText->setString(GeneralSkillInfo::describe(m_skill->skillId));
    if (isMastered) showMastered();
    if (isLocked) showLocked();
    if (isLearnable) showLearnable();
}

void GeneralSkillUpdatePopUpView::showMastered() {
    m_proNode->setPositionY(valuesWithoutButton);
    m_maxlvText->setString(levelText(m_skill->level));
    m_curProTxt->setString(valueText(valueAt(m_skill->level)));
    m_addTxt->setString("");
    showBar(m_progress, m_skill->maxLevel);
    m_nextPro->setVisible(false);
}

void GeneralSkillUpdatePopUpView::showLocked() {
    const std::vector<GeneralSkillInfo::Condition> conditions = m_skill->getConditions();
    m_unlockText->setString(lang(conditions.size() == 1 ? "client.masterFirst" : texts::needsOneOfThese));
    // Each condition gets a slot 150 wide, and the row is centred on the parent's origin: two
    // conditions start at -150 and 0, three at -225, -75 and 75.
    float x = -conditionWidth / 2 * static_cast<float>(conditions.size());
    for (const GeneralSkillInfo::Condition& condition : conditions) {
        GeneralSkillInfo* needed = m_general->getSkill(m_skill->treeId, condition.skillId);
        if (GeneralSkillCell* cell = GeneralSkillCell::create(needed, m_general, nullptr, true)) {
            cell->setPosition(x, cellAroundIcon.y);
            cell->hideName();
            cell->setBottomLvLabel(CC_ITOA(condition.level));
            m_lockNode->addChild(cell);
        }
        // The step is taken even when no cell was made, so the other cells keep their places.
        x += conditionWidth;
    }
}

void GeneralSkillUpdatePopUpView::showLearnable() {
    const int level = m_skill->level;
    // The next level exists here, because refreshView() sends a skill at its maximum to
    // showMastered().
    const float gain = valueAt(level + 1) - valueAt(level);
    m_lvText->setString(levelText(level));
    m_nextLVText->setString(levelText(level + 1));
    m_curProTxt->setString(valueText(valueAt(level)));
    m_addTxt->setString("+" + (m_skill->typeValue == 0 ? valueText(gain) : CC_ITOA_1(gain)));
    showBar(m_progress, level);
    showBar(m_nextPro, level + 1);
    const int points = generals()->getTotalFreeSkillPoint(*m_general);
    const bool isAffordable = points >= m_skill->getUpgradeSkillPointNeed();
    m_updateBtn->setEnabled(isAffordable);
    const std::string price = isAffordable ? lang("client.skillCosts", CC_ITOA(points)) : lang("client.noSkillPoint");
    m_descriptionText->setString(m_descriptionText->getString() + "\n" + price);
}

/// Returns the value of the first effect in the skill's table row, the last one in `baseValues`.
float GeneralSkillUpdatePopUpView::valueAt(int level) const {
    // An empty list counts as 0. Level 1 has the base value alone, and each further level adds
    // once: with base 500 and add 200, level 3 gives 500 + 2 * 200 = 900. Level 0 gives base minus
    // add, so the gain of the first level is also one add.
    const float base = m_skill->baseValues.empty() ? 0 : m_skill->baseValues.back();
    const float add = m_skill->addValues.empty() ? 0 : m_skill->addValues.back();
    return base + static_cast<float>(level - 1) * add;
}

std::string GeneralSkillUpdatePopUpView::valueText(float value) const {
    // For type 0 the value is in hundredths of a percent: 250 is divided to 2.5 before the percent
    // sign is added.
    return m_skill->typeValue == 0 ? CC_ITOA_1(value / 100) + "%" : CC_CMDITOA(value);
}

void GeneralSkillUpdatePopUpView::showBar(Node* bar, int level) {
    // An unlearned skill shows no bar, not even for the next level. The width follows the value
    // and not the level: with base 500, add 200 and 5 levels, level 3 is 900 of 1300, about 280 of
    // the 404 units.
    bar->setVisible(m_skill->level > 0);
    bar->setContentSize(barWidth * fractionOf(valueAt(level), valueAt(m_skill->maxLevel)), bar->getContentSize().height);
}

// Spending a point on the skill

void GeneralSkillUpdatePopUpView::onUpdateClick(Object*, ControlEvent) {
    if (m_skill->isAtMaximum()) return;
    GeneralManager* manager = generals();
    // The button goes off before the points are checked, so a second press cannot spend another
    // point during the request. If the points do not suffice, it stays off until the next
    // refreshView().
    m_updateBtn->setEnabled(false);
    if (manager->getTotalFreeSkillPoint(*m_general) < m_skill->getUpgradeSkillPointNeed()) return;
    // The level must be raised before saveSkill(), which is given the two ids but not the new
    // level.
    ++m_skill->level;
    m_isSaving = true;
    manager->saveSkill(m_skill->treeId, m_skill->skillId);
}

void GeneralSkillUpdatePopUpView::saveSuccess(Object*) {
    m_isSaving = false;
    refreshView();
    // A mastered skill leaves nothing to press, so the dialog closes. The line after this uses no
    // member, so it does not depend on the dialog still being there.
    if (m_skill->isAtMaximum()) closeSelf();
    post("guide_index_change", String::create("TA_study"));
}

void GeneralSkillUpdatePopUpView::saveFail(Object*) {
    m_isSaving = false;
    // The redraw enables the button again if there are enough points, so the player can retry.
    refreshView();
}

/// Updates the dialog after a level-up, which gives the lord a new point. Does nothing during a request, because the button must stay
/// disabled until the answer.
void GeneralSkillUpdatePopUpView::showNewPoint(Object*) {
    if (!m_isSaving) refreshView();
}

void GeneralSkillUpdatePopUpView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

}
