/*
 * Builds the main HUD as a single shared layer and keeps it in step with the game's data. `init`
 * loads the layout, adds the nodes that the layout lacks, adapts everything to the window and
 * fills in the first values. After that, changes arrive in two ways: through notifications, which
 * are observed between `onEnter` and `onExit`, and through two methods that run once a second for
 * values that need polling. The layout's buttons are connected to their handlers by name, and the
 * tutorial finds the nodes it points at by name too.
 */
#include "Classes/view/hud/UIComponent.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/BuildQueueView.h"
#include "Classes/view/hud/CountingGold.h"
#include "Classes/view/hud/UIComponentGold.h"
#include "Classes/view/hud/WindowShapeWatch.h"

namespace game {

namespace {
Ref<UIComponent> s_instance;

/// When amounts of resources change, floating texts show the difference. They appear at least this far from the window's top, in points:
/// below the lord's portrait and the resources.
constexpr float belowPlates = 112;
constexpr int touchPriority = 1;
constexpr Color3 titleColor{250, 224, 183};
/// The quest line is highlighted after more than this many seconds without activity.
constexpr int questPromptSeconds = 6;

}

// Creation of the main HUD

UIComponent* UIComponent::getInstance() {
    if (!s_instance) {
        // Store the instance before calling `init`, since functions that `init` calls may call `getInstance`.
        s_instance = adopt(new UIComponent);
        s_instance->init();
        // Set only after `init` has returned, whereas `exists()` is already true while `init`
        // runs.
        data()->isMainHudCreated = true;
    }
    return s_instance;
}

bool UIComponent::exists() { return s_instance != nullptr; }

void UIComponent::purgeData() {
    // The next call of `getInstance` builds a new HUD, so pointers to the old one must not be kept
    // beyond this point.
    s_instance = nullptr;
    data()->isMainHudCreated = false;
}

UIComponent::UIComponent() = default;
UIComponent::~UIComponent() = default;

bool UIComponent::init() {
    if (!Layer::init()) return false;
    // Binds the members of `HudNodes`. Everything below uses them, so the layout has to be loaded
    // first.
    CCBLoadFile("gameUI", this, this, true);
    setTexts();
    addOwnNodes();
    listTouchAreas();
    stretchToWindow();
    // These nodes start hidden. This has to come before the updates below, or it would hide again
    // what they show.
    for (Node* node : std::initializer_list<Node*>{m_questRecSpr, m_faveNode, m_queueNode, m_googlePlayNode, m_expansionNode, m_homeBack,
                                                   m_homeBackBtnTitle, m_fireNode, m_watchNode, m_wrireMailBtn, m_activityEntryNode})
        node->setVisible(false);

    onResBarShow();
    updateOldResource();
    updateResStatus();
    setUserData();
    updateQuestState();
    updateMailCnt();
    updateHelpData();
    onUpdateStamine();
    showActivityEntry();
    // Scheduled once here and not in `onEnter`, unlike `onEnterFrame`. The direct call afterwards
    // saves waiting a second for the first values.
    schedule(&UIComponent::updateTime, 1);
    updateTime(0);
    news()->addObserver(this, &UIComponent::refreshInit, "InitFinish");
    WorldController::sendClientPushRequest(PushIncomingMarches);
    return true;
}

void UIComponent::setTexts() {
    const std::pair<CCLabelZD*, const char*> captions[] = {{m_homeText, texts::kingdomButton},
                                                           {m_worldMapBtnLabel, texts::worldMap},
                                                           {m_worldColectBtnLabel, texts::favourites},
                                                           {m_storeBtnLabel, texts::bag},
                                                           {m_allianceBtnTitle, texts::allianceButton},
                                                           {m_activityText, texts::events},
                                                           {m_mailBtnTitle, texts::mail},
                                                           {m_questName, texts::quests},
                                                           {m_homeBackBtnTitle, texts::cityButton},
                                                           {m_worldBtnTitle, texts::worldMap},
                                                           {m_MenuMoreName, texts::showMoreButtons}};
    for (const auto& [label, id] : captions) label->setString(lang(id));
    // Placeholder for the chat line; `onEnter` calls `updateChatInfo` for the player's channel
    // later.
    m_messageText->setString(lang(texts::noNewsSayHello));
    m_xCoordLabel->setString("X:");
    m_yCoordLabel->setString("Y:");
    m_zCoordLabel->setString("K:");
    m_power->setFntFile("Arial_Bold_Border.fnt");
    m_vipText->setFntFile("Font/viplevel.fnt");
    fitButtonTitle(m_closeNodeBtn, lang(texts::cancel));
    CCCommonUtils::setButtonTitleColor(m_closeNodeBtn, titleColor);
    m_popupReturnBtn->setClickSound("ui_page");
}

void UIComponent::addOwnNodes() {
    // Gold is shown in two places, each with its own counter: this one beside the resources, and
    // `m_titleGold` in the title bar of full-screen views. Both start from the present amount, so
    // nothing is animated at first.
    m_goldCounter = UIComponentGold::create(data()->playerInfo.gold);
    m_nodeGoldIcon->addChild(m_goldCounter);
    m_flyingTexts = Node::create();
    // Measured from the window's top: in a window 852 points high, the texts start at 740.
    m_flyingTexts->setPosition(0, windowSize().height - belowPlates);
    addChild(m_flyingTexts);
    m_clickEffects = Node::create();
    addChild(m_clickEffects);
    // The hand is created hidden and gets no parent here. With its anchor in the lower left
    // corner, its position is that of this corner.
    m_hand = CCLoadSprite::createSprite("UI_hand.png");
    m_hand->setAnchorPoint(0, 0);
    m_hand->setVisible(false);
    m_titleGold = CountingGold::create(m_goldIconSprite, m_gold, data()->playerInfo.gold);
    // The counter draws nothing itself, but as a node it must be in the running scene for its
    // schedule to advance.
    addChild(m_titleGold);
    addStaminePro();
    addChild(WindowShapeWatch::create());
    ParticleController::initParticle();
    for (const char* name : {"free_button_1", "free_button_2"}) m_giftNode2->addChild(ParticleController::createParticle(name));
    if (ParticleSystem* way = ParticleController::createParticle("Pointer_fx_1", Point(40, 0))) {
        way->setRotation(90);
        m_directionNode->addChild(way);
    }
}

void UIComponent::stretchToWindow() {
    // The amount by which the window is higher than the layout was designed for; negative for a
    // lower window. If it is 100, the bottom node moves down by 100 and the side bars grow by 100.
    // Both changes are relative to the present values, so a second call would add them again.
    float extra = windowSize().height - layoutHeight;
    m_bottomNode->setPositionY(m_bottomNode->getPositionY() - extra);
    m_bottomY = m_bottomNode->getPositionY();
    for (NineSlice* bar : std::initializer_list<NineSlice*>{m_leftBar9Spr, m_rightBar9Spr, m_blackSide})
        bar->setPreferredSize(bar->getPreferredSize() + Size(0, extra));
    // Remembers where these three parts rest, so it must follow any change of their position that
    // is meant to last.
    m_home = {m_upNode->getPosition(), m_mainControlNode->getPosition(), m_UIQuestNode->getPosition()};
}

// Registration for notifications and touches

void UIComponent::onEnter() {
    // What is registered or scheduled from here on is undone in `onExit`, so the HUD can leave the
    // scene and return without receiving notifications twice.
    Layer::onEnter();
    for (const Observer& observer : observers()) news()->addObserver(this, observer.method, observer.name);
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);

