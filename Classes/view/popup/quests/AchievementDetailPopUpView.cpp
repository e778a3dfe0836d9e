/*
 * Shows one quest with its icons, progress and a grid of rewards, and lets the player claim them
 * or start the quest's task. `init` sets the texts that stay the same, while `refreshView` sets
 * everything that depends on the state, on entering and again after each "questStateUpdate". The
 * popup is itself the data source of the grid and fills it with `AchievementDetailRewardCell`
 * objects, which are reused through `setData`.
 */
#include "Classes/view/popup/quests/AchievementDetailPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/guiExt/RewardIcon.h"

namespace game {

namespace {
constexpr int gridPriority = 3;

const ViewEntry<AchievementDetailPopUpView> s_entry("AchievementDetailPopUpView",
                                                    [] { return AchievementDetailPopUpView::create(quests()->getRecommendQuest(true)); });
}

AchievementDetailPopUpView* AchievementDetailPopUpView::create(QuestInfo* quest) {
    return initialised(new AchievementDetailPopUpView, quest);
}

AchievementDetailPopUpView::~AchievementDetailPopUpView() = default;

bool AchievementDetailPopUpView::init(QuestInfo* quest) {
    m_quest = quest;
    // Without a quest, creation fails here, so the other methods can use `m_quest` unchecked.
    if (!quest || !initWithLayout("AchievementInfoPopUpView")) return false;
    // Stretch before adding the grid, so that the list node already has its final size when the
    // grid is put into it.
    stretchToWindow({m_rewardListBG, m_rewardListNode}, {m_downNode});
    m_nameText->setString(quest->name);
    m_descTxt->setString(quest->title);
    m_rewardTitle->setString(lang(texts::questReward));
    m_grid = addGrid(m_rewardListNode, this);
    m_grid->setTouchPriority(gridPriority);
    return true;
}

void AchievementDetailPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_downNode, m_rewardListBG, m_rewardListNode, m_headNode, m_titleTxt, m_nameText, m_descTxt, m_rewardTitle,
                 m_rewardBtn);
    // The summary binds its own nodes from the same layout.
    m_summary.bindLayout(layout);
    layout.selector("onRewardBtnClick", this, &AchievementDetailPopUpView::onRewardBtnClick);
}

void AchievementDetailPopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::quests));
    news()->addObserver(this, &AchievementDetailPopUpView::refreshView, "questStateUpdate");
    refreshView();
}

void AchievementDetailPopUpView::refreshView(Object*) {
    if (m_quest->kind == QuestInfo::Main) m_titleTxt->setString(lang(texts::mainQuest));
    if (m_quest->kind == QuestInfo::Side) m_titleTxt->setString(lang(texts::sideQuest));
    showIcons();
    m_summary.show(*m_quest);
    m_grid->reloadData();
    const bool isClaimable = m_quest->state == QuestInfo::Completed;
    const bool isLiked = isClaimable && m_quest->id == QuestInfo::likeQuest;
    // A completed quest offers its reward, with a special wording for `likeQuest`. A special quest
    // that is not completed offers to go to its task. Any other quest shows the text for claiming,
    // but the button is disabled below.
    CCCommonUtils::setButtonTitle(m_rewardBtn, isLiked                                ? lang(texts::sayThanks)
                                               : m_quest->isSpecial() && !isClaimable ? lang(texts::goNow)
                                                                                      : lang(texts::claimQuestReward));
    m_rewardBtn->setEnabled(isClaimable || m_quest->isSpecial());
}

void AchievementDetailPopUpView::showIcons() {
    // The small icon sits in the lower right corner of the large one: its centre is (110 − 44) / 2
    // = 33 from the middle, and 33 + 22 = 55 is half of the large side. If the first icon is
    // missing, the second takes its place at full size.
    constexpr float side = 110, cornerSide = 44, corner = (side - cornerSide) / 2;
    const Sprite* first = showQuestIcon(m_headNode, m_quest->icon1, side);
    if (m_quest->icon2.empty()) return;
    Sprite* second = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(m_quest->icon2), first ? cornerSide : side, true);
    if (first) second->setPosition(corner, -corner);
    m_headNode->addChild(second);
}

void AchievementDetailPopUpView::onRewardBtnClick(Object*, ControlEvent) {
    if (m_quest->isSpecial() && m_quest->state == QuestInfo::InProgress) {
        startSpecialQuest(*m_quest);
        // For this quest the popup stays open after the task has been started.
        if (m_quest->id == QuestInfo::goldQuest) return;
    } else {
        // If the reward cannot be requested, the popup stays open and the guide is not told.
        if (!quests()->getReward(m_quest->id)) return;
        post("guide_index_change", String::create("AC_reward"));
    }
    popups()->goBackPopupView();
}

unsigned AchievementDetailPopUpView::numberOfCellsInTableView(CCMultiColTableView*) {
    // A quest may have no reward object; the grid is then empty.
    return m_quest->reward ? m_quest->reward->count() : 0;
}

TableViewCell* AchievementDetailPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    // The cast holds because this method puts only cells of this type into the grid.
    auto* cell = static_cast<AchievementDetailRewardCell*>(table->dequeueGrid());
    if (!cell) return AchievementDetailRewardCell::create(m_quest, static_cast<int>(index));
    cell->setData(m_quest, static_cast<int>(index));
    return cell;
}

// The row for one reward

AchievementDetailRewardCell* AchievementDetailRewardCell::create(const QuestInfo* quest, int index) {
    return initialised(new AchievementDetailRewardCell, quest, index);
}

bool AchievementDetailRewardCell::init(const QuestInfo* quest, int index) {
    // The layout must be loaded before `setData`, which writes to the nodes bound by it.
    if (!CCBLoadFile("QuestCellInfoTaskReward", this, this)) return false;
    setData(quest, index);
    return true;
}

void AchievementDetailRewardCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameText, m_numText); }

void AchievementDetailRewardCell::setData(const QuestInfo* quest, int index) {
    constexpr float side = 55;
    const Reward reward = Reward::of(quest->reward->dictAt(index));
    const bool isEquipment = reward.type == REWARD_EQUIP;
    // Equipment and goods need an id to be shown; other types, such as a plain resource, are shown
    // without one. Setting the visibility each time also brings back a reused cell that was hidden
    // for its previous reward.
    setVisible(reward.id || (!isEquipment && reward.type != REWARD_GOODS));
    if (!isVisible()) return;
    // A reused cell still holds the icon of its previous reward.
    m_picNode->removeAllChildren();
    m_picNode->addChild(createRewardIcon({reward.type, reward.id, 0}, side));
    // Equipment appears without a name and with a count of 1, whatever the amount in the data.
    m_nameText->setString(isEquipment ? "" : prizes()->getNameByType(reward.type, reward.id));
    m_numText->setString(isEquipment ? "1" : CC_CMDITOA(reward.amount));
}

}
