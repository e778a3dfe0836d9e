/*
 * Shows the active skills in a grid, with a panel of details for the selected one, and uses that
 * skill on request. A tapped cell posts its skill id as a notification; the dialog receives it in
 * onPicClick(), stores it in m_selectedSkillId and fills the panel. The button then either opens
 * the skill tree, for a skill not yet learned, or sends the command, whose answer goes to
 * successCallBack() for the effect that fits the skill's type. Cells and dialog each run their own
 * countdown, and both read the time left from the general manager.
 */
#include "Classes/view/popup/lord/skills/UseSkillPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/lord/GeneralCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"

namespace game {

namespace {
// The values are compared with the "type" field of the skill rows. Rescue is 11, Harvest 12, Traps
// 15 and LastActive 16; 13 has no name here but lies within the range that init() accepts.
enum SkillType { Recall = 10, Rescue, Harvest, Mobilise = 14, Traps, LastActive };
constexpr unsigned iconsInRow = 6;
constexpr Size gridSize{102, 120};
// smallIcon is the scale for the cells of the grid, whose icons are 70 wide; the details panel
// uses scale 1.
constexpr float iconSize = 100, smallIcon = 0.7f;
constexpr Point listPlace{320, 330};
constexpr float detailsHeight = 640;
constexpr int hour = 3600;
/// The place outside the wall that the camera shows for the harvest skill.
constexpr int fieldsX = 2350, fieldsY = 700;

// Without a lord, each skill counts as not learned.
bool isLearned(const std::string& skillId) { return GeneralInfo::lord() && GeneralInfo::lord()->checkHaveStudy(skillId); }

// Returns seconds: 28800 for the two listed skills and 14400 for the others. It serves only for
// the text shown while no cool-down is running; the time left comes from the manager.
int wholeCoolDown(const std::string& skillId) { return (skillId == "601000" || skillId == "602700" ? 8 : 4) * hour; }

/// Shows the icon of a skill; greyed out and with a lock if the lord has not learned it.
void showSkill(const std::string& skillId, Node* holder, Sprite* background, float scale) {
    const bool isGray = !isLearned(skillId);
    showFrame(background, generals()->getBgBySkill(skillId));
    // The background is 24 larger than the icon before scaling, which leaves a rim: 124 around 100
    // in the panel, 86.8 around 70 in the grid.
    CCCommonUtils::setSpriteMaxSize(background, (iconSize + 24) * scale, true);
    CCCommonUtils::setSpriteGray(background, isGray);
    showIcon(holder, skillId, iconSize * scale, isGray);
    // The lock is added after the icon, so it is drawn on top of it.
    if (isGray) holder->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("UI_UseSkill_lock.png"), iconSize * scale / 2));
}

/// Shows the effect of a skill in the city. If the city is open, `notification` starts the effect. Otherwise, opens the city, which starts
/// the effect itself.
void showInCity(const std::string& notification) {
    if (scenes()->isInCity())
        post(notification);
    else
        scenes()->gotoSceneById(SCENE_ID_CITY);
}

const ViewEntry<UseSkillPopUpView> s_entry("UseSkillPopUpView", &UseSkillPopUpView::create, true);
}

// The icon of one skill

UseSkillItemCell* UseSkillItemCell::create(const std::string& skillId) { return initialised(new UseSkillItemCell, skillId); }

bool UseSkillItemCell::init(const std::string& skillId) {
    Node* root = TableViewCell::init() ? CCBLoadFile("UseSkillItemCell", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    const auto tapped = [this] { onTap(); };
    TapArea::addTo(m_clickNode, tapped, steadyFinger, 1, false);
    // The data comes last, because setData() writes to the nodes that the layout has to supply
    // first.
    setData(skillId);
    return true;
}

void UseSkillItemCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_timeTxt, m_cdNode, m_head, m_ccNode, m_clickNode); }

// Serves new cells and those that the grid uses again for another skill, so it must replace
// everything that depends on the skill.
void UseSkillItemCell::setData(const std::string& skillId) {
    m_skillId = skillId;
    showSkill(skillId, m_head, m_clickNode, smallIcon);
    // This call sets the visibility of m_cdNode, which decides below whether a timer is needed.
    // The timer of the skill shown before is removed first. A cell without a cool-down gets no
    // timer until setData() is called again, as happens after the grid reloads.
    updateTime(0);
    unschedule(&UseSkillItemCell::updateTime);
    if (m_cdNode->isVisible()) schedule(&UseSkillItemCell::updateTime, countdownInterval);
}