    // Members of an alliance see its chat, other players that of their country.
    const bool allied = data()->playerInfo.isInAlliance();
    const int channel = allied ? AllianceChat : CountryChat;
    updateChatInfo(channel);
    // Request the messages from before the log-in, because few servers send them by themselves.
    chat()->catchUp(channel);
    // Restarts the wait for the next periodic request, as the alliance's state is requested right
    // here.
    m_sinceAllianceNews = 0;
    if (allied) request::allianceState();
    showPicture(data()->playerInfo.getRoundPic());
    showFrameEff();
    schedule(&UIComponent::onEnterFrame, 1);
    refreshVIPStatus(nullptr);
    onFlygoldShow();
    resetRepayActivity();
    resetKingLastWishesBox();
}

void UIComponent::onExit() {
    hideFrameEff();
    // Removes the observers regardless of their names, so a new row in the table of `observers()`
    // needs no counterpart here.
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    unschedule(&UIComponent::onEnterFrame);
    // `onEnter` does not schedule this method itself, but it must not go on running while the HUD
    // is off the scene.
    unschedule(&UIComponent::refreshVIPTime);
    Layer::onExit();
}

const std::vector<UIComponent::Observer>& UIComponent::observers() {
    // Built at the first call and shared afterwards. Several names may lead to the same method:
    // for example, adding and removing a queue both call `onAddQueue`.
    static const std::vector<Observer> table = {
        {"city_resources_update", &UIComponent::updateCityResourece},
        {"scene_changed", &UIComponent::doSceneChanged},
        {"msg_queue_add", &UIComponent::onAddQueue},
        {"msg_queue_remove", &UIComponent::onAddQueue},
        {"msg_currentStamine", &UIComponent::onUpdateStamine},
        {"questNumChange", &UIComponent::updateQuestState},
        {"questStateUpdate", &UIComponent::updateQuestState},
        {"mailListChange", &UIComponent::updateMailCnt},
        {"mailsaveListChange", &UIComponent::updateMailCnt},
        {"mailListDelete", &UIComponent::updateMailCnt},
        {"mailContentRead", &UIComponent::updateMailCnt},
        {"msg_show_city_fire", &UIComponent::onCityFireBtnShow},
        {"enemy_info_change", &UIComponent::showFrameEff},
        {"msg_alliance_help_num_change", &UIComponent::updateHelpData},
        {"msg_change_alliance_military_num", &UIComponent::followWars},
        {"msg_change_player_pic", &UIComponent::onChangePic},
        {"msg_collect_soldier_add_power", &UIComponent::playAddPowerAni},
        {"vip.refresh", &UIComponent::refreshVIPStatus},
        {"GoldExchange.Change", &UIComponent::resetKingLastWishesBox},
        {"repay.info.init", &UIComponent::resetRepayActivity},
        {"msg_move_build", &UIComponent::onShowMoveBuild},
        {"MFBFeedDialogResult", &UIComponent::pushFeedSuccess},
        {"msg.show.exp.particle", &UIComponent::onPlayExpParticle},
        {"msg.show.power.particle", &UIComponent::onPlayPowerParticle},
        {"msg_change_pop_layer_open_ori", &UIComponent::ReturnPopCallBack},
        {"recharge_open_mail", &UIComponent::openRechargeSuccessCallBack},
        {"msg_open_activity_last_wishes", &UIComponent::resetKingLastWishesBox},
        {"msg_activity_lastwishes_get_reward", &UIComponent::resetKingLastWishesBox},
        {"msg_activity_lastwishes_update", &UIComponent::resetKingLastWishesBox},
        {"GoldExchangeView_refresh", &UIComponent::resetKingLastWishesBox},
        {"alliance_get_notify_count", &UIComponent::refreshAliNotify},
    };
    return table;
}

