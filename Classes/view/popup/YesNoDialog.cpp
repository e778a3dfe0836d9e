/*
 * Builds the game's message and question dialogs from one layout, and handles their answers,
 * countdowns and prices. The static functions share one path: `make` loads the layout with neutral
 * defaults, the function then stores callbacks and sets up the buttons, and `open` arranges the
 * Yes button and hands the dialog to the popup controller. From then on a repeating `updateTime`
 * refreshes the price or the text, and closes the dialog when its time or its job is over. Answers
 * arrive from the buttons, the back key or a tap outside, and differ in which callback they run
 * and whether it runs before or after closing.
 */
#include "Classes/view/popup/YesNoDialog.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/rules/prices.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"

namespace game {

namespace {
ViewEntry<YesNoDialog> s_entry(
    "YesNoDialog", [] { return YesNoDialog::show(lang(texts::askToFinishJobNow), nullptr, 250); }, true, [](Node*) {});

constexpr float messageWidth = 360, scrollHeight = 170;
constexpr float titleSize = 24, titleMargin = 20;
constexpr int tagOfFirst = 5000, tagOfSecond = 5001;
}

YesNoDialog* YesNoDialog::make(const std::string& message, const std::string& yesTitle, int seconds) {
    return initialised(new YesNoDialog, message, yesTitle, seconds);
}

// Last step of the functions that show a dialog. The Yes button is arranged by what is visible at
// this moment, so titles and prices have to be set before. Later changes need another
// `arrangeYesButton`, as in `setYesButtonTitle`.
YesNoDialog* YesNoDialog::open() {
    arrangeYesButton();
    popups()->addPopupView(this);
    // Keep the question on top if the "city destroyed" screen or a dialog of the world map is open. They would cover the question, so that
    // the player could not answer it. The tutorial's dark cover would dim the question like the parts that cannot be tapped.
    m_closesWithAll = !CityCrashView::isShown() && (WorldMapView::hasTileDialog() || guide()->hasGuide());
    if (CityCrashView::isShown() || m_closesWithAll) keepOnTop(true);
    return this;
}

bool YesNoDialog::init(const std::string& message, const std::string& yesTitle, int seconds) {
    if (!PopupBaseView::init()) return false;
    setModelLayerOpacity(0);
    // The members listed in `bindLayout` can be used only after the layout has loaded, so
    // everything that touches a label or button has to stay below this line.
    if (!CCBLoadFile("YesNoDialogNew", this, this)) return false;
    setContentSize(windowSize());
    m_yesTilteLabel->setVisible(false);
    addMessage(message);

    m_btnText->setString(yesTitle);
    m_btnCancelText->setString(lang(texts::cancel));
    showPrice("", false);
    hideNoButton();
    m_muteTimeNode->setVisible(false);
    m_btnOk->setTouchPriority(-1);
    m_btnCancel->setTouchPriority(-1);
    m_noticeNode->setVisible(false);
    m_noticeLabel->setString(lang(texts::doNotAskAgain));
    // Stores a point in time, not a duration: 90 seconds at time 1000 give 1090. The value 0 means
    // that there is no deadline, and `updateTime` then leaves the dialog open.
    m_endTime = seconds > 0 ? now() + seconds : 0;
    return true;
}

// A message that is too tall for its area can be scrolled.
void YesNoDialog::addMessage(const std::string& message) {
    // The width is fixed and the height 0 lets the label grow with its lines, so that the real
    // height can be measured below.
    m_message = Label::create(message, "", 20, Size(messageWidth, 0), TextAlign::Center, VerticalAlign::Center);
    m_message->setColor(Color3(74, 50, 34));
    Size size = m_message->getContentSize();
    // Centres a label narrower than the area: a width of 300 gives x = 30.
    float x = (messageWidth - size.width) / 2;
    // Tolerates up to 5 units of excess before it scrolls. With an area 100 high, a label of 105.8
    // is rounded down to 105 and stays fixed, while one of 106 gets a scroll view.
    if (std::floor(size.height) > m_subLayer->getContentSize().height + 5) {
        ScrollView* scroll = ScrollView::create(Size(messageWidth, scrollHeight));
        scroll->setDirection(ScrollDirection::Vertical);
        scroll->setContentSize(messageWidth, size.height);
        scroll->setPosition(x, 5);
        m_message->setAnchorPoint(0, 0);
        scroll->addChild(m_message);
        m_subLayer->addChild(scroll);
        scroll->showTop();
    } else {
        m_message->setAnchorPoint(0, 0.5f);
        m_message->setPosition(x, 50);
        m_subNode->addChild(m_message);
    }
}

void YesNoDialog::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btnOk, m_btnCancel, m_btnClose, m_noticeBtn, m_goldNum, m_btnText, m_btnCancelText, m_titleText, m_titleLabel,
                 m_yesTilteLabel, m_noticeLabel, m_noticeNode, m_noticeSpr, m_priceNode, m_goldIcon, m_subNode, m_subLayer, m_sprBG,
                 m_muteTimeNode, m_lineTop, m_lineBottom, m_itemBg);
    layout.selector("keyPressedBtnOk", this, &YesNoDialog::keypressedBtnOk);
    layout.selector("keyPressedBtnCancel", this, &YesNoDialog::keypressedBtnCancel);
    layout.selector("onClickNoticeBtn", this, &YesNoDialog::onClickNoticeBtn);
    layout.selector("onCloseWindow", this, &YesNoDialog::onCloseWindow);
}

