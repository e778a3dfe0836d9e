/*
 * Shows facts about the player and the connected networks, and starts the actions on the account:
 * connecting, disconnecting, changing the account and starting a new game. A button leads, in most
 * cases after two questions, to `BindManager`, and the result comes back as a message to one of
 * the observers added in `onEnter`. Until then `m_platform` blocks the page; the handlers end that
 * wait, some after a short pause. A switch or a new game that succeeds ends in `leaveGame`, which
 * logs out.
 */
#include "Classes/view/popup/account/SetAccountView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
const ViewEntry<SetAccountView> s_entry("SetAccountView", [] { return SetAccountView::create(); });

/// Seconds before the page reacts to a log-in to a social network, so that the network's own screen can close first.
constexpr float pauseBeforeResult = 0.5f;
constexpr int throughFacebook = 1, throughGooglePlay = 2;
constexpr const char* newGameChannel = "1042";

// The page that was entered last. The weak reference does not keep it alive, so `isShown` has to
// test it first.
Weak<SetAccountView> s_latest;

// The stored number has one bit for each network, so any value but 0 means that at least one is
// connected.
bool hasConnectedAccount() { return defaults()->getIntegerForKey(quickLogin::boundNetworks) != 0; }

// The result arrives as text, and only "0" means success. Null and objects of another type count
// as failure, because `dynamic_cast` gives null for both.
bool isGranted(Object* code) {
    const auto* text = dynamic_cast<String*>(code);
    return text && text->text() == "0";
}
}

SetAccountView* SetAccountView::create() { return initialised(new SetAccountView); }

// A page that has left the stage may still exist, so the reference alone does not tell whether it
// is shown.
bool SetAccountView::isShown() { return s_latest && s_latest->isRunning(); }

bool SetAccountView::init() {
    if (!initWithLayout("SetAccount")) return false;
    setShowUItype(HudPage);
    changeBGHeight(m_viewBg);

    m_accountStatusLabel->setString(lang(texts::accountStatus));
    m_facebookLabel->setString(lang(texts::facebookAccount));
    m_gameCenterLabel->setString(lang(texts::googlePlayAccount));
    m_startGameLabel->setString(lang(texts::startNewGame));
    fitButtonTitle(m_startGameBtn, lang(texts::goNow));
    m_changeAccountLabel->setString(lang(texts::changeAccount));
    fillRows();
    addPortrait();
    // Everything that depends on the player or on the connected networks is set in here, so that
    // it can be brought up to date while the page is open.
    ModelWatch::addTo(this, [this] {
        showFacts();
        refreshBindStatus();
    });
    return true;
}

void SetAccountView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_viewBg, m_userIconBaseNode, m_accountInfo, m_showNode1, m_showNode2, m_showNode3, m_showNode4, m_country,
                 m_countryLabel, m_name, m_nameLabel, m_buildingLv, m_buildingLvLabel, m_userLv, m_userLvLabel, m_accountStatusLabel,
                 m_accountStatus, m_facebookLabel, m_gameCenterLabel, m_startGameLabel, m_changeAccountLabel, m_accountTip, m_facebookBind,
                 m_gameCenterBind, m_startGameBtn, m_facebookBtn, m_googleBtn);
    layout.selector("onFacebookBindClick", this, &SetAccountView::onFacebookBindClick);
    layout.selector("onGameCenterBindClick", this, &SetAccountView::onGameCenterBindClick);
    layout.selector("onStartGameClick", this, &SetAccountView::onStartGameClick);
    layout.selector("onFacebookClick", this, &SetAccountView::onFacebookClick);
    layout.selector("onGoogleClick", this, &SetAccountView::onGoogleClick);
    layout.selector("onAccountTipClick", this, &SetAccountView::onAccountTipClick);
}

void SetAccountView::showFacts() {
    const PlayerInfo& player = data()->playerInfo;
    // An entry holds the label of the caption, the id of its text, the label of the value and the
    // value itself, so a further fact needs just one more entry.
    const std::tuple<CCLabelZD*, const char*, CCLabelZD*, std::string> facts[] = {
        {m_countryLabel, texts::accountKingdom, m_country, std::to_string(player.serverId)},
        {m_nameLabel, texts::accountName, m_name, player.name},
        {m_buildingLvLabel, texts::accountCastle, m_buildingLv, std::to_string(buildings()->getMaxLvByBuildType(FUN_BUILD_CASTLE))},
        {m_userLvLabel, texts::accountLevelCaption, m_userLv, std::to_string(player.level)},
    };
    for (const auto& [label, textId, value, text] : facts) {
        label->setString(lang(textId));
        value->setString(text);
    }
}

