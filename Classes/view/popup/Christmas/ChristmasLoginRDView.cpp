/*
 * Shows the daily gifts from the data in `christmas()`, keeping just the selected day for itself.
 * A tapped day button posts "login.day.cell.click"; the page answers by showing that day's
 * rewards, and the buttons answer by moving the highlight. A claim is sent as a request, and the
 * views redraw when "christmas.loginRd.end" is posted. "christmas.data.init" rebuilds the buttons
 * and selects today again.
 */
#include "Classes/view/popup/Christmas/ChristmasLoginRDView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"

namespace game {

namespace {
// With fourteen days and five in a row, the buttons fill two full rows and a third row of four.
constexpr int days = ChristmasActController::loginDays, daysInRow = 5;
constexpr float pitch = 105, iconSide = 90;

// The data is requested before the page is created. The page can be built without waiting, because
// "christmas.data.init" makes it build its days again.
const ViewEntry<ChristmasLoginRDView> s_entry(
    "ChristmasLoginRDView",
    [] {
        christmas()->startGetLogin14Day();
        return ChristmasLoginRDView::create();
    },
    false, &showChristmasTab);

// `currentDay` is the last day whose gift has been taken. With `currentDay` 3 and today's gift
// still open, today is day 4; once `isTodayTaken` is set, it is `currentDay` itself. The minimum
// keeps the result at 14 when all the gifts are taken and a further day begins.
int today() { return std::min(days, christmas()->currentDay + (christmas()->isTodayTaken ? 0 : 1)); }
// The cast is unchecked, so whoever posts "login.day.cell.click" must pass an `Integer`.
int numberOf(Object* day) { return static_cast<Integer*>(day)->intValue(); }

// Goods are looked up by their id and get a background in the item's colour. Other rewards are
// looked up by type and get an empty background, which the cell skips.
LoginRdCell* cellOf(const Reward& reward) {
    const std::string id = CC_ITOA(reward.id), amount = CC_CMDITOA(reward.amount);
    if (reward.type != REWARD_GOODS)
        return LoginRdCell::create(CCCommonUtils::getResourceIconByType(reward.type), CCCommonUtils::getResourceNameByType(reward.type),
                                   amount, "");
    return LoginRdCell::create(CCCommonUtils::getIcon(id), CCCommonUtils::getNameById(id), amount,
                               CCCommonUtils::getToolBgByColor(toolInfo(reward.id).color));
}
}

ChristmasLoginRDView* ChristmasLoginRDView::create() { return initialised(new ChristmasLoginRDView); }

// The order matters: `showRewards`, reached through `showDays`, places its cells down from the
// height of `m_infoList`, so the list is stretched first.
bool ChristmasLoginRDView::init() {
    Node* root = CCBLoadFile("LogInForDays", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    stretchToWindow({m_infoList, m_listBG}, {m_bottomNode});
    m_rdTitleLabel->setString(lang(texts::dailyGifts));
    m_btnMsgLabel->setString(lang("client.giftIsWaiting"));
    fitButtonTitle(m_rdBtn, lang(texts::claimDailyGift));
    showDays();
    return true;
}

void ChristmasLoginRDView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_dayNode, m_bottomNode, m_infoList, m_listBG, m_rdTitleLabel, m_btnMsgLabel, m_rdBtn);
    layout.selector("onRdClick", this, &ChristmasLoginRDView::onRdClick);
}

// Observers are added on entering and removed on leaving, so a page that is off screen does not
// react. The first filling is done by `init`, not here.
void ChristmasLoginRDView::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &ChristmasLoginRDView::onDayClick, "login.day.cell.click");
    news()->addObserver(this, &ChristmasLoginRDView::onClaimed, "christmas.loginRd.end");
    news()->addObserver(this, &ChristmasLoginRDView::showDays, "christmas.data.init");
}

void ChristmasLoginRDView::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

// Discards the player's selection and goes back to today. The buttons are created anew, so they
// read their state from the current data.
void ChristmasLoginRDView::showDays(Object*) {
    m_day = today();
    m_dayNode->removeAllChildren();
    for (int i = 0; i < days; ++i) {
        const int row = i / daysInRow;
        LoginDayCell* cell = LoginDayCell::create(i + 1);
        // Rows grow downwards from `m_dayNode`. Day 8 has `i` 7, so it is in row 1, column 2, at
        // (210, -105). The last row is one button short and is moved right by 60 to sit near the
        // middle: day 11 is at (60, -210).
        cell->setPosition(i % daysInRow * pitch + (row == 2 ? 60 : 0), -row * pitch);
        m_dayNode->addChild(cell);
    }
    showRewards();
}