// Updates from the model

void UIComponent::refreshInit(Object*) {
    // Repeats most of the updates from `init`, now that the data may have been replaced as a
    // whole, and adds the VIP status, the picture and the list of marches.
    onResBarShow();
    updateResStatus();
    setUserData();
    updateQuestState();
    updateMailCnt();
    updateHelpData();
    refreshVIPStatus(nullptr);
    showPicture(data()->playerInfo.getRoundPic());
    openShowBuildQueue2();
}

void UIComponent::refreshUIComponent() {
    // While the chat covers the game, neither the display is refreshed nor older messages
    // requested.
    if (ChatServiceLumo::coversGame()) return;
    refreshInit();
    chat()->catchUp(m_chatChannel);
}

void UIComponent::updateTime(float) {
    checkCityFire();
    checkWatchInfo();
    resetKingsGiftNodePos();
    followEffects();
    // Some changes of the power post no notification. A running animation ends with the latest power.
    if (!m_powerCount.isRunning) showLord();
}

// Despite its name, this runs once a second, as scheduled in `onEnter`.
void UIComponent::onEnterFrame(float seconds) {
    showActivityEntry();
    // The counter is raised before the comparison, so the prompt comes at the seventh call after a
    // reset. It then starts again from 0 and repeats as long as nothing else resets it.
    if (++m_questPrompt > questPromptSeconds) {
        m_questPrompt = 0;
        playQuestRect();
        post("msg.talk.open");
    }
    updateAliCountTime(seconds);
    showStaminaRing();
}

void UIComponent::updateAliCountTime(float seconds) {
    constexpr float longest = 10000;
    // Outside an alliance the time does not advance at all.
    if (!data()->playerInfo.isInAlliance()) return;
    m_sinceAllianceNews += seconds;
    // Requests wait until no page is open. With an interval of 300, a page that is open at 301
    // delays the request to the first call after it has closed, since the time keeps growing
    // meanwhile. If the page stays open beyond 10000, the time starts again from 0 without a
    // request.
    const bool due = m_sinceAllianceNews > static_cast<float>(alliances()->getAllianceRefresh());
    if (due && popups()->getCurrViewCount() == 0) {
        m_sinceAllianceNews = 0;
        request::allianceState();
    } else if (m_sinceAllianceNews > longest) {
        m_sinceAllianceNews = 0;
    }
}

