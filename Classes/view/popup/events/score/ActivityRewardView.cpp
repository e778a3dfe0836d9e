/*
 * Lists the rewards of a ranking, one block for each group of places. ActivityRewardView derives
 * the group titles from a string of last places, pairs them with the reward entries by index and
 * puts the resulting ActivityRankReward blocks into a scrolling list. Each block fills its
 * numbered frames with icons and handles touches itself: a press shows the name of the reward
 * under the finger, and a release marks the reward. Frames count from 1 but m_names from 0, so the
 * two differ by one throughout.
 */
#include "Classes/view/popup/events/score/ActivityRewardView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
// The first three groups keep their bound as the title and get the red flag.
constexpr std::size_t topBrackets = 3;
}

std::vector<std::string> ActivityRewardView::bracketTitles(const std::string& lastPlaces) {
    const std::vector<std::string> bounds = CCCommonUtils::splitString(lastPlaces, "|");
    std::vector<std::string> titles = bounds;
    // For "1|2|3|10|50", index 3 gives 3 + 1 = 4 and so "4-10", and index 4 gives "11-50". The
    // previous bound is read from `bounds`, because titles[i - 1] may already be a range. Starting
    // at 3 also ensures that bounds[i - 1] exists.
    for (std::size_t i = topBrackets; i < bounds.size(); ++i) titles[i] = std::to_string(text::toLong(bounds[i - 1]) + 1) + "-" + bounds[i];
    return titles;
}

ActivityRewardView* ActivityRewardView::create(const Array* entries, int type, const std::string& lastPlaces) {
    return initialised(new ActivityRewardView, entries, type, lastPlaces);
}

bool ActivityRewardView::init(const Array* entries, int type, const std::string& lastPlaces) {
    if (!loadEventDialog(this, "ActivityKingIntegralReward")) return false;
    onTapBeside(m_touchNode);
    m_titleText->setString(lang(type == OfEvent   ? texts::overallRewards
                                : type == OfPhase ? texts::rewardsOfThisPhase
                                                  : texts::rewardsTitle));
    const std::vector<std::string> titles = bracketTitles(lastPlaces);
    std::vector<Node*> blocks;
    // Stops at the shorter of the two lists, so a block never lacks a title. If `entries` is null,
    // the list stays empty.
    for (unsigned i = 0; entries && i < entries->count() && i < titles.size(); ++i)
        blocks.push_back(ActivityRankReward::create(CCCommonUtils::castDict(entries->objectAtIndex(i))->arrayForKey("reward"),
                                                    i < topBrackets, titles[i]));
    RowList* list = RowList::create(m_infoList->getContentSize());
    list->setRows(blocks);
    m_infoList->addChild(list);
    return true;
}

void ActivityRewardView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_touchNode, m_titleText);
    layout.selector("onCloseClick", this, &ActivityRewardView::onCloseClick)
        .selector("onHelpClick", this, &ActivityRewardView::onHelpClick);
}

void ActivityRewardView::onHelpClick(Object*, ControlEvent) { openDialog(TipsView::create(lang(texts::whenRankingRewardsCome))); }

// The rewards for one group of places

ActivityRankReward* ActivityRankReward::create(const Array* rewards, bool isTop, const std::string& title) {
    return initialised(new ActivityRankReward, rewards, isTop, title);
}

bool ActivityRankReward::init(const Array* list, bool isTop, const std::string& title) {
    if (!loadEventRow(this, "ActivityKingIntegralRewardData")) return false;
    m_rank->setString(lang(texts::numberedRank, title));
    m_flag_red->setVisible(isTop);
    m_flag_blue->setVisible(!isTop);
    const std::vector<Reward> rewards = rewardsOf(list);
    for (std::size_t slot = 1; slot < m_slots.size(); ++slot) {
        // With two rewards, frames 1 and 2 are shown and the others hidden. Rewards beyond the
        // last frame are left out.
        m_slots[slot]->setVisible(slot <= rewards.size());
        if (slot > rewards.size()) continue;
        const Reward& reward = rewards[slot - 1];
        m_pictures[slot]->addChild(createRewardIcon(reward, m_slots[slot]->getContentSize().width));
        // Frames are filled in order and without gaps, so the name for frame `slot` ends up at
        // m_names[slot - 1], where ccTouchBegan looks it up.
        m_names.push_back(prizes()->getNameByType(reward.type, reward.id));
    }
    return true;
}

void ActivityRankReward::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_flag_red, m_flag_blue, m_rank, m_tipsNameNode, m_nameLabel, m_selected);
    layout.members("m_item", m_slots).members("m_picNode_item", m_pictures);
}

void ActivityRankReward::onEnter() {
    Node::onEnter();
    // The last argument is false so that the row does not swallow touches. The list around it
    // needs them for scrolling, and the other rows need them too.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
}

void ActivityRankReward::onExit() {
    // Undoes the registration in onEnter, so that a row outside the scene gets no touches.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

std::size_t ActivityRankReward::slotUnder(const Touch* touch) const {
    // m_names has no entry for a hidden frame, so ccTouchBegan depends on this test to match only
    // frames that are shown.
    for (std::size_t slot = 1; slot < m_slots.size(); ++slot)
        if (isTouchOnShown(m_slots[slot], touch)) return slot;
    return 0;
}

bool ActivityRankReward::ccTouchBegan(Touch* touch) {
    constexpr float nameSize = 18, nameWidth = 196, tipReach = 105;
    // Runs for touches anywhere, not just on this row, so a new press also removes the mark from a
    // row that was used before.
    m_selected->setVisible(false);
    if (const std::size_t slot = slotUnder(touch)) {
        m_tipsNameNode->setVisible(true);
        // Keeps the name at least 105 from both edges. In a row 600 wide, a frame at 40 puts it at
        // 105 and one at 580 puts it at 495.
        m_tipsNameNode->setPositionX(std::clamp(m_slots[slot]->getPositionX(), tipReach, getContentSize().width - tipReach));
        m_nameLabel->setFittingString(m_names[slot - 1], nameSize, Size(nameWidth, 0));
    }
    // Accepts touches that hit no reward as well, because ccTouchEnded is needed to mark the
    // reward on which the finger is lifted.
    return true;
}

void ActivityRankReward::ccTouchEnded(Touch* touch) {
    m_tipsNameNode->setVisible(false);
    // Looks up the reward again at the point of release, so after a drag the mark goes to the
    // frame where the finger ended, not where it started.
    if (const std::size_t slot = slotUnder(touch)) {
        m_selected->setVisible(true);
        m_selected->setPositionX(m_slots[slot]->getPositionX());
    }
}

}
