/*
 * Shows one large goal and a grid of smaller ones, all drawn by GoalPanel. The grid is built once
 * in init(), while the page and its cells register for the same update message when they enter the
 * stage and then look their goals up again. A timer redraws the time left and, at the end of the
 * event, posts that message itself, so the buttons change without an answer from the server.
 */
#include "Classes/view/popup/events/threeDays/ActivityLastWishes.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/events/ThreeDaysInfo.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
constexpr int gridColumns = 2, gridRows = 3, firstInGrid = 2;
constexpr float cellWidth = 320, cellHeight = 225, firstIconSide = 125, cellIconSide = 115;

const ViewEntry<ActivityLastWishes> s_entry("ActivityLastWishes", &ActivityLastWishes::create);
}

ActivityLastWishes* ActivityLastWishes::create() { return initialised(new ActivityLastWishes); }

bool ActivityLastWishes::init() {
    if (!loadEventPage(this, "ActivityLastWishes")) return false;
    m_miaoshuTXT->setString(lang(texts::reachGoalsInTime));
    m_time->setString(lang(texts::timeLeftLabel));
    addGrid();
    return true;
}

void ActivityLastWishes::bindLayout(LayoutBinder& layout) {
    // The two layouts name the goal's text differently, so the name is passed in; the other
    // widgets of the panel share their names.
    m_first.bind(layout, "m_taskTXT");
    BIND_MEMBERS(layout, m_infoList, m_miaoshuTXT, m_time, m_time_num);
    layout.selector("onRewardBtnClick", this, &ActivityLastWishes::onRewardBtnClick)
        .selector("onDesClick", this, &ActivityLastWishes::onDesClick);
}

void ActivityLastWishes::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::firstThreeDays));
    news()->addObserver(this, &ActivityLastWishes::showFirstGoal, "msg_activity_lastwishes_update");
    showFirstGoal();
    showTime(0);
    schedule(&ActivityLastWishes::showTime, countdownInterval);
}

void ActivityLastWishes::addGrid() {
    Node* grid = Node::create();
    grid->setContentSize(gridColumns * cellWidth, gridRows * cellHeight);
    for (int i = 0; i < gridColumns * gridRows; ++i) {
        // The index runs from 0 to 5, which gives the ids "2" to "7"; goal "1" is the large one
        // above. A goal that doesn't exist leaves its place in the grid empty.
        ActivityLastWishesCell* cell = ActivityLastWishesCell::create(GoalPanel::find(CC_ITOA(firstInGrid + i)));
        if (!cell) continue;
        const int column = i % gridColumns, row = i / gridColumns;
        // Rows count from the top but y grows upwards, so the row is reversed. Index 0 goes to (0,
        // 450), and index 3, in column 1 and row 1, to (320, 225).
        cell->setPosition(column * cellWidth, (gridRows - 1 - row) * cellHeight);
        cell->setCellLeftOrRight(column == 0);
        grid->addChild(cell);
    }
    scrollIfTaller(m_infoList, grid);
}

void ActivityLastWishes::showFirstGoal(Object*) { m_first.show(GoalPanel::find("1"), firstIconSide); }

void ActivityLastWishes::showTime(float) {
    const int left = events()->lastWishEndTime - now();
    m_time->setVisible(left > 0);
    m_time_num->setVisible(left > 0);
    m_time_num->setString(CC_SECTOA(std::max(0, left)));
    if (left > 0) return;
    // Update the page when the event ends, because rewards can no longer be claimed.
    unschedule(&ActivityLastWishes::showTime);
    // Reaches showFirstGoal() and the onGoalsChanged() of the cells. Both run GoalPanel::show(),
    // which compares the end time with the clock again and disables the button.
    post("msg_activity_lastwishes_update");
}

// The cell for one goal

ActivityLastWishesCell* ActivityLastWishesCell::create(ThreeDaysInfo* goal) { return initialised(new ActivityLastWishesCell, goal); }

bool ActivityLastWishesCell::init(ThreeDaysInfo* goal) {
    if (!goal || !loadEventRow(this, "ActivityLastWishesCell")) return false;
    updateInfo(goal);
    return true;
}

void ActivityLastWishesCell::bindLayout(LayoutBinder& layout) {
    m_panel.bind(layout, "m_questTxt");
    BIND_MEMBERS(layout, m_leftNode, m_rightNode);
    layout.selector("onRewardBtnClick", this, &ActivityLastWishesCell::onRewardBtnClick)
        .selector("onDesClick", this, &ActivityLastWishesCell::onDesClick);
}

void ActivityLastWishesCell::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &ActivityLastWishesCell::onGoalsChanged, "msg_activity_lastwishes_update");
    // Show progress that was made while another page covered this one.
    onGoalsChanged(nullptr);
}

void ActivityLastWishesCell::onExit() {
    // Matches the registration in onEnter(); without it, messages would still go to a cell that
    // has left the stage or been destroyed.
    news()->removeAllObservers(this);
    Node::onExit();
}

void ActivityLastWishesCell::updateInfo(ThreeDaysInfo* goal) { m_panel.show(goal, cellIconSide, false); }

void ActivityLastWishesCell::setCellLeftOrRight(bool isLeft) {
    m_leftNode->setVisible(isLeft);
    m_rightNode->setVisible(!isLeft);
}

// Searches by id instead of redrawing the held goal, because the controller may have a new object
// for it by now. The held goal is never null here, as init() rejects a null one. If the id is
// gone, show() ignores the null and the old content stays.
void ActivityLastWishesCell::onGoalsChanged(Object*) { updateInfo(GoalPanel::find(m_panel.goal()->id)); }

}
