/*
 * Runs the quest screen, which has a recommended quest at the top and a scrolling list of side
 * quests below. Entering the screen or a `questStateUpdate` message leads to `refreshView`, which
 * reads both parts from the quest controller again. The button of the header and that of a row
 * have two uses: they claim the reward of a completed quest, or leave the screen to follow an
 * unfinished one. A button that is blocked by an earlier claim is drawn again on `questClaimEnd`.
 */
#include "Classes/view/popup/quests/AchievementNewPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/quests/AchievementDetailPopUpView.h"

namespace game {

namespace {
constexpr Size cellSize{580, 195};
constexpr int listPriority = 2;
constexpr float iconSide = 96, nameSize = 23, rowNameSize = 22, descriptionSize = 18;
constexpr Size descriptionRoom{380, 54}, nameRoom{380, 0}, rowNameRoom{370, 0};

const ViewEntry<AchievementNewPopUpView> s_entry("AchievementNewPopUpView", &AchievementNewPopUpView::create);

void openDetails(QuestInfo* quest) { popups()->openPage(AchievementDetailPopUpView::create(quest)); }

// Takes the reference by value on purpose. Closing the popups can destroy the view or row whose
// `m_quest` was passed in, and the copy keeps the quest alive for `followQuest`. Callers must not
// touch their members afterwards, so they return at once.
void leaveFor(Ref<QuestInfo> quest) {
    popups()->removeAllPopupView();
    quests()->followQuest(quest);
    notifyTutorial("AC_go");
}
}

AchievementNewPopUpView* AchievementNewPopUpView::create() { return initialised(new AchievementNewPopUpView); }

AchievementNewPopUpView::~AchievementNewPopUpView() = default;

bool AchievementNewPopUpView::init() {
    holdSheets(this, {515, 502, 504});
    if (!initWithLayout("QuestViewNewCCB")) return false;
    setShowUItype(HudPage);
    setTitleName(lang(texts::quests));
    stretchToWindow({m_listContainer});
    m_table = addTable(m_listContainer, this);
    m_table->setTableDelegate(this);
    m_table->setTouchPriority(listPriority);
    m_labelMain->setString(lang(texts::mainQuest));
    m_rewardStringLabel->setString(lang(texts::questRewards));
    m_noQuestText->setString(lang(texts::noSideQuestsNow));
    m_notaskLable->setString(lang(texts::everyMainQuestDone));
    return true;
}

void AchievementNewPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_headNode, m_recommandBG, m_contentbg, m_noQuestText, m_notaskLable, m_nameTxt, m_descTxt,
                 m_labelMain, m_rewardStringLabel, m_btnReward);
    m_summary.bindLayout(layout);
    layout.selector("onGoInfoBtnClick", this, &AchievementNewPopUpView::onGoInfoBtnClick);
    layout.selector("onRewardBtnClick", this, &AchievementNewPopUpView::onRewardBtnClick);
}

void AchievementNewPopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::quests));
    news()->addObserver(this, &AchievementNewPopUpView::refreshView, "questStateUpdate");
    news()->addObserver(this, &AchievementNewPopUpView::onClaimEnd, "questClaimEnd");
    // `init` sets only the fixed texts. The quests are read here, so they are also up to date when
    // the view enters the stage again.
    refreshView();
}

// "AC_reward" and "AC_go" both stand for the header's button, but only while it has that use: the
// first needs a completed quest, the second an unfinished one. "AC_normal" is the first row of the
// list. The result is null if the name does not fit the present state or the table has no cell for
// row 0.
Node* AchievementNewPopUpView::getGuideNode(const std::string& name) const {
    const bool isClaimable = m_quest && m_quest->state == QuestInfo::Completed;
    if (name == "AC_back") return hud()->m_popupReturnBtn;
    if ((name == "AC_reward" && isClaimable) || (name == "AC_go" && m_quest && !isClaimable)) return m_btnReward;
    const auto* first = name == "AC_normal" ? static_cast<AchievementNewTaskTableCell*>(m_table->cellAtIndex(0)) : nullptr;
    return first ? first->getGuideNode(name) : nullptr;
}

void AchievementNewPopUpView::refreshView(Object*) {
    setRecommendTaskInfo();
    reloadList();
}

// The recommended quest

void AchievementNewPopUpView::setRecommendTaskInfo() {
    // Stores the new quest and keeps the old one for comparison. On the first call, or if the
    // quest is the same, the header is drawn at once. If the quest has changed, or there is none
    // any more, the "Refresh" animation runs first and the header is drawn when it ends.
    const Ref<QuestInfo> before = std::exchange(m_quest, quests()->getRecommendQuest(true));
    if (!before || before == m_quest) return updateRecommendTask();
    // `m_quest` is already the new quest while the labels still show the old one, so a tap during
    // the animation would act on a quest the player can't see yet. `updateRecommendTask` sets the
    // button's state again.
    m_btnReward->setEnabled(false);
    getAnimationManager()->setAnimationCompletedCallback(this, &AchievementNewPopUpView::updateRecommendTask);
    getAnimationManager()->runAnimationsForSequenceNamed("Refresh");
}