void UseSkillItemCell::updateTime(float) {
    const int left = generals()->getCoolDownLeft(m_skillId);
    m_cdNode->setVisible(left > 0);
    m_timeTxt->setString(CC_SECTOA(left));
}

void UseSkillItemCell::onTap() {
    // Stopping the running action keeps quick taps from playing several scalings at once.
    m_ccNode->stopAllActions();
    m_ccNode->runAction(Sequence::create(ScaleTo::create(0.15f, 1.1f), ScaleTo::create(0.1f, 1)));
    post("on_skill_click", String::create(m_skillId));
}

// The page with all active skills

UseSkillPopUpView* UseSkillPopUpView::create() { return initialised(new UseSkillPopUpView); }

bool UseSkillPopUpView::init() {
    if (!initWithLayout("UseSkillViewCCB")) return false;
    setModelLayerTouchCallback([this](Touch* touch) {
        const bool showsDetails = m_useSkillNode->isVisible() || m_useNode->isVisible();
        // A touch outside the background closes the dialog, except on m_clickArea while one of the
        // two panels is visible. When both are hidden, that area does not protect the dialog from
        // closing.
        if (!isTouchInside(m_viewBg, touch) && !(showsDetails && isTouchInside(m_clickArea, touch))) closeSelf();
    });
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("sk");
    // The range includes both ends, 10 and 16. The list must be complete before the grid is added,
    // because the grid takes its counts and cells from it.
    for (const std::string& id : rows->keys())
        if (const int type = rows->dictForKey(id)->intForKey("type"); type >= Recall && type <= LastActive) m_skillIds.push_back(id);

    m_gridView = addGrid(m_listContainer, this);
    m_moveNode->runAction(MoveTo::create(0.7f, listPlace));
    m_useSkillNode->setVisible(false);
    m_useNode->setVisible(false);
    m_skillTitle->setString(lang(texts::activeSkills));
    // The timer runs from the start, but updateCDTime() returns at once until a skill is selected.
    schedule(&UseSkillPopUpView::updateCDTime, countdownInterval);
    return true;
}

void UseSkillPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_viewBg, m_moveNode, m_head, m_useSkillNode, m_useNode, m_clickArea, m_useBgNode, m_skillItemBg,
                 m_skillTitle, m_descTxt, m_tipsTxt, m_skillName, m_useTxt, m_useBtn);
    layout.selector("onUseClick", this, &UseSkillPopUpView::onUseClick);
}

void UseSkillPopUpView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &UseSkillPopUpView::onPicClick, "on_skill_click");
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
}

TableViewCell* UseSkillPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The last row may be incomplete: with 13 skills the grid has 3 rows of 6 places, and the
    // places 13 to 17 stay empty.
    if (index >= m_skillIds.size()) return nullptr;
    auto* cell = static_cast<UseSkillItemCell*>(table->dequeueGrid());
    if (!cell) return UseSkillItemCell::create(m_skillIds[index]);
    cell->setData(m_skillIds[index]);
    return cell;
}

unsigned UseSkillPopUpView::numberOfCellsInTableView(CCMultiColTableView*) {
    // Rounds up to whole rows: 13 skills give (13 + 5) / 6 = 3 rows, 12 give 2, and none gives 0.
    return (static_cast<unsigned>(m_skillIds.size()) + iconsInRow - 1) / iconsInRow;
}

unsigned UseSkillPopUpView::numberOfGridsInCell(CCMultiColTableView*) { return iconsInRow; }

Size UseSkillPopUpView::gridSizeForTable(CCMultiColTableView*) { return gridSize; }

void UseSkillPopUpView::onPicClick(Object* skillId) {
    const auto* id = dynamic_cast<String*>(skillId);
    if (!id) return;
    // The id must be stored first, because showUsable() and updateCDTime() below read it.
    m_selectedSkillId = id->text();
    m_skillName->setString(CCCommonUtils::getNameById(m_selectedSkillId));
    m_useSkillNode->setVisible(true);
    m_useSkillNode->setPositionY(detailsHeight);
    m_useNode->setVisible(false);
    m_descTxt->setString(GeneralSkillInfo::describe(m_selectedSkillId));
    showSkill(m_selectedSkillId, m_head, m_skillItemBg, 1);
    fitButtonTitle(m_useBtn, lang(isLearned(m_selectedSkillId) ? texts::useNow : texts::learnSkillNow));
    // A newly selected skill needs this call, because updateCDTime() touches the button only when
    // a running cool-down reaches zero.
    showUsable();
    updateCDTime(0);
}