// Adds the rows to a scroll view, because not every window is tall enough for them.
void SetAccountView::fillRows() {
    // The four rows start at y = 4 and end at 4 + 4 * 124 = 500, the height of the content. Change
    // the two numbers together, and also when a row is added or removed.
    constexpr float rowHeight = 124, contentHeight = 500;
    const Size size = m_accountInfo->getContentSize() + Size(0, getExtendHeight());
    m_accountInfo->setContentSize(size);
    ScrollView* scroll = addScrollView(m_accountInfo);
    scroll->setContentSize(size.width, contentHeight);
    float y = 4;
    // Goes from the bottom row to the top one, because y grows upwards. `m_showNode3` lands at 4,
    // `m_showNode4` at 128, `m_showNode2` at 252 and `m_showNode1` at 376.
    for (Node* row : std::initializer_list<Node*>{m_showNode3, m_showNode4, m_showNode2, m_showNode1}) {
        // Keeps the row alive between its two parents, because the old parent gives up its
        // reference before the scroll view takes one.
        const Ref<Node> held = row;
        // With `false`, the row keeps its running actions and callbacks, since it is only moved.
        row->removeFromParent(false);
        row->setPositionY(y);
        scroll->addChild(row);
        y += rowHeight;
    }
    scroll->showTop();
    // Scrolling is needed only if the window is lower than the rows: a height of 450 allows it,
    // and 600 does not.
    scroll->setTouchEnabled(size.height < contentHeight);
}

void SetAccountView::refreshBindStatus() {
    const int status = defaults()->getIntegerForKey(quickLogin::boundNetworks);
    constexpr float gap = 10;
    m_accountStatus->setString(lang(status ? texts::accountAllSet : texts::connectAccountNow));
    // Places the tip to the right of the status, whose width depends on the text, so the text must
    // be set first. With the status at x = 100, a text width of 200 and a tip 40 wide, the tip
    // lands at 100 + 200 + 10 + 20 = 330.
    m_accountTip->setPositionX(m_accountStatus->getPositionX() + m_accountStatus->getTextSize().width + gap +
                               m_accountTip->getContentSize().width / 2);
    // Chooses among three titles: an invitation if the network's bit is not set, a plain
    // confirmation if it is set but no name is stored, and otherwise a text with the name.
    const auto title = [status](const SocialNetwork& network) {
        const std::string name = defaults()->getStringForKey(network.nameKey);
        return !(status & network.bit) ? lang(texts::connectAccountNow)
               : name.empty()          ? lang("client.connected")
                                       : lang(texts::connectedAccount, name);
    };
    fitButtonTitle(m_facebookBind, title(networks::facebook));
    fitButtonTitle(m_gameCenterBind, title(networks::googlePlay));
}

void SetAccountView::addPortrait() {
    // Comes first, so that the pictures are held before a frame is looked up.
    holdPortraits(this);
    const std::string name = "lingzhu_lord_middle_" + data()->playerInfo.getPic();
    // The picture's name may or may not bring its ending along: "a" and "a.png" both give
    // "lingzhu_lord_middle_a.png".
    const std::string file = name.find(".png") == std::string::npos ? name + ".png" : name;
    // If there is no such frame, the picture is loaded under its own name, without the prefix.
    Sprite* portrait = CCLoadSprite::createSprite(CCLoadSprite::getSF(file) ? file : data()->playerInfo.getPic());
    const Size place = m_userIconBaseNode->getContentSize();
    CCCommonUtils::setSpriteMaxSize(portrait, place.width, true);
    portrait->setPosition(place.width / 2, place.height / 2);
    m_userIconBaseNode->addChild(portrait);
}

