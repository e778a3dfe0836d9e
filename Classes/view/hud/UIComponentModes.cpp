/*
 * Decides which parts of the HUD are visible, where they stand and what the gold button does. A
 * scene change runs through `doSceneChanged`, which lays out the city first and then corrects that
 * for the current scene. A full-screen view asks for a look by number through `showHud`;
 * `showPopupViewByType` then resets the shared nodes and applies the look. The layouts share nodes
 * and list only what differs, so a later call overrules an earlier one and the order of calls
 * matters. `m_goldButtonUse` goes with the look, so it is set after the reset.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/HelpshiftLumo.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/alliance/settings/AllianceCheckView.h"
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"
#include "Classes/view/popup/lord/research/SciencePopupViews.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"

// Visibility of the main HUD's parts, in each scene and around each kind of full-screen view.

namespace game {

namespace {
using Nodes = std::initializer_list<Node*>;

// Neither helper tests for null, so every node in a list must exist by the time it is called.
void show(Nodes nodes) {
    for (Node* node : nodes) node->setVisible(true);
}
void hide(Nodes nodes) {
    for (Node* node : nodes) node->setVisible(false);
}

/// The help for new players is offered up to this level of the castle.
constexpr int helpedLevels = 9;
constexpr float mailButtonsHeight = 62;
// Offsets from the resting places in `m_home`: the upper part waits 200 above its place, the other
// two wait 150 and 220 below theirs.
constexpr Point upAway{0, 200}, controlAway{0, -150}, questAway{0, -220};
constexpr float slideTime = 0.3f;
}

// Visible parts in each scene

void UIComponent::showCityScene() {
    // `m_UIQuestNode` and `m_buildNode` are in neither list, so the caller must settle them:
    // `doSceneChanged` does so with `CheckGuideUIShow`, `HudBuilding` sets both directly.
    show({m_UserNode, m_UserResBg, m_otherPartNode, m_goldNewNode, m_powerAndBgNode, m_world, m_worldBtnTitle, m_goldNode, m_status,
          m_mainControlNode, m_inUiTitle});
    hide({m_uiTitle, m_homeBack, m_homeBackBtnTitle, m_popupReturnBtn, m_popupTitleName, m_popupTitleLevel, m_queueNode, m_worldUINode,
          m_rightNode, m_faveNode, m_miniNode, m_newuserHelpNode});
}

void UIComponent::showWorldScene() {
    // Only the differences from the city are listed here, so `showCityScene` must run first. In
    // the reverse order it would hide the queue, the mini node and the way home again.
    show({m_UserNode, m_goldNewNode, m_queueNode, m_miniNode, m_worldUINode, m_homeBack, m_homeBackBtnTitle});
    hide({m_world, m_worldBtnTitle, m_status, m_UIQuestNode});
    setCrossServiceNodeVisible(true);
    const WorldMapView* world = WorldMapView::instance();
    // Without a map view the icon is hidden, just as it is in the mini map model.
    updateFavoriteIconVisible(world && !world->isMiniMapModel());
}

void UIComponent::doSceneChanged(Object*) {
    const int scene = scenes()->getCurrentSceneId();
    setVisible(true);
    // A tap on the gold next to the resources does the same as the gold button of the title bar. That button may still have another use,
    // such as resetting skills, so let it sell gold again.
    m_goldButtonUse = BuysGold;
    showCityScene();
    // This has to come before the switch: a replay hides both nodes that it may show, and the
    // world hides the quest node.
    CheckGuideUIShow();
    if (scene != SCENE_ID_WORLD) {
        m_queueCell->removeAllChildren();
        m_expansionNode->setVisible(false);
        m_mapButtonsNode->setVisible(true);
    }
    // Hidden for each scene first; `showWorldScene` turns it on again where it applies.
    setCrossServiceNodeVisible(false);
    switch (scene) {
        case SCENE_ID_CITY: offerHelp(); break;
        case SCENE_ID_REPLAY:
            hide({m_UserNode, m_goldNewNode, m_mainControlNode, m_UIQuestNode, m_buildNode});
            m_homeBack->setVisible(true);
            break;
        case SCENE_ID_WORLD:
            showWorldScene();
            playFirstVisitSound();
            break;
        // These scenes keep the city's layout and add only the way back, which `showCityScene` has
        // hidden. An id that is not listed keeps the city's layout as it is.
        case 3:
        case 4:
        case 5:
        case 7:
        case 8:
        case 9:
        case 10: m_homeBack->setVisible(true); break;
        default: break;
    }
    onCityFireBtnShow(nullptr);
}

// The key contains the stored user id, so each account on a device has its own setting.
std::string UIComponent::helpSetting() { return "isNewUserHelpOn_" + defaults()->getStringForKey("game_uid"); }

void UIComponent::offerHelp() {
    if (!HelpshiftLumo::hasPages() || buildings()->getMainCityLv() > helpedLevels) return;
    // A stored true ends the offer. A key that was never written reads as false, so a new account
    // gets the offer.
    if (defaults()->getBoolForKey(helpSetting())) return;
    m_newuserHelpNode->setPositionY(windowSize().height / 2);
    m_newuserHelpNode->setVisible(true);
}

void UIComponent::playFirstVisitSound() {
    // Leaving here keeps `isFirstVisit` untouched, so the first visit still counts after the
    // tutorial.
    if (guide()->isInTutorial()) return;
    UserDefaults* settings = defaults();
    const std::string key = data()->playerInfo.uid + "isFirstPop";
    const bool isFirst = settings->getIntegerForKey(key) == 0;
    // Reads the flag and clears it in one step, so a reset takes effect on one visit only.
    const bool isReset = std::exchange(world()->isFirstVisit, false);
    if (!isFirst && !isReset) return;
    if (isFirst) playTapSound();
    // After a normal first visit 1 is stored and later visits return early. A reset stores 0
    // instead, so the next visit counts as the first: with 1 stored and the flag set, this visit
    // is silent and the next one plays the sound.
    settings->setIntegerForKey(key, isReset ? 0 : 1);
    settings->flush();
}

void UIComponent::CheckGuideUIShow() {
    // Hidden only while the player is at level 1 or 2 and still has this quest. From level 3 on,
    // or once the quest is no longer current, it is shown.
    const bool isOn = data()->playerInfo.level > 2 || !quests()->currentQuests.count("2100101");
    m_buildNode->setVisible(isOn);
    m_UIQuestNode->setVisible(defaults()->getBoolForKey("TASK_TIPS_ON", true));
}

// Nothing remembers what was visible before, so a later scene change or look has to show its parts
// again.
void UIComponent::doUIHide() { hide({m_UserNode, m_goldNewNode, m_mainControlNode, m_uiTitle, m_UIQuestNode, m_queueNode, m_csNode}); }

void UIComponent::showResourceBar(bool visible) {
    for (Node* node : Nodes{m_UserNode, m_goldNewNode}) node->setVisible(visible);
    for (Node* node : Nodes{m_otherPartNode, m_buildNode, m_powerAndBgNode}) node->setVisible(!visible);
    // Must follow the loops: they have just shown `m_buildNode`, which may still have to be hidden
    // from a low-level player.
    if (!visible) CheckGuideUIShow();
}

// Visible parts around full-screen views

void UIComponent::showNormalPopup() {
    showTitleBar();
    // Outside the city the gold node stays as the reset left it, that is hidden. Looks that need
    // it everywhere, such as `HudReport`, show it themselves afterwards.
    if (scenes()->isInCity()) m_goldNode->setVisible(true);
}

void UIComponent::showTitleBar() {
    show({m_uiTitle, m_popupReturnBtn, m_popupTitleName, m_popupTitleLevel, m_powerAndBgNode, m_inUiTitle});
    hide({m_UIQuestNode, m_fireNode, m_mainControlNode, m_worldUINode});
    // In the city there is no way to the world while a title bar is shown. Elsewhere `m_world`
    // appears and takes over from `m_homeBack`.
    m_world->setVisible(!scenes()->isInCity());
    if (!scenes()->isInCity()) m_homeBack->setVisible(false);
}

void UIComponent::resetForPopup() {
    // Undoes whatever an earlier look did to the shared nodes, so that each look can start from
    // the same state. A node that a look hides or changes must be restored here, or the change
    // leaks into the next look.
    show({m_leftBar9Spr, m_rightBar9Spr, m_titleLeftBGSprite, m_titleRightBGSprite, m_powerAndBgNode, m_goldIconSprite, m_gold,
          m_numBG9Spr});
    hide({m_newuserHelpNode, m_csNode,     m_goldNewNode,  m_wrireMailBtn,    m_mailBtnsNode,   m_cancelDelMailBtn,   m_googlePlayNode,
          m_queueNode,       m_UserNode,   m_goldNode,     m_rightNode,       m_buildNode,      m_faveNode,           m_miniNode,
          m_otherPartNode,   m_bottomNode, m_sprWarRecord, m_resetPointLabel, m_goldWhiteLabel, m_talentResetIconNode});
    // Takes back the raise made by `HudMailButtons`.
    m_bottomNode->setPositionY(m_bottomY);
    // `showPriceOnGoldButton` adds an icon on each call; without this the icons would pile up.
    m_talentResetIconNode->removeAllChildren();
    // `showSkillReset` may have disabled the button.
    m_goldBuyBtn->setEnabled(true);
    dressGoldButton("button_gold_01.png");
    m_goldBuyBtn->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("button_gold_03.png"), ControlStateDisabled);
    m_goldButtonUse = BuysGold;
}

void UIComponent::dressGoldButton(const std::string& frameName) {
    // The picture for the disabled state is left out, so code that needs another one sets it
    // separately.
    m_goldBuyBtn->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite(frameName),
                                              ControlStateNormal | ControlStateHighlighted | ControlStateSelected);
}

void showHud(int look) {
    // Views may call this at a time when there is no HUD; the request is then dropped, not kept
    // for later.
    if (UIComponent::exists()) hud()->showPopupViewByType(look);
}

void UIComponent::showPopupViewByType(int mode) {
    // `m_return` is the view that opens again after a visit to the gold store. Without such a visit, forget the view.
    if (!m_return.enabled) m_return = {};
    // Must come before the switch, because the looks state only what differs from this state. An
    // unknown mode ends up with the bare reset.
    resetForPopup();
    switch (mode) {
        case HudTitleBar: showTitleBar(); break;
        case HudBackArrow:
            show({m_popupReturnBtn, m_uiTitle});
            hide({m_popupTitleName, m_popupTitleLevel, m_UIQuestNode, m_inUiTitle, m_mainControlNode});
            break;
        case HudNone:
            hide({m_uiTitle, m_popupReturnBtn, m_popupTitleName, m_popupTitleLevel, m_UIQuestNode, m_inUiTitle, m_mainControlNode,
                  m_homeBack, m_world, m_worldUINode});
            break;
        case HudMailButtons:
            mailbox()->delState = false;
            // Raised from the fixed base and not from the current position, so choosing this look
            // twice does not lift the node twice.
            m_bottomNode->setPositionY(m_bottomY + mailButtonsHeight);
            show({m_bottomNode, m_goldNode});
            hide({m_shopBG_line, m_cancelDelMailBtn, m_delAllMailBtn});
            showTitleBar();
            break;
        case HudWithoutSides:
            hide({m_leftBar9Spr, m_rightBar9Spr});
            m_goldNode->setVisible(true);
            showTitleBar();
            break;
        // Adds the title bar to what the two looks below show; those leave the title parts as they
        // were.
        case HudPage: showTitleBar(); [[fallthrough]];
        case HudPageBelowTitle:
        case HudRanking: show({m_goldNode, m_bottomNode, m_shopBG_line}); break;
        case HudCity: showCityScene(); break;
        case HudFrame: show({m_bottomNode, m_shopBG_line}); break;
        case HudReport:
            showNormalPopup();
            show({m_bottomNode, m_goldNode, m_shopBG_line});
            break;
        case 10:
        case HudPlainPage: show({m_goldNode, m_bottomNode}); break;
        case HudBuilding:
            showCityScene();
            m_UIQuestNode->setVisible(false);
            m_buildNode->setVisible(true);
            break;
        case HudSkillReset: showSkillReset(); break;
        case HudWarRecord:
            showNormalPopup();
            show({m_goldNode, m_bottomNode});
            // The button gets a picture of its own here, so the gold icon, amount and their
            // background must go. `resetForPopup` brings back the first three for the next look.
            hide({m_gold, m_goldIconSprite, m_numBG9Spr, m_sprWarRecord});
            dressGoldButton("icon_jilv.png");
            m_goldButtonUse = OpensWarRecord;
            break;
        case HudInvitation:
            showPriceOnGoldButton(texts::invite, CCLoadSprite::createSprite("icon_gold.png"), data()->inviteCost);
            m_goldButtonUse = InvitesToAlliance;
            break;
        case HudWorld:
            // The world's layout builds on the city's, so keep this order.
            showCityScene();
            showWorldScene();
            break;
        default: break;
    }
    setActivityStatus();
}

void UIComponent::showPriceOnGoldButton(const std::string& captionId, Sprite* icon, int price) {
    constexpr float iconSize = 32, labelDistance = 26, middle = 16, iconShare = 42;
    showTitleBar();
    show({m_goldNode, m_bottomNode, m_shopBG_line, m_resetPointLabel, m_goldWhiteLabel, m_talentResetIconNode});
    hide({m_gold, m_goldIconSprite, m_numBG9Spr});
    // Expects the node to be empty, as `resetForPopup` leaves it.
    m_talentResetIconNode->addChild(CCCommonUtils::setSpriteMaxSize(icon, iconSize, true));
    m_goldWhiteLabel->setString(CC_CMDITOA(price));
    // The width is measured after the text is set, and scaled because the label is drawn at its
    // own scale.
    const float width = m_goldWhiteLabel->getContentSize().width * m_goldWhiteLabel->getOriginScaleX();
    // Centres icon and number together around `middle`. For a number 60 wide the icon goes to 16 -
    // (42 + 60) / 2 = -35 and the label to -35 + 26 = -9.
    m_talentResetIconNode->setPositionX(middle - (iconShare + width) / 2);
    m_goldWhiteLabel->setPositionX(m_talentResetIconNode->getPositionX() + labelDistance);
    m_resetPointLabel->setString(lang(captionId));
}

void UIComponent::showSkillReset() {
    const ToolInfo& item = items()->getToolInfoById(itemIds::skillReset);
    // A player who owns the item sees its picture and the number 1. Otherwise the gold price of
    // the first shop offer is shown, or 0 if the shop has none.
    if (item.getCNT() > 0) {
        showPriceOnGoldButton(texts::resetSkills, CCLoadSprite::createSprite(item.picture(), true, CCLoadSpriteType_GOODS), 1);
    } else {
        std::vector<int> offers;
        ShopItemController* shop = ShopItemController::getInstance();
        shop->getShopItemListByItemId(itemIds::skillReset, offers);
        showPriceOnGoldButton(texts::resetSkills, CCLoadSprite::createSprite("icon_gold.png"),
                              offers.empty() ? 0 : shop->getShopItemLiteInfoById(offers[0]).price);
    }
    m_goldButtonUse = ResetsSkills;

    const auto& generals = data()->generals;
    // Only the first general counts. The test for an empty map comes first because `begin()` must
    // not be read then. With no points spent in either group there is nothing to reset, and the
    // button is disabled.
    const bool canReset =
        !generals.empty() && generals.begin()->second->getUsePoint("50000") + generals.begin()->second->getUsePoint("50001") > 0;
    dressGoldButton("lingzhu_icn_02.png");
    m_goldBuyBtn->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("lingzhu_icn_02_nul.png"), ControlStateDisabled);
    m_goldBuyBtn->setEnabled(canReset);
}

void UIComponent::onReturnBtnHide() { m_popupReturnBtn->setVisible(false); }

void UIComponent::setPopupTitleName(const std::string& title, const std::string& subtitle) {
    constexpr float gap = 6, barMiddle = 320;
    // The title must fit between the back button and the gold button.
    constexpr float roomStart = 88, roomEnd = 480;
    // The subtitle goes first, since its width decides how much room is left for the title.
    m_popupTitleLevel->setString(subtitle);
    const float levelPart = gap + m_popupTitleLevel->getTextSize().width;
    // The limit is set before the text so that the width measured below already respects it.
    m_popupTitleName->setMaxWidth(roomEnd - roomStart - levelPart);
    m_popupTitleName->setString(title);
    const float width = m_popupTitleName->getTextSize().width;
    // The title stays in the middle of the bar unless the subtitle would then pass `roomEnd`. With
    // a subtitle 40 wide, a title of 200 stays at 320, but one of 300 moves to 480 - 46 - 150 =
    // 284, and the subtitle then starts at 440 and ends at 480.
    m_popupTitleName->setPositionX(std::min(barMiddle, roomEnd - levelPart - width / 2));
    m_popupTitleLevel->setPositionX(m_popupTitleName->getPositionX() + width / 2 + gap);
}

// Visibility of single parts

void UIComponent::setCrossServiceNodeVisible(bool visible) {
    constexpr float belowTop = 430;
    m_csNode->setVisible(visible && data()->isCrossFight);
    m_csNode->setPositionY(windowSize().height - belowTop);
}

void UIComponent::updateFavoriteIconVisible(bool visible) { m_faveNode->setVisible(visible); }

void UIComponent::setSerchCoordState() {
    m_serverNode->setVisible(!data()->playerInfo.isInSelfServer());
    show({m_zCoordText, m_zCoordLabel});
}

void UIComponent::updateServerText(int serverId) {
    // The bare number remains if no kingdom in the list has this id.
    std::string name = CC_ITOA(serverId);
    for (const ServerListInfo& kingdom : world()->kingdoms)
        if (kingdom.id == serverId) name = kingdom.name;
    m_serverIdText->setString(lang(texts::visitedKingdom, name));
}

// Called after each look and each move, so the node stays hidden whatever those have done.
void UIComponent::setActivityStatus() { m_limitActNode->setVisible(false); }

void UIComponent::showActivityEntry() {
    const int since = data()->funcSwitch;
    // The switch holds either 1 for open or a start time to compare with the world's time; 0 and
    // negative values keep the entry closed.
    const bool isOpen = since == 1 || (since > 1 && data()->getWorldTime() >= since);
    m_activityEntryNode->setVisible(m_activityEntryAllowed && isOpen);
}

// Moving the HUD out of the window and back

void UIComponent::doUIMove(bool in) {
    // A repeated call would otherwise throw a HUD that is already in place out of the window and
    // slide it in again.
    if (in == m_isInPlace) return;
    m_isInPlace = in;
    setActivityStatus();
    // Both directions place the parts outside at once. Moving out ends there without animation;
    // moving in uses it as the start of the slide.
    m_upNode->setPosition(m_home.up + upAway);
    m_mainControlNode->setPosition(m_home.control + controlAway);
    m_UIQuestNode->setPosition(m_home.quest + questAway);
    if (!in) return;
    m_upNode->runAction(MoveTo::create(slideTime, m_home.up));
    m_mainControlNode->runAction(MoveTo::create(slideTime, m_home.control));
    m_UIQuestNode->runAction(
        Sequence::create(MoveTo::create(slideTime, m_home.quest), Callback::createWeak(this, &UIComponent::questIconAction)));
}

// Return from the gold store to the previous view

void UIComponent::ReturnPopCallBack(Object*) {
    // Empties `m_return` before anything opens, so one visit to the store brings back one view.
    // The lambda below holds its own copy, as it may run later.
    const ReturnRequest request = std::exchange(m_return, {});
    if (request.enabled && request.type) popups()->reopenAfterDialogs([request] { reopen(request); });
}

void UIComponent::reopen(const ReturnRequest& request) {
    // The type selects the view, and `first` and `second` are that view's arguments. An unknown
    // type opens nothing.
    switch (request.type) {
        case 1: views::openUpgrade(request.first); break;
        case 2: MoveCityPopUpView::open(request.first); break;
        case 3: popups()->addPopupView(ChangeNickNameView::create(std::to_string(request.first))); break;
        case 4: popups()->addPopupView(AllianceCheckView::create()); break;
        case 5: views::openBuildList(request.first, request.second); break;
        case 6: SciencePopupView::open(request.first, request.second); break;
        case 7: views::openLand(request.first); break;
        default: break;
    }
}

}