void YesNoDialog::arrange(Lines lines) {
    m_itemBg->setVisible(false);
    m_lineTop->setVisible(lines != Lines::None);
    m_lineBottom->setVisible(lines != Lines::None);
    m_lineTop->setPosition(-5, 102);
    m_lineBottom->setPosition(-5, -19);
}

// The visibility of `m_goldIcon` also serves as the mark of a gold price: `getPrice` and
// `showPriceForTime` read it. `arrangeYesButton` looks at `m_goldNum` instead.
void YesNoDialog::showPrice(const std::string& text, bool visible) {
    m_goldNum->setString(text);
    m_goldNum->setVisible(visible);
    m_goldIcon->setVisible(visible);
}

// Centres the title or the price on the button if only one of them is visible; otherwise puts the price below the title.
void YesNoDialog::arrangeYesButton() {
    bool both = m_goldNum->isVisible() && !m_btnText->getString().empty();
    // Both positions are derived afresh from the button, so repeated calls do not add up, and the
    // texts follow a button that has moved.
    Point middle = m_btnOk->getPosition();
    // Keeps `titleMargin` free in total: on a button 160 wide the title may take 140.
    m_btnText->setFittingString(m_btnText->getString(), titleSize, Size(m_btnOk->getContentSize().width - titleMargin, 0));
    m_btnText->setPosition(middle + Point(0, both ? 15 : 0));
    m_priceNode->setPosition(middle - Point(0, both ? 15 : 0));
}

// Functions that open the dialog

YesNoDialog* YesNoDialog::show(const std::string& message, Callback* yes, int gold, bool, Callback* no, Callback* select,
                               const std::string& yesText, const std::string& icon) {
    // The Yes button has two texts, `m_btnText` and `m_goldNum`. A price or a `yesText` goes into
    // the second, so the first stays empty and the other is centred. With gold 0 and no `yesText`,
    // the title is the OK text and `m_goldNum` is hidden. With both a price and a `yesText`, the
    // price wins.
    YesNoDialog* dialog = make(message, gold > 0 || !yesText.empty() ? "" : lang(texts::ok));
    if (!dialog) return nullptr;
    if (gold > 0) {
        dialog->showPrice(CC_CMDITOA(gold), true);
    } else {
        dialog->m_goldNum->setString(yesText);
        dialog->m_goldNum->setVisible(!yesText.empty());
        if (!icon.empty()) {
            dialog->m_goldIcon->setSpriteFrame(CCLoadSprite::loadResource(icon));
            // Brings the icon to a height of 48: a frame 96 high gets the scale 0.5. The lower
            // bound of 1 prevents a division by zero for an empty frame.
            dialog->m_goldIcon->setScale(48 / std::max(1.0f, dialog->m_goldIcon->getContentSize().height));
            dialog->m_goldIcon->setVisible(true);
        }
    }
    // With an icon, `arrange` is skipped, so `m_itemBg` and the two lines keep the state that the
    // layout gave them.
    if (icon.empty()) dialog->arrange(Lines::Plain);
    dialog->m_yes = yes;
    if (no) dialog->m_no = no;
    if (select) {
        dialog->m_noticeNode->setVisible(true);
        dialog->m_select = select;
        // The handler called next inverts the tick, so it has to start hidden to end up visible.
        // `m_select` must be set before that call, because the handler does nothing without it.
        dialog->m_noticeSpr->setVisible(false);
        dialog->onClickNoticeBtn(nullptr, ControlEventTouchUpInside);
    }
    return dialog->open();
}

