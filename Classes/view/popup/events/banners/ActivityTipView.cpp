/*
 * Fills a dialog with an event's name, description, first rewards and a countdown. Loading the
 * layout binds the labels and icons, so it must succeed before any text is set. The event is
 * stored before the rewards and the time are shown, because both methods read it from the member.
 * The time is written once at once and then by a timer.
 */
#include "Classes/view/popup/events/banners/ActivityTipView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
// Indices into m_texts. They start at 1 like the numbered labels of the layout, so a new value
// needs a label with the same number.
enum Text { Name = 1, Description, Time, AboutHead, RewardsHead };
constexpr std::size_t shownRewards = 3;

/// Returns the rewards for the best places. The server sends one entry for each group of places; the list can also contain the rewards
/// themselves.
const Array* firstRewards(const Array* list) {
    // If the first entry is a group such as {"reward": [...]}, its inner array is used. Without
    // that key the entries are taken to be the rewards, and the list is returned as it is.
    const Dictionary* first = list->dictAt(0);
    return first && first->has("reward") ? first->arrayForKey("reward") : list;
}
}

ActivityTipView* ActivityTipView::create(ActivityEventObj* event) { return initialised(new ActivityTipView, event); }

bool ActivityTipView::init(ActivityEventObj* event) {
    if (!event || !loadEventDialog(this, "ActivityReadyView")) return false;
    m_event = event;
    setModelLayerOpacity(160);
    onTapBeside(m_clickArea);
    setTitleName(lang(texts::eventComingSoon));
    m_texts[Name]->setString(event->name);
    m_texts[Description]->setString(event->desc);
    m_texts[AboutHead]->setString(lang(texts::aboutEvent));
    m_texts[RewardsHead]->setString(lang(texts::rewardsHeading));
    showRewards();
    updateTime(0);
    schedule(&ActivityTipView::updateTime, countdownInterval);
    return true;
}

void ActivityTipView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea);
    layout.members("m_txt", m_texts).members("m_rewardTxt", m_names).members("m_rewardIcon", m_icons);
    layout.selector("onCloseClick", this, &ActivityTipView::onCloseClick);
}

void ActivityTipView::showRewards() {
    constexpr float side = 94;
    constexpr int frameQuality = 3;
    // An event without rewards leaves the icons and names as the layout has them.
    const std::vector<Reward> rewards = rewardsOf(firstRewards(m_event->getReward()));
    if (rewards.empty()) return;
    for (std::size_t i = 0; i < std::min(rewards.size(), shownRewards); ++i) {
        m_icons[i + 1]->addChild(createRewardIcon(rewards[i], side));
        m_names[i + 1]->setString(prizes()->getNameByType(rewards[i].type, rewards[i].id));
    }
    Node* more = Node::create();
    showPicture(more, "MonsterAttack_3.png", side, false);
    showPicture(m_icons.back(), CCCommonUtils::getToolBgByColor(frameQuality), side);
    // Added after the frame so that it is drawn above it: siblings with equal z-order are drawn in
    // the order they were added.
    m_icons.back()->addChild(more);
    m_names.back()->setString(lang(texts::andMore));
}

void ActivityTipView::updateTime(float) {
    // An event with both times at 0 has no schedule to count down to. If the countdown gives no
    // text, the label keeps its last one.
    const std::string text = m_event->startTime == 0 && m_event->endTime == 0 ? lang(texts::onCalendar) : countdownOf(m_event);
    if (!text.empty()) m_texts[Time]->setString(text);
}

}