void SetAccountView::onEnter() {
    PopupBaseView::onEnter();
    s_latest = this;
    setTitleName(lang(texts::account));
    // Both networks share one handler for disconnecting, because its outcome is told in the same
    // words. Connecting has a handler for each, because a second try must know the channel.
    const std::pair<const char*, void (SetAccountView::*)(Object*)> observed[] = {
        {"msgThirdPartyBindingBack", &SetAccountView::bindingBack},
        {"msgThirdPartyGameCenterBindingBack", &SetAccountView::gameCenterBindingBack},
        {"msgThirdPartyUnbindingBack", &SetAccountView::unbindingBack},
        {"msgThirdPartyGameCenterUnbindingBack", &SetAccountView::unbindingBack},
        {"msgThirdPartySwitchBack", &SetAccountView::switchBack},
        {"msgCreatNewGameBack", &SetAccountView::newGameBack},
        {"msgThirdPartyShowInterFace", &SetAccountView::waitSoon},
        {"msgThirdPartyRemoveInterFace", &SetAccountView::endWait},
    };
    for (const auto& [name, handler] : observed) news()->addObserver(this, handler, name);
    // An action may have begun before the page was entered, and the page must then be blocked
    // until its result comes.
    if (BindManager::getInstance()->isAsking()) wait();
}

void SetAccountView::onExit() {
    // Lowers the flag that `awaitPlatform` raises. The handlers of the results leave it as it is.
    data()->isInOuterActivity = false;
    endWait();
    PopupBaseView::onExit();
}

// Handling the buttons

void SetAccountView::onFacebookBindClick(Object*, ControlEvent) { bindOrUnbind(networks::facebook.bit, channels::facebook); }

void SetAccountView::onGameCenterBindClick(Object*, ControlEvent) { bindOrUnbind(networks::googlePlay.bit, channels::googlePlay); }

void SetAccountView::bindOrUnbind(int bit, const char* channel) {
    // The bit tells whether this network is connected. Disconnecting needs two confirmations,
    // while connecting starts at once.
    if (defaults()->getIntegerForKey(quickLogin::boundNetworks) & bit)
        confirmTwice(lang(texts::disconnectingIsRisky), [this, channel] { startSocial(BindManager::Unbind, channel); });
    else
        startSocial(BindManager::Bind, channel);
}

void SetAccountView::onStartGameClick(Object*, ControlEvent) {
    confirmTwice(lang(hasConnectedAccount() ? "client.returnWithAccount" : texts::noReturnWithoutAccount), [this] {
        // Blocks the page without raising `isInOuterActivity`, unlike the actions that go through
        // `awaitPlatform`.
        wait();
        BindManager::getInstance()->callWebForNewOpenId(CCDevice::getDeviceUid(), newGameChannel, "ANDROID");
    });
}

void SetAccountView::onFacebookClick(Object*, ControlEvent) { confirmSwitch(throughFacebook); }

void SetAccountView::onGoogleClick(Object*, ControlEvent) { confirmSwitch(throughGooglePlay); }

void SetAccountView::confirmSwitch(int which) {
    // Without a connected account, the warning is added on a line of its own.
    const std::string warning = hasConnectedAccount() ? "" : "\n" + lang(texts::noReturnWithoutAccount);
    confirmTwice(lang(texts::youWillLeaveThisGame) + warning, [this, which] { startSwitch(which); });
}

void SetAccountView::onAccountTipClick(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(texts::connectToPlayEverywhere)));
}

// Asks with the same text under two titles. The second dialog opens only when the first is
// confirmed, and `action` runs only after the second, so declining either one changes nothing.
void SetAccountView::confirmTwice(const std::string& text, std::function<void()> action) {
    // The callback keeps this view alive while the dialog is open.
    auto ask = [this, text](const char* titleId, std::function<void()> then) {
        YesNoDialog::showWithTitle(lang(titleId), text, Callback::create([then](Object*) { then(); }, this), lang(texts::ok), true);
    };
    // Captures `ask` and `action` by value, because this method has long returned when the player
    // answers.
    ask(texts::askToConfirm, [ask, action] { ask(texts::lastChance, action); });
}

// Must run before the call to the platform, so that the page is blocked and the flag is raised
// before a result can arrive.
void SetAccountView::awaitPlatform() {
    wait();
    data()->isInOuterActivity = true;
}

void SetAccountView::startSocial(int action, const char* channel) {
    awaitPlatform();
    BindManager::getInstance()->callJniForSDK(action, channel);
}

void SetAccountView::startSwitch(int kind) {
    awaitPlatform();
    BindManager::getInstance()->callSdkForChangeAccount(kind);
}

