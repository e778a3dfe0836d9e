/*
 * Finds which HUD element a touch belongs to and runs what a tap on it does; handlers for buttons,
 * notifications and dialogs follow. `listTouchAreas` fills the table `m_areas`, `ccTouchBegan`
 * stores the matching entry in `m_touched`, and `ccTouchEnded` runs that entry's function if the
 * finger has hardly moved. The chat line goes to `swipeChat` instead, which tells taps from
 * swipes. `m_touched` points into `m_areas`, so the table must not be rebuilt or resized while a
 * touch is in progress.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/DataRecordCommand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/CrossServiceActivity/CrossServiceTargetView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/SettingPopUpView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/Joinalliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceHelpView.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "Classes/view/popup/chat/SuggestionView.h"
#include "Classes/view/popup/events/repay/RepayView.h"
#include "Classes/view/popup/events/threeDays/ActivityLastWishes.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "Classes/view/popup/mail/MailPopUpView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "Classes/view/popup/quests/GCMRewardView.h"
#include "Classes/view/popup/store/StoreView.h"
#include "Classes/view/popup/store/effects/ItemStatusView.h"
#include "Classes/view/popup/store/gold/GoldExchangeView.h"
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"
#include "Classes/view/popup/store/use/UseResToolView.h"
#include "Classes/view/popup/store/vip/VipDetailView.h"
#include "Classes/view/popup/troops/CityDefenseView.h"
#include "Classes/view/popup/world/favorites/MoveToView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "Classes/view/transition/SceneTransition.h"

// Touches on the main HUD. Most of its elements are plain images, not buttons, so the HUD itself receives their touches.

namespace game {

namespace {
constexpr int lightTag = 99995;
/// The largest horizontal and vertical distance of a tap, in points, except on the chat line.
constexpr float tapWay = 30;

// On the channel "common", `onGoldBuyBtnClick` stops at this check, so the gold button does
// nothing there, whatever its current use.
bool isStore() { return data()->publishChannel != "common"; }
// Condition of areas that must not react while a view is open. Such an area is then skipped, and
// the touch can still reach a later area in the list.
bool isNothingOpen() { return popups()->getCurrViewCount() == 0; }
}

// Areas that react to touches

void UIComponent::listTouchAreas() {
    // Adapts a button handler to the table, whose functions have no parameters. The handler gets a
    // null sender, so it must not read it. The table copies the node pointers now, including those
    // of the captions, so the layout must be loaded before this method runs.
    const auto button = [this](ButtonMethod method) { return [this, method] { (this->*method)(nullptr, ControlEventTouchUpInside); }; };
    // The first area in this list that contains a touch receives it.
    m_areas = {
        {m_goldBuyBtn, m_goldNode, button(&UIComponent::onGoldBuyBtnClick)},
        {m_mailBG, m_mainControlNode, button(&UIComponent::onMailClick), nullptr, m_mailBtnTitle->getFontControl()},
        {m_vipNode, m_UserNode, button(&UIComponent::onVipBtnClick)},
        {m_generalGambleBtnHint, m_mainControlNode, button(&UIComponent::onGeneralGambleClick)},
        {m_playerBG, m_otherPartNode, button(&UIComponent::onFaceClick)},
        {m_homeBG, m_mainControlNode, [this] { m_homeBack->isVisible() ? OnHomeBackBtnClick() : onWorldBtnClick(); }},
        {m_chatBG, m_mainControlNode, nullptr},  // `swipeChat` handles taps and swipes on the chat line
        {m_questBG2, m_mainControlNode, [this] { showQuest(); }},
        {m_woodBarNode, m_UserNode, [] { openResource(ResourceType::Wood); }},
        {m_stoneBarNode, m_UserNode, [] { openResource(ResourceType::Stone); }},
        {m_foodBarNode, m_UserNode, [] { openResource(ResourceType::Food); }},
        {m_ironBarNode, m_UserNode, [] { openResource(ResourceType::Iron); }},
        {m_store, m_mainControlNode, [this] { onStoreBtnClick(); }, nullptr, m_storeBtnLabel->getFontControl()},
        {m_alliance, m_mainControlNode, [this] { onAllianceBtnClick(); }, nullptr, m_allianceBtnTitle->getFontControl()},
        {m_configSet, m_mainControlNode, [this] { onConfigSetBtnClick(); }},
        {m_questBG, m_UIQuestNode, [this] { onClickTarget(); }},
        {m_rechargeNode, m_otherPartNode,
         [this] { m_rechargeNode->getChildByTag(lastWishesTag) ? openLastWishes() : onRechargeBtnClick(); }, isNothingOpen},
        {m_fireNode, m_mainControlNode, [] { popups()->openPage(CityDefenseView::create(FUN_BUILD_WALL_ID)); }},
        {m_newuserHelpBG, m_newuserHelpNode, [this] { scheduleOnce(&UIComponent::showHideNewUserHelpDialog, 0.5f); }},
        {m_watchNode, m_mainControlNode, [this] { openWatchtower(); }},
        {m_kingsGiftNode, m_mainControlNode, [] { popups()->openPage(ManagerKingdomView::create()); }},
        {m_googlePlayNode, m_googlePlayNode, [] { AchievementController::getInstance()->doOpenGooglePlayAchievement(); }},
        {m_repayNode, m_otherPartNode, [] { popups()->openPage(RepayView::create()); }, isNothingOpen},
        {m_csNode, m_csNode, [] { popups()->openPage(CrossServiceTargetView::create()); }},
        {m_MenuMore, m_mainControlNode, [this] { openSettings("ui_open"); }, nullptr, m_MenuMoreName->getFontControl()},
        {m_activityEntryNode, m_activityEntryNode, [] { events()->openActivityView(); }, [] { return !popups()->hasFullScreenView(); }},
        {m_nodeGoldIcon, m_goldNewNode, button(&UIComponent::onGoldBuyBtnClick)},
        {m_lastWishesNode, m_otherPartNode, [this] { openLastWishes(); }, isNothingOpen},
    };
}

// An area gets the touch if its part of the HUD and its node are shown, the touch is inside the
// node or its caption, and its condition holds. Returning false leaves the touch to other
// handlers.
bool UIComponent::ccTouchBegan(Touch* touch) {
    m_touched = nullptr;
    if (!isVisible()) return false;
    for (const TouchArea& area : m_areas) {
        if (!area.part->isShown() || !area.node->isShown()) continue;
        if (!isTouchInside(area.node, touch) && !isTouchInside(area.caption, touch)) continue;
        // Checked after the position, so conditions run only for areas that were hit. A failed
        // condition does not end the search: with a view open, a touch on `m_repayNode` moves on
        // to the later entries, and is not claimed if none of them fits.
        if (area.isOpen && !area.isOpen()) continue;
        m_touched = &area;
        lightStore(area.node);
        return true;
    }
    return false;
}

// A move by (25, -28) still counts as a tap, though its length is about 37.5, because each
// direction is compared with the limit of 30 on its own; (31, 0) opens nothing. The end point need
// not be inside the area, except on the chat line, which in turn has no limit on the distance.
void UIComponent::ccTouchEnded(Touch* touch) {
    cancelMoveBuild();
    // Cleared before the area's function runs, because that function may open views or change the
    // scene, and no finished touch should stay stored.
    const TouchArea* area = std::exchange(m_touched, nullptr);
    if (!area) return;
    area->node->removeChildByTag(lightTag);
    const Point way = touch->getLocation() - touch->getStartLocation();
    if (area->node == m_chatBG) {
        if (isTouchInside(m_chatBG, touch)) swipeChat(way.x);
    } else if (std::abs(way.x) <= tapWay && std::abs(way.y) <= tapWay && area->open) {
        area->open();
    }
}

void UIComponent::ccTouchCancelled(Touch*) {
    if (const TouchArea* area = std::exchange(m_touched, nullptr)) area->node->removeChildByTag(lightTag);
}

// `ccTouchBegan` calls this for the node of each area it picks, but only the four resource bars
// light up. The old light is removed first, so a bar has at most one.
void UIComponent::lightStore(Node* node) {
    const Node* stores[] = {m_woodBarNode, m_stoneBarNode, m_foodBarNode, m_ironBarNode};
    if (std::find(std::begin(stores), std::end(stores), node) == std::end(stores)) return;
    node->removeChildByTag(lightTag);
    if (ParticleSystem* light = ParticleController::createParticle("click", Point(22, 22))) node->addChild(light, 0, lightTag);
}

void UIComponent::openResource(ResourceType type) {
    playTapSound();
    popups()->visit(UseResToolView::create(static_cast<int>(type)));
}

// Touches on the chat line

void UIComponent::swipeChat(float way) {
    // A negative way is a swipe to the left. With this limit, -12 is a tap and opens the chat, 35
    // selects the country channel, and -35 the alliance channel. Vertical movement does not count.
    constexpr float swipeWay = 20;
    if (std::abs(way) <= swipeWay) return onChatBtnClick();
    ChatServiceLumo::m_channelType = way > 0 ? ChatServiceLumo::CountryChannel : ChatServiceLumo::AllianceChannel;
    // A player without an alliance gets the alliance page of the chat view, and the line on the
    // HUD stays as it is. `m_channelType` has already been set to the alliance by then.
    if (way < 0 && !data()->playerInfo.isInAlliance()) return ChatView::openChannel(AllianceChat);
    const int channel = way > 0 ? CountryChat : AllianceChat;
    updateChatInfo(channel);
    chat()->catchUp(channel);
}

void UIComponent::onChatBtnClick() {
    playTapSound();
    ChatView::openChannel(m_chatChannel == AllianceChat ? AllianceChat : CountryChat);
}

// Buttons at the bottom

void UIComponent::onWorldBtnClick() {
    popups()->removeAllPopupView();
    scenes()->gotoSceneById(SCENE_ID_WORLD, false, true, -1);
    notifyTutorial("UI_world_go");
}

void UIComponent::OnHomeBackBtnClick() {
    popups()->removeAllPopupView();
    if (WorldMapView* world = WorldMapView::instance()) world->onWorldLeave();
    notifyTutorial("UI_world_back");
}

void UIComponent::onStoreBtnClick() {
    playSound("ui_open");
    popups()->removeAllPopupView();
    popups()->openPage(StoreView::create());
    notifyTutorial("UI_goods");
}

void UIComponent::onAllianceBtnClick() {
    playSound("ui_open");
    popups()->removeAllPopupView();
    if (data()->playerInfo.isInAlliance()) return allianceScreens::openHome();
    popups()->openPage(JoinAllianceView::create(11));
    if (data()->playerInfo.isFirstJoin == 0) popups()->addPopupView(Joinalliance::create());
}

// Opens `SuggestionView`, not the settings; those open from `m_MenuMore` and `onActivityClick`
// through `openSettings`.
void UIComponent::onConfigSetBtnClick() {
    playTapSound();
    popups()->removeAllPopupView();
    popups()->openPage(SuggestionView::create());
}

void UIComponent::onMailClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playSound("ui_open");
    popups()->openPage(MailPopUpView::create(0));
    notifyTutorial("UI_mail");
}

void UIComponent::openSettings(const char* sound) {
    cancelMoveBuild();
    playSound(sound);
    popups()->openPage(SettingPopUpView::create());
}

void UIComponent::onActivityClick(Object*, ControlEvent) { openSettings(""); }

// Buttons for the lord, gold and warnings

void UIComponent::onVipBtnClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playTapSound();
    popups()->openPage(VipDetailView::create());
}

void UIComponent::onFaceClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playSound("ui_open");
    popups()->openPage(GeneralsPopupView::create());
}

void UIComponent::onStatusClick(Object*, ControlEvent) {
    cancelMoveBuild();
    popups()->openPage(ItemStatusView::create());
}

// The same button serves several purposes, and `m_goldButtonUse` holds the current one. Only
// buying gold is handled here; the other uses post a notification for an observer to act on. The
// touch area `m_nodeGoldIcon` calls this too, so it follows the current use as well.
void UIComponent::onGoldBuyBtnClick(Object*, ControlEvent) {
    cancelMoveBuild();
    if (!isStore()) return;
    playTapSound();
    switch (m_goldButtonUse) {
        case BuysGold: showGoldBuyPanel(); break;
        case OpensWarRecord: post("alliance_open_war_record"); break;
        case InvitesToAlliance: post("alliance_click_invite_top_button"); break;
        case ResetsSkills:
            // A tap can come through the touch table, which does not look at a button's enabled
            // state, so that state has to be checked here.
            if (m_goldBuyBtn->isEnabled()) post("generalskillreset");
            break;
    }
}

void UIComponent::showGoldBuyPanel() {
    // Prevents a second copy after repeated taps. Only the current view is compared, so a
    // `GoldExchangeView` below another view does not count.
    if (!ViewTable::isA(popups()->getCurrentPopupView(), "GoldExchangeView")) popups()->visit(GoldExchangeView::create());
}

void UIComponent::onRechargeBtnClick() {
    playTapSound();
    popups()->addPopupView(RechargeACTVCell::create(RechargeACTVCell::OfferBox));
}

// Reached from `m_lastWishesNode`, and from `m_rechargeNode` while it has a child with
// `lastWishesTag`; without that child, the same node opens the offer box.
void UIComponent::openLastWishes() {
    notifyTutorial("UI_3day");
    popups()->openPage(ActivityLastWishes::create());
}

void UIComponent::openWatchtower() {
    const int watchtower = buildings()->getMaxLvBuildByType(FUN_BUILD_WATCHTOWER);
    if (watchtower >= 1) popups()->openPage(WatchtowerView::create(watchtower));
}

void UIComponent::showAllianceHelp() { allianceScreens::open(AllianceHelpView::create(true)); }

// Buttons of the title bar

void UIComponent::onPopupReturnClick(Object*, ControlEvent) {
    m_faveBG->setVisible(true);
    m_worldColectBtnLabel->setVisible(true);
    // Going back can release the view, but its name is asked once more afterwards for `TA_back`.
    // The `Ref` keeps it alive until the end of this method.
    Ref<PopupBaseView> view = popups()->getCurrentPopupView();
    const auto is = [&view](const char* name) { return ViewTable::isA(view, name); };
    // Views that need their own way of closing are tested first; the others use `goBackPopupView`.
    // `AC_back` is reported before that call and `TA_back` after it.
    if (auto* profile = dynamic_cast<GeneralsPopupView*>(view.get())) {
        profile->fadeOut();
    } else if (auto* academy = dynamic_cast<ScienceListView*>(view.get())) {
        academy->playClose(0, true);
    } else if (is("MailPopUpView")) {
        popups()->endPurchase();
    } else if (is("MakingSoldierView")) {
        notifyTutorial("SO_back");
        popups()->removeAllPopupView();
    } else {
        if (is("AchievementNewPopUpView")) notifyTutorial("AC_back");
        popups()->goBackPopupView();
        if (is("GeneralSkillListPopUpView")) notifyTutorial("TA_back");
    }
}

void UIComponent::onCloseBtnClick(Object*, ControlEvent) {
    notifyTutorial("SC2_out");
    playTapSound();
    popups()->removeAllPopupView();
}

void UIComponent::onWriteMailBtnClick(Object*, ControlEvent) {
    constexpr int screenUse = 2, mailScreen = 8, writeButton = 1;
    popups()->openPage(MailWritePopUpView::create());
    (new DataRecordCommand(screenUse, numbersOf(std::vector{mailScreen}), numbersOf(std::vector{writeButton})))->sendAndRelease();
}

// Buttons for rewards, achievements and other features

void UIComponent::onWorldFindClick(Object*, ControlEvent) {
    cancelMoveBuild();
    if (scenes()->getCurrentSceneId() == SCENE_ID_WORLD) popups()->addPopupView(MoveToView::create());
}

void UIComponent::onGCMRewardClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playTapSound();
    popups()->addPopupView(GCMRewardView::create());
}

void UIComponent::onAchievementClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playTapSound();
    BattleManager::shared()->requestBattleInfo(0, 0, 0);
}

void UIComponent::onShowCountryView(Object*, ControlEvent) {
    cancelMoveBuild();
    playTapSound();
}

void UIComponent::onLoginRewardBtnClick(Object*, ControlEvent) {
    cancelMoveBuild();
    playTapSound();
}

void UIComponent::onCloseNodeClick(Object*, ControlEvent) { cancelMoveBuild(); }
void UIComponent::onGeneralGambleClick(Object*, ControlEvent) {}

// Handlers of notifications and dialogs

void UIComponent::openRechargeSuccessCallBack(Object*) {
    // `ledBack` keeps `m_return.enabled` from before the dialog, because the next line turns it
    // off. Closing the dialog restores exactly that state, so a return that was already disabled
    // stays disabled.
    const auto thank = [this] {
        const bool ledBack = m_return.enabled;
        setReturnPopEnable(false);
        YesNoDialog* thanks = YesNoDialog::gotoMailDialog(lang(texts::thankYou), lang(texts::purchaseWaitsInMail), lang(texts::goNow),
                                                          Callback::create(this, &UIComponent::onOpenMailCallBack));
        if (thanks) thanks->setCloseCallback(Callback::create([this, ledBack](Object*) { setReturnPopEnable(ledBack); }, this));
    };
    // The dialog may have to wait for a scene transition, and `thank` holds only a plain `this`.
    // The extra `held` keeps the HUD alive until then, although the body does not use it.
    SceneTransition::showAfterwards([held = Ref<UIComponent>(this), thank] { thank(); });
}

void UIComponent::onOpenMailCallBack() {
    MailPopUpView* inbox = MailPopUpView::create(0);
    if (inbox) inbox->onTabClickByType(NoticePage);
    popups()->visit(inbox);
    setReturnPopEnable(false);
}

void UIComponent::pushFeedSuccess(Object*) { scheduleOnce(&UIComponent::delayShowTip, 0.1f); }
void UIComponent::delayShowTip(float) { flyHintById(texts::friendsWillBeNotified); }

void UIComponent::showHideNewUserHelpDialog(float) {
    YesNoDialog::show(lang(texts::askToHideButton), Callback::create(this, &UIComponent::sureToHideNewUserHelp));
}

void UIComponent::sureToHideNewUserHelp() {
    defaults()->setBoolForKey(helpSetting(), true);
    // Written out at once, so that the choice is not lost if the app ends abruptly. The node is
    // hidden separately, since saving the setting does not change what is on the screen.
    defaults()->flush();
    m_newuserHelpNode->setVisible(false);
}

// The spark at a tap, and the hand that points at a button

void UIComponent::onClickEffShow(Point point) {
    ParticleSystem* spark = ParticleController::createParticle("click", point);
    if (!spark) return;
    m_clickEffects->addChild(spark);
    // The spark removes itself after 0.2 seconds, so nothing has to keep track of it, and fast
    // taps can show several at once.
    spark->runAction(Sequence::create(DelayTime::create(0.2f), RemoveSelf::create()));
}

// Points at the alliance button for 0, the store for 1 and the world for 2; other numbers put the
// hand at the origin of its parent. The buttons' positions are used unchanged, so they must be in
// the same coordinates as the hand's.
void UIComponent::onMoveAndPlay(int button) {
    constexpr int above = 100;
    constexpr float time = 0.3f, shown = 5;
    const Point way(10, 20);
    const Node* const buttons[] = {m_alliance, m_store, m_world};
    if (!m_hand->getParent()) m_mainControlNode->addChild(m_hand, above);
    // A call while the hand is still moving would otherwise add a second endless movement to the
    // first.
    m_hand->stopAllActions();
    m_hand->setPosition(button >= 0 && button < 3 ? buttons[button]->getPosition() : Point());
    m_hand->setVisible(true);
    // Each round moves by (10, 20) and back, so the hand does not drift: from (100, 50) it goes to
    // (110, 70) and returns within 0.6 seconds.
    m_hand->runAction(RepeatForever::create(Sequence::create(MoveBy::create(time, way), MoveBy::create(time, -way))));
    scheduleOnce(&UIComponent::hideFlyArrow, shown);
}

// The hand stays in the node tree, so the next call of `onMoveAndPlay` finds that it has a parent
// and does not add it again.
void UIComponent::hideFlyArrow(float) {
    m_hand->stopAllActions();
    m_hand->setVisible(false);
}

}