void AchievementNewPopUpView::updateRecommendTask() {
    // This may be a direct call while the animation still runs, for example after a second update
    // with the same quest. Clearing the callback keeps the header from being drawn once more when
    // the animation ends.
    getAnimationManager()->clearAnimationCompletedCallback();
    m_recommandBG->setVisible(m_quest != nullptr);
    m_notaskLable->setVisible(!m_quest);
    if (!m_quest) return;
    const bool isClaimable = m_quest->state == QuestInfo::Completed;
    // A completed quest can always be claimed here. An unfinished one has a button only if its
    // goal type lies from `FreePlot` to `World`, so this test depends on the order of the enum's
    // values.
    m_btnReward->setVisible(isClaimable || (m_quest->goalType >= QuestInfo::FreePlot && m_quest->goalType <= QuestInfo::World));
    m_btnReward->setEnabled(m_btnReward->isVisible());
    styleQuestButton(m_btnReward, isClaimable);
    m_isBlocked = isClaimable && quests()->isClaimBlocked(m_quest->id);
    // Blocking comes after styling and enabling, so that those steps can't undo it.
    if (m_isBlocked) blockQuestButton(m_btnReward);
    m_nameTxt->setFittingString(m_quest->name, nameSize, nameRoom);
    m_descTxt->setFittingString(m_quest->title, descriptionSize, descriptionRoom);
    showQuestIcon(m_headNode, m_quest->icon1, iconSide);
    m_summary.show(*m_quest);
}

void AchievementNewPopUpView::onClaimEnd(Object*) {
    if (m_isBlocked) updateRecommendTask();
}

void AchievementNewPopUpView::onGoInfoBtnClick(Object*, ControlEvent) {
    if (m_quest) openDetails(m_quest);
}

void AchievementNewPopUpView::onRewardBtnClick(Object*, ControlEvent) {
    // While a claim waits for its answer, a tap does nothing at all, not even for a quest that
    // would only be followed.
    if (!m_quest || quests()->isGettingReward()) return;
    if (m_quest->state != QuestInfo::Completed) return leaveFor(m_quest);
    if (quests()->getReward(m_quest->id, Outcome().disabling(m_btnReward).blocking(m_btnReward))) notifyTutorial("AC_reward");
}

// The list of side quests

void AchievementNewPopUpView::reloadList() {
    const bool hadRows = !m_sideQuests.empty();
    // The offset must be read before `reloadData`, which lays the list out anew.
    const float offset = m_table->getContentOffset().y;
    m_sideQuests = quests()->getSideQuests();
    m_noQuestText->setVisible(m_sideQuests.empty());
    m_table->reloadData();
    const Size room = m_listContainer->getContentSize();
    const float rows = m_sideQuests.size() * cellSize.height;
    m_contentbg->setVisible(rows > 0);
    // The background ends just below the last row, but never grows past the container by more than
    // its margin. Two rows take 390, so it is 405 high if the container has room for them.
    m_contentbg->setContentSize(room.width + 20, std::min(rows, room.height) + 15);
    // Keeps the player's place in the list. Offset 0 shows the bottom and `room.height - rows`
    // shows the top. With a room of 500, four rows take 780 and the top is at -280. If the player
    // is at -100 and one row goes, three rows take 585, the top is at -85, and the offset becomes
    // -85. The first filling, and a list that fits its room, keep the position that the table
    // chose.
    if (hadRows && offset <= 0 && rows > room.height) m_table->setContentOffset({0, std::max(offset, room.height - rows)});
}

void AchievementNewPopUpView::scrollViewDidScroll(ScrollView* list) {
    const float top = list->minContainerOffset().y;
    // Setting the offset can report a scroll again. The offset then equals `top`, so the test
    // fails and the calls end.
    if (list->getContentOffset().y < top) list->setContentOffset({0, top});
}

Size AchievementNewPopUpView::cellSizeForTable(TableView*) { return cellSize; }

TableViewCell* AchievementNewPopUpView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    auto* cell = static_cast<AchievementNewTaskTableCell*>(table->dequeueCell());
    // New and reused rows both end in `AchievementNewTaskCell::setData`, which must therefore
    // replace everything that an earlier quest left in the row.
    if (!cell) return AchievementNewTaskTableCell::create(m_sideQuests[index], static_cast<int>(index));
    cell->setData(m_sideQuests[index], static_cast<int>(index));
    return cell;
}

AchievementNewTaskTableCell* AchievementNewTaskTableCell::create(QuestInfo* quest, int index) {
    return initialised(new AchievementNewTaskTableCell, quest, index);
}

bool AchievementNewTaskTableCell::init(QuestInfo* quest, int index) {
    m_cell = AchievementNewTaskCell::create(quest, index);
    addChild(m_cell);
    return m_cell;
}

// The entry for one side quest

AchievementNewTaskCell* AchievementNewTaskCell::create(QuestInfo* quest, int index) {
    return initialised(new AchievementNewTaskCell, quest, index);
}

AchievementNewTaskCell::~AchievementNewTaskCell() = default;