void UIComponent::upLoadRoleInfo() {
    static bool told = false;
    // Lets only the first call in a run of the program through. The flag is static, so it also
    // holds for a HUD that is created anew after `purgeData`.
    if (std::exchange(told, true)) return;
    // The creation of a player is reported only if the guide id is empty, and before the role's
    // data are uploaded.
    if (guide()->getSerVerGuideId().empty()) FBUtilies::creatPlayer();
    FBUtilies::upLoadPlayerRoleInfo();
}

// Nodes of the layout

void UIComponent::bindLayout(LayoutBinder& layout) {
    bindNodes(layout);
    // The strings are the names that the layout uses for its buttons, so they must stay as they
    // are even if a method is renamed. Two of them, for the gold button, share
    // `onGoldBuyBtnClick`.
    layout.selector("onAchievementClick", this, &UIComponent::onAchievementClick)
        .selector("onLoginRewardBtnClick", this, &UIComponent::onLoginRewardBtnClick)
        .selector("onShowCountryView", this, &UIComponent::onShowCountryView)
        .selector("onGeneralGambleClick", this, &UIComponent::onGeneralGambleClick)
        .selector("onGCMRewardClick", this, &UIComponent::onGCMRewardClick)
        .selector("onGoldBuyBtnClick", this, &UIComponent::onGoldBuyBtnClick)
        .selector("onGoldBtnClick", this, &UIComponent::onGoldBuyBtnClick)
        .selector("onWorldFindClick", this, &UIComponent::onWorldFindClick)
        .selector("onPopupReturnClick", this, &UIComponent::onPopupReturnClick)
        .selector("onCloseBtnClick", this, &UIComponent::onCloseBtnClick)
        .selector("onCDExpansion", this, &UIComponent::onCDExpansion)
        .selector("onMailClick", this, &UIComponent::onMailClick)
        .selector("onActivityClick", this, &UIComponent::onActivityClick)
        .selector("onVipBtnClick", this, &UIComponent::onVipBtnClick)
        .selector("onFaceClick", this, &UIComponent::onFaceClick)
        .selector("onStatusClick", this, &UIComponent::onStatusClick)
        .selector("onWriteMailBtnClick", this, &UIComponent::onWriteMailBtnClick)
        .selector("onCancelDelMailClick", this, &UIComponent::onCancelDelMailClick)
        .selector("onDelAllMailClick", this, &UIComponent::onDelAllMailClick)
        .selector("onDelMailOPClick", this, &UIComponent::onDelMailOPClick)
        .selector("onCloseNodeClick", this, &UIComponent::onCloseNodeClick);
}

Node* UIComponent::getNodeByIndex(const std::string& name) const {
    // Maps the tutorial's names to nodes. Different names may share a node, such as the two for
    // the button between city and world.
    const std::pair<const char*, Node*> places[] = {{"UI_world_go", m_homeBG},  {"UI_world_back", m_homeBG}, {"UI_achievement", m_questBG2},
                                                    {"UI_goods", m_store},      {"UI_mail", m_mailBG},       {"UI_target", m_questBG},
                                                    {"UI_target2", m_questBG2}, {"SC2_out", m_closeBtn},     {"UI_leader", m_playerBG}};
    for (const auto& [place, node] : places)
        if (name == place) return node;
    // The speed-up button belongs to a row of the march list, so the first row is asked for it.
    // Without rows, the search ends with null.
    if (name == "WB_speedup" && !m_queueCell->getChildren().empty()) {
        auto* march = dynamic_cast<BuildQueueView*>(m_queueCell->getChildren().front());
        return march ? march->getGuideNode(name) : nullptr;
    }
    // The box can be in either of two places. The one that holds a child with this tag is
    // returned, and null if neither does.
    if (name == "UI_3day")
        for (Node* box : std::initializer_list<Node*>{m_rechargeNode, m_lastWishesNode})
            if (box->getChildByTag(lastWishesTag)) return box;
    return nullptr;
}

void UIComponent::loadBattleReportResource() { holdSheets(this, {6}); }

}
