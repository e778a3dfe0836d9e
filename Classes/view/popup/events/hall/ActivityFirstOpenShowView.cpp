/*
 * Explains an event in fixed texts and shows a clock whose digits slide upwards when they change.
 * The remaining time is split into seven digits, one per column, and each column holds the labels
 * 0 to 9. The clock is built once with the current digits; after that a timer compares new digits
 * with the stored ones and moves the labels that differ. The tables of texts, positions and
 * durations are matched by index, so their order matters.
 */
#include "Classes/view/popup/events/hall/ActivityFirstOpenShowView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
// Pairs a layout label with its text. bindLayout() and init() both walk this table by the index of
// m_texts, so it needs as many rows as that array. The first row must stay the title, because
// tick() changes it through front().
constexpr std::pair<const char*, const char*> textsByLabel[] = {{"m_titleText", texts::comingEvent},
                                                                {"m_titleLvText", texts::timeToGo},
                                                                {"m_explainTitleText", texts::howItWorks},
                                                                {"m_explainText", texts::eventHasPhases},
                                                                {"m_rewardTitleText", texts::whatYouCanWin},
                                                                {"m_mubiaoText", texts::milestones},
                                                                {"m_mubiaoExplainText", texts::howMilestonesWork},
                                                                {"m_paimingText", texts::phaseRanking},
                                                                {"m_paimingExplainText", texts::howPhaseRankingWorks},
                                                                {"m_gerenText", texts::overallRankingHeading},
                                                                {"m_gerenExplainText", texts::howOverallRankingWorks}};
constexpr float columnPlaces[] = {16, 43, 55, 77, 89, 111, 123};
// Seconds per slide, in the order of the digits. From the tens of hours on, a column that changes
// more often slides faster.
constexpr float slideSeconds[] = {0.4f, 3, 2.5f, 2, 1.5f, 1, 0.4f};
constexpr float digitX = 8, digitSize = 20;
}

ActivityFirstOpenShowView::Digits ActivityFirstOpenShowView::digitsOf(int seconds) {
    // For 93784 seconds this gives 1 day, 2 hours, 3 minutes and 4 seconds, so the digits are 1,
    // 0, 2, 0, 3, 0, 4. With twelve days left the first digit stays at 9 while the others still
    // show the true hours, minutes and seconds. The input must not be negative, which
    // secondsLeft() ensures.
    const int days = seconds / secondsPerDay, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    return {std::min(days, 9), hours / 10, hours % 10, minutes / 10, minutes % 10, seconds % 60 / 10, seconds % 10};
}

ActivityFirstOpenShowView* ActivityFirstOpenShowView::create(ActivityEventObj* event) {
    return initialised(new ActivityFirstOpenShowView, event);
}

bool ActivityFirstOpenShowView::init(ActivityEventObj* event) {
    if (!event || !loadEventDialog(this, "ActivityKingHelp")) return false;
    m_event = event;
    onTapBeside(m_touchNode);
    for (std::size_t i = 0; i < m_texts.size(); ++i) m_texts[i]->setString(lang(textsByLabel[i].second));
    buildClock();
    schedule(&ActivityFirstOpenShowView::tick, countdownInterval);
    return true;
}

void ActivityFirstOpenShowView::bindLayout(LayoutBinder& layout) {
    for (std::size_t i = 0; i < m_texts.size(); ++i) layout.member(textsByLabel[i].first, m_texts[i]);
    BIND_MEMBERS(layout, m_time_text, m_touchNode);
    layout.selector("onCloseClick", this, &ActivityFirstOpenShowView::onCloseClick);
}

int ActivityFirstOpenShowView::secondsLeft() const {
    // Counts to the start of the event, then to its end, and stays at 0 afterwards.
    return std::max(0, (now() < m_event->startTime ? m_event->startTime : m_event->endTime) - now());
}

void ActivityFirstOpenShowView::buildClock() {
    const float height = m_time_text->getContentSize().height;
    // Stored before the timer starts, because showTimeEffect() finds changes by comparing with
    // these digits.
    m_digits = digitsOf(secondsLeft());
    for (std::size_t i = 0; i < m_digits.size(); ++i) {
        Node* column = Node::create();
        column->setPosition(columnPlaces[i], height / 2);
        for (int digit = 0; digit <= 9; ++digit) {
            auto* label = CCLabelZDBMFont::create(std::to_string(digit), "Font/huodongNumbers.fnt", 0, TextAlign::Center);
            label->setFontSize(digitSize);
            label->setPosition(digitX, digit == m_digits[i] ? 0 : -height);
            // The digit is also the tag by which showTimeEffect() finds the label.
            column->addChild(label, 0, digit);
        }
        m_time_text->addChild(column);
        m_columns.emplace_back(column);
    }
}

void ActivityFirstOpenShowView::tick(float) {
    // The event may begin while the dialog is open. The clock then shows the time until its end, so the heading must change, too.
    if (now() >= m_event->startTime) m_texts.front()->setString(lang(texts::activeEvent, m_event->name));
    // Worked out afresh from the clock on each call, so a late call skips digits instead of
    // letting the countdown drift.
    const Digits digits = digitsOf(secondsLeft());
    for (std::size_t i = 0; i < digits.size(); ++i) showTimeEffect(i, digits[i]);
}

void ActivityFirstOpenShowView::showTimeEffect(std::size_t column, int digit) {
    if (digit == m_digits[column]) return;
    const float height = m_time_text->getContentSize().height;
    const auto slideUp = [&](int tag, float from) {
        Node* label = m_columns[column]->getChildByTag(tag);
        // The label may still be moving from an earlier change. Its old action is stopped so that
        // it does not fight the new one over the position.
        label->stopAllActions();
        label->setPositionY(from);
        label->runAction(MoveTo::create(slideSeconds[column], Point(digitX, from + height)));
    };
    // The exchange stores the new digit and returns the old one. When 4 becomes 3, label 4 moves
    // from 0 to one height above while label 3 rises from one height below to 0.
    slideUp(std::exchange(m_digits[column], digit), 0);
    slideUp(digit, -height);
}

}