void UseSkillPopUpView::showUsable() {
    // For a skill not yet learned the button stays enabled whatever the cool-down, because it
    // leads to the skill tree.
    m_useBtn->setEnabled(!isLearned(m_selectedSkillId) || generals()->getCoolDownLeft(m_selectedSkillId) == 0);
}

void UseSkillPopUpView::updateCDTime(float) {
    if (m_selectedSkillId.empty()) return;
    const int left = generals()->getCoolDownLeft(m_selectedSkillId);
    // Update the button only when the cool-down ends: a button that is disabled during a request must stay so.
    if (std::exchange(m_coolDownLeft, left) > 0 && left == 0) showUsable();
    // While the skill is ready, the text gives the full cool-down that a use would start.
    const std::string time = CC_SECTOA(left > 0 ? left : wholeCoolDown(m_selectedSkillId));
    m_tipsTxt->setString(isLearned(m_selectedSkillId) ? lang(texts::skillCoolDown, time) : lang(texts::skillNotLearnedYet));
}

void UseSkillPopUpView::onUseClick(Object*, ControlEvent) {
    GeneralInfo* lord = GeneralInfo::lord();
    if (!lord) return;
    // A skill not yet learned cannot be used, so the dialog gives way to the page of the tree that
    // holds it, opened at this skill.
    if (!isLearned(m_selectedSkillId)) {
        closeSelf();
        auto* tree = GeneralSkillListPopUpView::create(lord, lord->getAbilityBySkillId(m_selectedSkillId), m_selectedSkillId);
        popups()->openPage(tree);
        return;
    }
    if (warnIfComingSoon()) return;
    m_useBtn->setEnabled(false);
    // Remember the skill, because the player may select another one before the answer.
    const auto used = [this, skillId = m_selectedSkillId](Object* result) { successCallBack(skillId, result); };
    (new UseSkillCommand(m_selectedSkillId, lord->uuid))->sendAndRelease(Outcome(this).releasing([this] { showUsable(); }).granted(used));
}

void UseSkillPopUpView::successCallBack(const std::string& skillId, Object* result) {
    const Dictionary* answer = answerOf(result);
    if (!answer) return;
    const Dictionary* skill = CCRapidXMLParser::getInstance()->getObjectByKey(skillId);
    const Dictionary* trap = CCCommonUtils::castDict(answer->objectForKey("trap"));
    // The reload passes each visible cell through setData() again, which starts the countdown on
    // the icon of the skill just used.
    m_gridView->reloadData();
    showUsable();
    switch (skill->intForKey("type")) {
        case Recall: scenes()->gotoSceneById(SCENE_ID_WORLD); return;
        // Rescue and Mobilise return here without reaching closeSelf(), because their effect is a
        // picture and a text inside this dialog.
        case Rescue: return showEffect(texts::surgeonsStandReady, "skill_use_bg1.png");
        case Mobilise: return showEffect(texts::peopleAnswerCall, "skill_use_bg2.png");
        case Harvest:
            // The data must be set before showInCity(), because the effect may start during that
            // call. The first number is para1 in seconds, cut to an integer: 0.5 hours gives
            // "1800|2350|700".
            data()->harvestSkillId = text::format("%d|%d|%d", static_cast<int>(skill->doubleForKey("para1") * hour), fieldsX, fieldsY);
            showInCity("msg_change_scence_and_show_harvest");
            flyHintById(texts::harvestIsIn);
            break;
        case Traps:
            data()->fortSkillId = trap->stringForKey("id") + "|" + trap->stringForKey("free");
            showInCity("msg_show_fort_skill_effect");
            break;
        // Types without a case, such as 13 and 16, have no effect of their own to show; the dialog
        // just closes.
        default: break;
    }
    closeSelf();
}

void UseSkillPopUpView::showEffect(const std::string& textId, const std::string& frameName) {
    m_useNode->setVisible(true);
    // The effect panel takes over the place of the details panel, which is hidden in the same
    // step.
    m_useNode->setPositionY(m_useSkillNode->getPositionY());
    m_useSkillNode->setVisible(false);
    m_useTxt->setString(lang(textId));
    m_useBgNode->removeAllChildren();
    m_useBgNode->addChild(CCLoadSprite::createSprite(frameName));
}

}