bool AchievementNewTaskCell::init(QuestInfo* quest, int index) {
    if (!CCBLoadFile("QuestCellTask", this, this)) return false;
    // Must follow the loading of the layout, which binds the labels, nodes and button that
    // `setData` fills.
    setData(quest, index);
    return true;
}

void AchievementNewTaskCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_picHead, m_titleTxt, m_btnReward);
    m_summary.bindLayout(layout);
    layout.selector("onGoToBtnClick", this, &AchievementNewTaskCell::onGoToBtnClick);
    layout.selector("onRewardBtnClick", this, &AchievementNewTaskCell::onRewardBtnClick);
}

void AchievementNewTaskCell::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &AchievementNewTaskCell::onClaimEnd, "questClaimEnd");
}

void AchievementNewTaskCell::onExit() {
    // A row outside the stage hears nothing about the end of a claim. That does no harm, because
    // `showButton` works out `m_isBlocked` again when the row is reused.
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

void AchievementNewTaskCell::setData(QuestInfo* quest, int) {
    m_quest = quest;
    // A row whose claim was sent plays sequence "2" before it shows the next quest. `m_isClaiming`
    // stays true until `animationCallBack`, so the new quest can't be claimed before the player
    // sees it.
    if (!m_isClaiming) return animationCallBack();
    getAnimationManager()->setAnimationCompletedCallback(this, &AchievementNewTaskCell::animationCallBack);
    getAnimationManager()->runAnimationsForSequenceNamed("2");
}

void AchievementNewTaskCell::animationCallBack() {
    getAnimationManager()->clearAnimationCompletedCallback();
    getAnimationManager()->runAnimationsForSequenceNamed("1");
    m_isClaiming = false;
    showButton();
    m_titleTxt->setFittingString(m_quest->name, rowNameSize, rowNameRoom);
    showQuestIcon(m_picHead, m_quest->icon1, iconSide);
    m_summary.show(*m_quest);
}

void AchievementNewTaskCell::showButton() {
    const bool isClaimable = m_quest->state == QuestInfo::Completed;
    styleQuestButton(m_btnReward, isClaimable);
    // Follows `styleQuestButton`, so that the styling can't replace this title.
    if (isClaimable && m_quest->id == QuestInfo::likeQuest) CCCommonUtils::setButtonTitle(m_btnReward, lang(texts::sayThanks));
    // The button is hidden if it would have no use: the quest is not completed, has no goal type,
    // is not special and has progress left. Such a quest at 3 of 5 has no button; at 5 of 5 it has
    // one.
    m_btnReward->setVisible(isClaimable || m_quest->goalType || m_quest->progress >= m_quest->amount || m_quest->isSpecial());
    m_btnReward->setEnabled(true);
    m_isBlocked = isClaimable && quests()->isClaimBlocked(m_quest->id);
    if (m_isBlocked) blockQuestButton(m_btnReward);
}

void AchievementNewTaskCell::onClaimEnd(Object*) {
    if (m_isBlocked) showButton();
}

Node* AchievementNewTaskCell::getGuideNode(const std::string& name) const {
    if (name == "AC_normal") return m_touchNode;
    return m_btnReward->isVisible() && m_btnReward->isEnabled() ? m_btnReward.get() : nullptr;
}

void AchievementNewTaskCell::onGoToBtnClick(Object*, ControlEvent) { openDetails(m_quest); }

void AchievementNewTaskCell::onRewardBtnClick(Object*, ControlEvent) {
    // Special quests in progress are handled before the claim checks, so they can be started even
    // while a claim waits. Except for `goldQuest`, the button takes its claim look at once, before
    // the quest's state has changed.
    if (m_quest->isSpecial() && m_quest->state == QuestInfo::InProgress) {
        if (m_quest->id != QuestInfo::goldQuest) styleQuestButton(m_btnReward, true);
        return startSpecialQuest(*m_quest);
    }
    if (m_isClaiming || quests()->isGettingReward()) return;
    // A row needs both the completed state and full progress to claim. A completed quest at 3 of 5
    // is followed instead.
    if (m_quest->state != QuestInfo::Completed || m_quest->progress < m_quest->amount) return leaveFor(m_quest);
    claim();
}

void AchievementNewTaskCell::claim() {
    static const std::map<std::string, int> drops{{"wood", 0}, {"food", 1}, {"iron", 2}, {"stone", 3}, {"gold", 5}};
    // Set before the call, because `getReward` may report a failure before it returns. The handler
    // then clears the flag, and `&=` keeps it false, where a plain assignment could set it again.
    m_isClaiming = true;
    // `getReward` sends nothing and returns false while an earlier claim waits for its answer.
    m_isClaiming &= quests()->getReward(m_quest->id, Outcome(this).blocking(m_btnReward).failed([this] { m_isClaiming = false; }));
    if (!m_isClaiming) return;
    // A reward that is not in the table is claimed without a drop effect.
    if (const auto drop = drops.find(m_quest->rewardShow); drop != drops.end()) post("msg.play.drop.rd", Integer::create(drop->second));
    notifyTutorial("AC_reward");
}

}