YesNoDialog* YesNoDialog::show(const std::string& message, std::function<void()> yes, int gold) {
    YesNoDialog* dialog = make(message, gold > 0 ? "" : lang(texts::ok));
    if (!dialog) return nullptr;
    if (gold > 0) dialog->showPrice(CC_CMDITOA(gold), true);
    dialog->arrange(Lines::Plain);
    // This overload fills `m_function`, not `m_yes`. `keypressedBtnOk` runs it while the dialog is
    // still open, whereas a `Callback` runs after closing.
    dialog->m_function = std::move(yes);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showYesDialog(const std::string& message, bool, Callback* yes, bool) {
    YesNoDialog* dialog = make(message, lang(texts::ok));
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showVariableTitle(const std::string& message, Callback* yes, const std::string& yesTitle, bool closeCallsYes,
                                            int) {
    YesNoDialog* dialog = make(message, yesTitle);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    // Yes and closing now share one callback. `keypressedBtnCancel` also falls back on `m_close`
    // when no `m_no` is set, so a No button added later would run it too.
    if (closeCallsYes) dialog->m_close = yes;
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showQuitDialog(Callback* yes, bool) { return showYesDialog(lang(texts::askToLeaveGame), false, yes); }

YesNoDialog* YesNoDialog::marchAlertShow(const std::string& message, Callback* yes, Callback* no) {
    YesNoDialog* dialog = make(message, lang(texts::marchButton));
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->m_no = no;
    dialog->showCancelButton();
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showButtonAndGold(const std::string& message, Callback* yes, const std::string& yesTitle, int gold,
                                            const std::string&) {
    YesNoDialog* dialog = make(message, yesTitle);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    // Unlike in `show`, a price of 0 is displayed as well.
    dialog->showPrice(CC_CMDITOA(gold), true);
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showWithTitle(const std::string& title, const std::string& message, Callback* yes, const std::string& yesTitle,
                                        bool withNo) {
    YesNoDialog* dialog = make(message, yesTitle);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->m_yesTilteLabel->setString(title);
    dialog->m_yesTilteLabel->setVisible(true);
    dialog->arrange(Lines::None);
    if (withNo) dialog->showCancelButton();
    return dialog->open();
}

YesNoDialog* YesNoDialog::showButtonAndPriceType(const std::string& message, Callback* yes, const std::string& yesTitle, int priceType,
                                                 int price) {
    static const char* icons[] = {"ui_wood.png",   "ui_stone.png",           "ui_iron.png",          "ui_food.png", "ui_money.png",
                                  "icon_gold.png", "Contribution_icon1.png", "Contribution_icon.png"};
    YesNoDialog* dialog = make(message, yesTitle);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->showPrice(CC_CMDITOA(price), true);
    // `showPrice` has just made the gold icon visible. It is hidden again and serves only as a
    // template for the size and place of the new icon. As a result, `getPrice` returns "" for this
    // dialog.
    dialog->m_goldIcon->setVisible(false);
    // The limit must match the length of `icons`. A type outside 0 to 7 shows the price without an
    // icon.
    if (priceType >= 0 && priceType < 8) {
        Sprite* icon = CCLoadSprite::createSprite(icons[priceType]);
        // Uses the gold icon's height as displayed, with its scale: 40 against a new image 80 high
        // gives 0.5.
        icon->setScale(dialog->m_goldIcon->boundingBox().size.height / icon->getContentSize().height);
        icon->setPosition(dialog->m_goldIcon->getPosition());
        dialog->m_goldIcon->getParent()->addChild(icon);
    }
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::showAllianceConfirm(const std::string& message, const std::string& yesTitle) {
    YesNoDialog* dialog = showVariableTitle(message, nullptr, yesTitle);
    // The dialog is already open here. Setting the flag now is early enough, because it is read
    // only when the player answers.
    if (dialog) dialog->m_thenAllianceInfo = true;
    return dialog;
}

YesNoDialog* YesNoDialog::showConfirmCloseAllView(const std::string& message, const std::string& yesTitle) {
    YesNoDialog* dialog = showVariableTitle(message, nullptr, yesTitle);
    if (dialog) dialog->m_thenCloseAll = true;
    return dialog;
}

YesNoDialog* YesNoDialog::showTime(const std::string& message, Callback* yes, int seconds, const std::string& yesTitle,
                                   bool freeUnderFreeTime, int totalTime, int totalGold, int queueId) {
    YesNoDialog* dialog = make(message, yesTitle, seconds);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    // The number is still empty, but it must be visible before `open`, so that the title is placed
    // above it. The call of `updateTime` below then fills it in without waiting for the first
    // tick.
    dialog->showPrice("", true);
    dialog->m_freeUnderFreeTime = freeUnderFreeTime;
    dialog->m_totalTime = totalTime;
    dialog->m_totalGold = totalGold;
    // If the queue has a job, that job's remaining time replaces `seconds` as the measure for the
    // price and for closing.
    dialog->askAboutJob(queueId);
    dialog->arrange(Lines::Plain);
    dialog->open()->updateTime(0);
    return dialog;
}

YesNoDialog* YesNoDialog::showQueueConfirm(const std::string& title, Callback* yes, const std::string& line1, const std::string& line2,
                                           int seconds1, int seconds2, const std::string&, int gold) {
    // The order matters: `updateTime` replaces element 2 with the time left and joins the parts in
    // the same pattern as the next line. The time in element 3 belongs to `seconds2` and does not
    // count down.
    std::vector<std::string> parts{title, line1, CC_SECTOA(seconds1), line2 + " " + CC_SECTOA(seconds2)};
    YesNoDialog* dialog = make(parts[0] + "\n" + parts[1] + " " + parts[2] + "\n" + parts[3], "", seconds1);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->showPrice(CC_CMDITOA(gold), true);
    dialog->m_parts = parts;
    dialog->arrange(Lines::Plain);
    dialog->open()->updateTime(0);
    return dialog;
}

YesNoDialog* YesNoDialog::showTimeWithDes(const std::string& message, const std::string&, int seconds) {
    // At least 1 second, because 0 would mean no deadline and the dialog would stay open. A call
    // with 0 therefore shows the message briefly and closes at a later tick.
    YesNoDialog* dialog = make(message, "", std::max(1, seconds));
    if (!dialog) return nullptr;
    dialog->arrange(Lines::Plain);
    dialog->open()->updateTime(0);
    return dialog;
}

YesNoDialog* YesNoDialog::gotoMailDialog(const std::string& title, const std::string& message, const std::string& yesTitle, Callback* yes) {
    YesNoDialog* dialog = make(message, yesTitle);
    if (!dialog) return nullptr;
    dialog->m_yes = yes;
    dialog->m_titleLabel->setString(title);
    dialog->m_titleLabel->setVisible(true);
    dialog->arrange(Lines::Plain);
    return dialog->open();
}

YesNoDialog* YesNoDialog::gotoPayTips() {
    if (data()->analyticID == "common") return showYesDialog(lang(texts::notEnoughGold));
    // When the player leaves the gold store, the HUD can reopen a dialog that it remembers. If no view is open now, that dialog is an old
    // one, so switch the reopening off.
    const bool hasWayBack = popups()->getCurrViewCount() > 0;
    auto toStore = [hasWayBack](Object*) {
        if (UIComponent::exists()) hud()->setReturnPopEnable(hasWayBack);
        popups()->visit(GoldExchangeView::create());
    };
    return showVariableTitle(lang(texts::askToBuyMoreGold), Callback::create(toStore), lang(texts::getGold));
}

// Registering for touches and notifications

void YesNoDialog::onEnter() {
    PopupBaseView::onEnter();
    // Register after the dimmed layer, which claims all touches: the delegate that registered last is asked first.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, m_touchPriority, true);
    // Runs for dialogs without a deadline too, because `updateTime` also checks whether another
    // dialog covers this one.
    schedule(&YesNoDialog::updateTime, countdownInterval);
    for (const char* change : {"popup_view_in", "popup_view_out"}) news()->addObserver(this, &YesNoDialog::listenInTurn, change);
    news()->addObserver(this, &YesNoDialog::followJob, "msg_queue_time_update");
    Node* parent = getParent();
    if (parent && !parent->getChildByTag(tagOfFirst) && !parent->getChildByTag(tagOfSecond)) setTag(tagOfSecond);
}

void YesNoDialog::onExit() {
    unschedule(&YesNoDialog::updateTime);
    // `onEnter` registers the dialog each time it enters the scene, so the registration has to be
    // undone each time it leaves.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

/// Disables the buttons while another dialog covers this one. Their touch priority would otherwise let them take the touches for the
/// buttons above.
void YesNoDialog::listenInTurn(Object*) {
    const PopupBaseView* latest = popups()->getCurrentPopupView();
    // A full-screen page is always below the dialogs, even if it opened last.
    const bool isCovered = latest && latest != this && !latest->getInFlag();
    for (Button* button : {m_btnOk.get(), m_btnCancel.get()}) button->setTouchEnabled(!isCovered);
}

// Changing the buttons and the content

void YesNoDialog::keepOnTop(bool mayBeClosed) {
    // This priority lets the dialog receive touches before masks, text fields and the pages of the story.
    m_touchPriority = -2000;
    // Smaller numbers are asked first. The order becomes −2001 for the buttons, −2000 for the
    // dialog, which `onEnter` passes to the dispatcher, and −1999 for the dimmed layer. A close
    // button that must not work gets 1 and so comes after the dimmed layer.
    for (Button* button : {m_btnOk.get(), m_btnCancel.get(), m_noticeBtn.get()}) button->setTouchPriority(m_touchPriority - 1);
    // The close button works only with a priority before that of the dimmed layer, which claims all touches.
    if (m_btnClose) m_btnClose->setTouchPriority(mayBeClosed ? m_touchPriority - 1 : 1);
    setModelLayerTouchPriority(m_touchPriority + 1);
    // A later call without `mayBeClosed` clears the flag for good; no call of this method can set
    // it.
    m_closesWithAll = m_closesWithAll && mayBeClosed;
    // The test allows repeated calls, for instance to change `mayBeClosed`, without handing the
    // dialog to the controller again.
    if (popups()->getKeptOnTop() != this) popups()->keepOnTop(this);
}

void YesNoDialog::hideNoButton() {
    m_btnCancel->setVisible(false);
    m_btnCancelText->setVisible(false);
}

void YesNoDialog::showCancelButton() {
    m_btnCancel->setVisible(true);
    m_btnCancelText->setVisible(true);
    // Mirrors Yes to the other side of x = 0: with No at −90, Yes moves to 90. The title and price
    // do not move with the button by themselves, hence the call below. `hideNoButton` does not
    // move Yes back.
    m_btnOk->setPositionX(-m_btnCancel->getPositionX());
    arrangeYesButton();
}

std::string YesNoDialog::getYesTitle() const { return m_btnText->getString(); }

std::string YesNoDialog::getPrice() const { return m_goldIcon->isVisible() ? m_goldNum->getString() : ""; }

void YesNoDialog::setYesButtonTitle(const std::string& title) {
    m_btnText->setString(title);
    arrangeYesButton();
}

void YesNoDialog::setNoButtonTitle(const std::string& title) { m_btnCancelText->setString(title); }

void YesNoDialog::offerSecondWay(const std::string& title) {
    m_hasSecondWay = true;
    showCancelButton();
    setNoButtonTitle(title);
}

void YesNoDialog::setUpAutoClose() {
    for (Node* node : std::initializer_list<Node*>{m_btnOk, m_btnCancel, m_btnText, m_btnCancelText}) node->setVisible(false);
    // Goes through the normal handler, so the sound, the check of the job, the closing and the
    // callbacks are the same as for a tap.
    scheduleOnce(&YesNoDialog::pressYes, 1.5f);
}

void YesNoDialog::pressYes(float) { keypressedBtnOk(nullptr, ControlEventTouchUpInside); }

void YesNoDialog::addToSubLayer(Node* node) { m_subLayer->addChild(node); }

void YesNoDialog::clearSubLayer() { m_subLayer->removeAllChildren(true); }

// Handling the player's answer

void YesNoDialog::keypressedBtnOk(Object*, ControlEvent) {
    // Closing can release the last other reference to the dialog, and members are still read
    // afterwards. The other handlers that close the dialog hold it in the same way.
    Ref<YesNoDialog> self = this;
    playSound("ui_delete");
    // The job may have ended since the last tick. Yes then only closes the dialog and runs neither
    // `m_function` nor `m_yes`, so the next job in the queue is not affected.
    if (!m_job.empty() && secondsLeftOfJob() < 1) return closeSelf();
    if (auto function = std::move(m_function)) function();
    // Closing comes before `m_yes`. With `m_thenCloseAll`, a screen opened by that callback would
    // otherwise be removed along with the old ones.
    closeAfterYes();
    if (!m_yes) return;
    // Yes has been chosen, so a close callback must not follow. With `closeCallsYes` it would be
    // the same callback a second time.
    m_close = nullptr;
    // The local reference keeps the callback alive if it replaces `m_yes` or releases the dialog
    // while it runs.
    Ref<Callback> yes = m_yes;
    yes->execute();
}

void YesNoDialog::closeAfterYes() {
    if (m_thenAllianceInfo)
        allianceScreens::openHome();
    else if (m_thenCloseAll)
        popups()->removeAllPopupView();
    // The calls above may leave this dialog open, for example if it is kept on top.
    if (getParent()) closeSelf();
}

/// Closes the dialog. If its message was that the player has joined an alliance, and the page below offers just that, also opens the
/// alliance's page.
void YesNoDialog::closeAfterNo() {
    // Closing first makes the page below the current view, which the next line asks for.
    closeSelf();
    const PopupBaseView* below = popups()->getCurrentPopupView();
    if (m_thenAllianceInfo && below && below->offersMembership()) allianceScreens::openHome();
}

void YesNoDialog::keypressedBtnCancel(Object*, ControlEvent) {
    Ref<YesNoDialog> self = this;
    // A No callback takes the place of the close callback. Without one, No counts as closing.
    if (m_no) {
        m_close = nullptr;
        Ref<Callback> no = m_no;
        no->execute();
    } else {
        tellClosed();
    }
    // Read after the callback, which may still change it through `setCloseOnNoButton`. If the
    // dialog stays open, `m_disableWhenTouched` prevents a second tap on No.
    if (m_closeOnNo)
        closeAfterNo();
    else if (m_disableWhenTouched)
        m_btnCancel->setEnabled(false);
}

bool YesNoDialog::answerBackKey() {
    // Returning false leaves the key to the caller. With a second action, the key takes the path
    // of the close button, which calls `m_close` but not `m_no`.
    if (!m_hasSecondWay) return false;
    onCloseWindow(nullptr, ControlEventTouchUpInside);
    return true;
}

void YesNoDialog::onCloseWindow(Object*, ControlEvent) {
    Ref<YesNoDialog> self = this;
    tellClosed();
    closeAfterNo();
}

// Calls the close callback, unless it has already been called.
void YesNoDialog::tellClosed() {
    // Empties the member before the call, so that a callback that closes the dialog again does not
    // start itself a second time.
    const Ref<Callback> close = std::exchange(m_close, nullptr);
    if (close) close->execute();
}

// Apart from the alliance message, a tap outside closes the dialog in the same way as Yes. For a
// dialog from `showConfirmCloseAllView` it therefore closes all the popups too, but `m_yes` is not
// called.
void YesNoDialog::tapOutside() {
    Ref<YesNoDialog> self = this;
    tellClosed();
    if (m_thenAllianceInfo)
        closeAfterNo();
    else
        closeAfterYes();
}

void YesNoDialog::onClickNoticeBtn(Object*, ControlEvent) {
    if (!m_select) return;
    m_noticeSpr->setVisible(!m_noticeSpr->isVisible());
    m_select->execute();
}

// Claims only touches that begin outside the background. `ccTouchEnded` is called just for claimed
// touches and does not test the position again, so a finger that slides back onto the dialog still
// closes it.
bool YesNoDialog::ccTouchBegan(Touch* touch) { return !isTouchInside(m_sprBG, touch); }

void YesNoDialog::ccTouchEnded(Touch*) { tapOutside(); }

// Updating the remaining time and the price

void YesNoDialog::updateTime(float) {
    listenInTurn();
    // A job takes precedence over the fixed deadline, since its end can move.
    if (!m_job.empty()) return followJob();
    if (!m_endTime) return;
    // Computed from the clock and not counted down, so late or missed ticks cause no drift.
    m_remaining = m_endTime - now();
    if (m_remaining < 1) return closeSelf();
    if (m_parts.empty()) {
        showPriceForTime();
    } else {
        m_parts[2] = CC_SECTOA(m_remaining);
        m_message->setString(m_parts[0] + "\n" + m_parts[1] + " " + m_parts[2] + "\n" + m_parts[3]);
    }
}

void YesNoDialog::askAboutJob(int queueId) {
    const QueueInfo* queue = QueueController::find(queueId);
    m_queueId = queueId;
    // The key identifies the job, because the same queue can later hold another one. If the queue
    // is not found, the key stays empty and the dialog follows `m_endTime` instead.
    m_job = queue ? queue->key : "";
}

int YesNoDialog::secondsLeftOfJob() const {
    const QueueInfo* queue = QueueController::find(m_queueId);
    // A queue that is gone or has moved on to another job counts as 0 seconds, which closes the
    // dialog. For the same job, an `updateTime` of 5000 at time 4970 gives 30.
    return queue && queue->key == m_job ? static_cast<int>(queue->updateTime - queue->getTime()) : 0;
}

/// Adapts the price to the job's remaining time, which allies may have shortened. Closes the dialog if the job has ended.
void YesNoDialog::followJob(Object*) {
    // The notification reaches dialogs without a job as well.
    if (m_job.empty()) return;
    m_remaining = secondsLeftOfJob();
    if (m_remaining < 1) return closeSelf();
    showPriceForTime();
}

void YesNoDialog::showPriceForTime() {
    if (!m_goldIcon->isVisible()) return;
    if (m_freeUnderFreeTime && rules::endsForFree(m_remaining, data()->buildingFreeTime)) {
        // Hides the gold icon, so later calls return at the first line and the title for a free
        // finish stays.
        showPrice("", false);
        m_btnText->setString(lang(texts::free));
        arrangeYesButton();
        return;
    }
    // Takes the share of the total price that matches the remaining time, rounded to the nearest
    // whole number. For 100 gold over 600 seconds, 90 seconds left cost 15. With 1 second left the
    // rounding gives 0, which is raised to 1. The calculation in `double` keeps the product from
    // overflowing an `int`. Without both totals, the general price for the time applies.
    int price = m_totalTime > 0 && m_totalGold > 0
                    ? std::max(1, static_cast<int>(0.5 + static_cast<double>(m_totalGold) * m_remaining / m_totalTime))
                    : CCCommonUtils::getGoldByTime(m_remaining, priceKind());
    m_goldNum->setString(CC_CMDITOA(price));
}

int YesNoDialog::priceKind() const {
    // No queue at all and a queue that cannot be found are different cases: the first is priced as
    // other waiting, the second like a building queue.
    if (m_queueId == QueueController::none) return rules::Waiting::OtherWaiting;
    const QueueInfo* queue = QueueController::find(m_queueId);
    return rules::waitingIn(queue ? queue->type : QUEUE_BUILDING);
}

bool affords(int gold) {
    if (!CCCommonUtils::isLackOfGold(gold)) return true;
    // The offer is already on the screen when false is returned, so the caller only has to stop.
    YesNoDialog::gotoPayTips();
    return false;
}

}
