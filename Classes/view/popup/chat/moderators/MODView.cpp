/*
 * Shows moderators when their next salary is due and lets them collect it. The page asks the
 * server for the last payment, the interval and the amount, and stores the results in
 * ModController. From then on update compares the due time with the clock and switches between a
 * countdown and an enabled button. A successful claim asks for the data again, which starts the
 * next countdown. Managers also get buttons that lead to the two tabs of MODManagerPopUpView.
 */
#include "Classes/view/popup/chat/moderators/MODView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/chat/SupportCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ModController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/chat/moderators/MODManagerPopUpView.h"

namespace game {

namespace {
// The value of gmFlag that makes the two manager buttons visible.
constexpr int managerFlag = 4;
constexpr float betweenTexts = 40;

const ViewEntry<MODView> s_entry("MODView", &MODView::create);
}

MODView* MODView::create() { return initialised(new MODView); }

bool MODView::init() {
    if (!initPage("MODView", texts::moderators)) return false;
    fitButtonTitle(m_rewardBtn, lang(texts::collectSalary));
    fitButtonTitle(m_managerBtn, lang(texts::appointModerator));
    fitButtonTitle(m_listBtn, lang(texts::allModerators));
    for (Button* button : {m_managerBtn.get(), m_listBtn.get()}) button->setVisible(data()->playerInfo.gmFlag == managerFlag);
    m_introText1->setString(lang(texts::thanksToModerator));
    m_introText2->setString(lang(texts::salaryWaitsHere));
    // Depends on the height of the first text, which must therefore be set before. With that text
    // at y = 500 and 120 high, the second goes to 500 - 120 - 40 = 340.
    m_introText2->setPositionY(m_introText1->getPositionY() - m_introText1->getTextSize().height - betweenTexts);
    askSalary();
    // Puts the button and the countdown in a defined state at once, without waiting for the answer
    // or the first frame.
    update(0);
    scheduleUpdate();
    return true;
}

void MODView::bindLayout(LayoutBinder& layout) {
    ModeratorPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_rewardBtn, m_managerBtn, m_listBtn, m_timeText, m_introText1, m_introText2);
    layout.selector("onClickReward", this, &MODView::onClickReward).selector("onClickMODManager", this, &MODView::onClickMODManager);
    layout.selector("onClickMODList", this, &MODView::onClickMODList);
}

void MODView::askSalary() {
    askFor(new MODRewardInfoCommand, Outcome(this), [this](Dictionary* info) {
        ModController* state = ModController::getInstance();
        state->nextSalaryTime = info->doubleForKey("lastModGoldGetTime") + info->doubleForKey("modGoldGetTimeInterval");
        state->salary = info->intForKey("modGoldAmount");
        m_knowsSalary = true;
        update(0);
    });
}

void MODView::update(float) {
    const ModController* state = ModController::getInstance();
    // ModController may still hold values from an earlier visit, so they don't count until this
    // page has its own answer. A due time of 0 means that no salary is running, and the button
    // stays disabled.
    const bool isRunning = m_knowsSalary && state->nextSalaryTime != 0;
    const double millisecondsLeft = state->nextSalaryTime - now();
    const bool waits = isRunning && millisecondsLeft >= 1;
    m_rewardBtn->setEnabled(isRunning && !waits);
    // The times are in milliseconds and the countdown takes whole seconds, so 90500 left is shown
    // as 90 seconds.
    m_timeText->setString(waits ? lang(texts::salaryComesIn, CCCommonUtils::timeLeftToCountDown(static_cast<int>(millisecondsLeft / 1000)),
                                       std::to_string(state->salary))
                                : "");
}

void MODView::onClickReward(Object*, ControlEvent) {
    // The time is tested first, so a tap that comes too early doesn't set m_hasClaimed. The flag
    // blocks a second request, and a failed one resets it for another try.
    if (ModController::getInstance()->nextSalaryTime >= now() || std::exchange(m_hasClaimed, true)) return;
    askFor(new MODRewardCommand, Outcome(this).failed([this] { m_hasClaimed = false; }), [this](Dictionary*) { askSalary(); });
}

void MODView::onClickMODManager(Object*, ControlEvent) { popups()->openPage(MODManagerPopUpView::create(MODManagerPopUpView::Appoint)); }

void MODView::onClickMODList(Object*, ControlEvent) { popups()->openPage(MODManagerPopUpView::create(MODManagerPopUpView::List)); }

}