void ChristmasLoginRDView::showRewards() {
    m_infoList->removeAllChildren();
    const auto day = christmas()->loginRewards.find(m_day);
    // A day that has no entry in `loginRewards` passes null to `rewardsOf` instead of
    // dereferencing the end iterator.
    const std::vector<Reward> rewards = rewardsOf(day == christmas()->loginRewards.end() ? nullptr : day->second.get());
    const float top = m_infoList->getContentSize().height;
    for (int i = 0; i < static_cast<int>(rewards.size()); ++i) {
        // Rows count from 1 because the position is measured down from the top edge. The third
        // reward has `i` 2, so it is in row 2 at x 0 and 210 below the top. A lone reward is
        // placed at 155, halfway between the two columns.
        const int row = i / 2 + 1;
        LoginRdCell* cell = cellOf(rewards[i]);
        cell->setPosition(rewards.size() == 1 ? Point(155, top - 160) : Point(i % 2 * 310, top - row * pitch));
        m_infoList->addChild(cell);
    }
    // The button is offered just for the day after the last one taken. With `currentDay` 3 that is
    // day 4; other days can be looked at but not claimed. With `currentDay` 14 no day matches, so
    // the button stays hidden.
    const bool canClaim = m_day == christmas()->currentDay + 1 && !christmas()->isTodayTaken;
    m_rdBtn->setVisible(canClaim);
    m_btnMsgLabel->setVisible(canClaim);
}

// No request is needed here, as the rewards of the selected day are read from `loginRewards`.
void ChristmasLoginRDView::onDayClick(Object* day) {
    m_day = numberOf(day);
    showRewards();
}

void ChristmasLoginRDView::onRdClick(Object*, ControlEvent) {
    // The request does not name a day. It fits the rewards on display because `showRewards` hides
    // the button unless the selected day is the one to claim.
    christmas()->startGetLogin14RD(Outcome().disabling(m_rdBtn).blocking(m_rdBtn));
}

// The button for one day

LoginDayCell* LoginDayCell::create(int day) { return initialised(new LoginDayCell, day); }

bool LoginDayCell::init(int day) {
    if (!CCBLoadFile("LoginDayCell", this, this)) return false;
    // `showState` compares `m_day` with the data, so the day must be stored before that call.
    m_day = day;
    m_dayLabel->setString(CC_ITOA(day) + " " + lang(texts::days));
    // Matches the page, which also starts with today selected.
    m_golwSpr->setVisible(day == today());
    showState();
    return true;
}

void LoginDayCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_dayLabel, m_okSpr, m_normalSpr, m_speSpr, m_golwSpr);
    layout.selector("onClickShow", this, &LoginDayCell::onClickShow);
}

// The buttons listen to the same notification that they post. That is how a tap on one button
// removes the highlight from the one selected before.
void LoginDayCell::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &LoginDayCell::onDayClick, "login.day.cell.click");
    news()->addObserver(this, &LoginDayCell::showState, "christmas.loginRd.end");
}

void LoginDayCell::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void LoginDayCell::showState(Object*) {
    // Days 4, 7, 11 and 14 have a picture of their own until they are taken. Exactly one of the
    // three sprites is visible: with `currentDay` 7, day 7 shows `m_okSpr`, day 11 `m_speSpr` and
    // day 12 `m_normalSpr`.
    const bool taken = m_day <= christmas()->currentDay, special = m_day == 4 || m_day == 7 || m_day == 11 || m_day == days;
    m_okSpr->setVisible(taken);
    m_normalSpr->setVisible(!taken && !special);
    m_speSpr->setVisible(!taken && special);
}

void LoginDayCell::onDayClick(Object* day) { m_golwSpr->setVisible(numberOf(day) == m_day); }

void LoginDayCell::onClickShow(Object*, ControlEvent) { post("login.day.cell.click", Integer::create(m_day)); }

// The cell for one reward

LoginRdCell* LoginRdCell::create(const std::string& icon, const std::string& name, const std::string& amount,
                                 const std::string& background) {
    return initialised(new LoginRdCell, icon, name, amount, background);
}

bool LoginRdCell::init(const std::string& icon, const std::string& name, const std::string& amount, const std::string& background) {
    if (!CCBLoadFile("LoginRdCell", this, this)) return false;
    // The background is added before the icon so that the icon is drawn over it. Both are scaled
    // to the same side length, and an empty name adds no sprite.
    for (const std::string& picture : {background, icon})
        if (!picture.empty())
            m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture, true), iconSide, true));
    m_rdNamelabel->setString(name);
    m_numLabel->setString(amount);
    return true;
}

void LoginRdCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_rdNamelabel, m_numLabel, m_iconNode); }

}