// Showing the results of account actions

void SetAccountView::bindingBack(Object* code) { bindingEnded(code, channels::facebook); }

void SetAccountView::gameCenterBindingBack(Object* code) { bindingEnded(code, channels::googlePlay); }

void SetAccountView::bindingEnded(Object* code, const char* channel) {
    // The result is kept in members, because the scheduled method receives nothing but the elapsed
    // time.
    m_isGranted = isGranted(code);
    m_channel = channel;
    scheduleOnce(&SetAccountView::showBinding, pauseBeforeResult);
}

void SetAccountView::showBinding(float) {
    // The wait ends only after the pause, so the player cannot start another action before the
    // result is shown.
    endWait();
    if (m_isGranted) {
        CCCommonUtils::flyHint("", lang(texts::continueWithAccount), lang(texts::gameIsConnected));
        return;
    }
    // Copies the channel, so that a later result cannot change the network that is tried again.
    auto again = [this, channel = m_channel](Object*) { startSocial(BindManager::Bind, channel); };
    YesNoDialog::showWithTitle(lang(texts::notConnected), lang(texts::accountAlreadyHasGame), Callback::create(again, this),
                               lang(texts::tryAgain), true);
}

void SetAccountView::unbindingBack(Object* code) {
    // Reports at once, without the pause that follows a log-in to connect or to change the
    // account.
    endWait();
    flyHintById(isGranted(code) ? texts::accountIsDisconnected : "client.notSent");
}

void SetAccountView::switchBack(Object* code) {
    m_isGranted = isGranted(code);
    scheduleOnce(&SetAccountView::offerSwitch, pauseBeforeResult);
}

void SetAccountView::offerSwitch(float) {
    endWait();
    // Nothing is switched in this case: the dialog has no callback, and the player stays in the
    // present game.
    if (!m_isGranted) {
        YesNoDialog::showWithTitle(lang(texts::accounts), lang(texts::noGameForAccount), nullptr, lang(texts::ok));
        return;
    }
    // An empty name selects a text without name and level. If only the level is missing, it is
    // shown as 1.
    const std::string name = defaults()->getStringForKey(chosenGame::lordName),
                      level = defaults()->getStringForKey(chosenGame::lordLevel, "1");
    YesNoDialog::showWithTitle(lang(texts::accounts),
                               name.empty() ? lang("client.playItsGame") : lang(texts::accountsSavedGame, name, level),
                               Callback::create(this, &SetAccountView::switchGame), lang(texts::ok), true);
}

void SetAccountView::switchGame() {
    // Even after a granted log-in there may be no game to take, and then the player is told so and
    // stays in the present one.
    if (BindManager::getInstance()->takeChosenGame())
        leaveGame();
    else
        YesNoDialog::showWithTitle(lang(texts::accounts), lang(texts::noGameForAccount), nullptr, lang(texts::ok));
}

void SetAccountView::newGameBack(Object* code) {
    endWait();
    // The order of the two tests matters: the chosen game is taken only if the result is a
    // success.
    if (isGranted(code) && BindManager::getInstance()->takeChosenGame())
        leaveGame();
    else
        flyHintById("client.notSent");
}

void SetAccountView::leaveGame() {
    // Removing all popups removes this page too, so the reference keeps it alive until the method
    // has ended.
    const Ref<SetAccountView> held = this;
    // Status 0 and sound 0 switch off the device's notifications about jobs, which belong to the
    // game that the player is leaving.
    queues()->ResetNoticeParam(0, 0);
    requestLogOut();
    popups()->removeAllPopupView();
}

// The pause gives `endWait` time to cancel the wait, so the page is not blocked at all if the end
// is reported quickly.
void SetAccountView::waitSoon(Object*) { scheduleOnce(&SetAccountView::wait, pauseBeforeResult); }

void SetAccountView::wait(float) {
    // A wait that is already running is kept, so repeated calls do not stack up. Off the stage
    // none begins, because `onExit` has already ended the wait and would not do so again.
    if (!m_platform && isRunning()) m_platform = Outcome().blocking(m_accountInfo);
}

void SetAccountView::endWait(Object*) {
    // Also cancels a wait that `waitSoon` has planned but that has not begun. Otherwise it would
    // block the page after the result had already been handled.
    unschedule(&SetAccountView::wait);
    m_platform = {};
}

}
