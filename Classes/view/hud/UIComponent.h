#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/engine.h"
#include "Classes/model/ResourceType.h"
#include "Classes/view/hud/HudLook.h"
#include "Classes/view/hud/HudNodes.h"

namespace game {

class BuildQueueCell;
class CountingGold;
class HFHeadImgNode;
class QuestInfo;
class UIComponentGold;
struct ChatInfo;

/// The main HUD above the city and the world map: the lord, resources and gold, queues, quest line and chat line, buttons, and the title
/// bar of full-screen views. The instance updates itself by notifications and timers. Log-outs and battles destroy it.
class UIComponent : public Layer, public LayoutOwner, public HudNodes {
public:
    /// Returns the instance. Creates it if there is none.
    static UIComponent* getInstance();
    /// Does not create the instance.
    static bool exists();
    static void purgeData();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    ~UIComponent() override;

    /// Updates the lord, resources, gold, builders, quest line and badges from the model.
    void refreshInit(Object* object = nullptr);
    /// Calls `refreshInit`, and requests the newest chat messages if they are missing.
    void refreshUIComponent();
    /// Reports the player's lord to external services, once in each run of the game.
    static void upLoadRoleInfo();
    /// Returns the node that the tutorial refers to by this name; null if there is none.
    Node* getNodeByIndex(const std::string& name) const;
    void loadBattleReportResource();

    // Visibility of the parts, in UIComponentModes.cpp
    /// Sets the look for a full-screen view; `mode` is one of `HudLook`.
    void showPopupViewByType(int mode);
    void doSceneChanged(Object* object = nullptr);
    void showCityScene();
    void showWorldScene();
    void showNormalPopup();
    void doUIHide();
    /// With `in`, slides the HUD back into the window. Otherwise, moves it out of the window at once.
    void doUIMove(bool in);
    void showResourceBar(bool show);
    /// Shows the builders, except to new players, who do not need them yet. Shows the quest line, unless the player has switched it off.
    void CheckGuideUIShow();
    void onReturnBtnHide();
    void setPopupTitleName(const std::string& title, const std::string& subtitle = "");
    void setCrossServiceNodeVisible(bool visible);
    void updateFavoriteIconVisible(bool visible);
    void setSerchCoordState();
    void updateServerText(int serverId);
    void setActivityStatus();
    /// Sets the view to which the player returns from the gold store. Unused in the game, which calls `PopupViewController::visit` instead.
    void setReturnPopType(int type) { m_return.type = type; }
    void setReturnPopParam(int first, int second) { m_return.first = first, m_return.second = second; }
    void setReturnPopEnable(bool enable) { m_return.enabled = enable; }
    /// Sets whether the button of the events may be visible. The build list hides the button while the list is open.
    void setActivityEntryAllowed(bool allowed) { m_activityEntryAllowed = allowed; }

    // The lord, resources and gold, in UIComponentPlayer.cpp
    void updateResStatus();
    /// Stores the new amount of gold in the model and shows it.
    void updateGold(int gold);
    void onVipBtnClick(Object* sender, ControlEvent event);
    void onCityFireBtnShow(Object* object);
    void updateUIGoldStatus(int gold);
    /// Updates the resources, and shows floating texts with the gained and lost amounts. If `object` is a `Boolean`, updates only the
    /// numbers.
    void updateCityResourece(Object* object = nullptr);
    void updateOldResource();
    /// Shows stone and iron only if the castle has reached the level at which the player needs them.
    void onResBarShow();
    /// Updates level, experience and power.
    void setUserData();
    void controllerPowerAni();
    void playAddPowerAni(Object* object = nullptr);
    /// Announces a change of the power. If it is a gain and the previous power is unknown, the count-up animation starts this far below the
    /// new power. The game announces only losses, which have no effect.
    void onFlyCBViewShow(int, int power) { m_powerCount.announced = power; }
    void refreshVIPStatus(Object* object = nullptr);
    void onUpdateStamine(Object* object = nullptr);
    void onChangePic(Object* object = nullptr);
    /// Makes the icon of a resource pulse once.
    void playIconByType(int resourceType);
    void onFlygoldShow();
    void onPlayExpParticle(Object* object = nullptr);
    void onPlayPowerParticle(Object* object = nullptr);

    // Queues, quest line, chat line and badges, in UIComponentLines.cpp and UIComponentEvents.cpp
    void updateBuildState(bool show);
    void openShowBuildQueue2();
    void createCropSceneUI();
    /// Returns the area that the list of marches covers, in window coordinates; empty if there is no march.
    Rect getMarchRows() const;
    void onAddQueue(Object* object = nullptr);
    void onCDExpansion(Object* sender, ControlEvent event);
    void updateQuestState(Object* object = nullptr);
    void removeQuest(Object* object = nullptr) { updateQuestState(object); }
    /// Restarts the time after which the quest line is highlighted.
    void checkShowQuestPrc();
    void resetQuestPrompt() { m_questPrompt = 0; }
    void showQuest();
    void onClickTarget();
    /// Shows the newest message of a channel: 0 is the kingdom's channel, 2 the alliance's.
    void updateChatInfo(int channel);
    void changeChatChannel(int channel) { updateChatInfo(channel); }
    void updateMailCnt(Object* object = nullptr);
    void changeMailDelState();
    void updateHelpData(Object* object = nullptr);
    void refreshAliNotify(Object* counts);
    void followWars(Object* = nullptr);
    void resetGoldActivityBox(Object* object = nullptr);
    void resetKingLastWishesBox(Object* object = nullptr);
    void resetRepayActivity(Object* object = nullptr);
    void resetKingsGiftNodePos();
    void showFrameEff(Object* object = nullptr);
    void hideFrameEff();
    void cancelMoveBuild();

    // Touches and buttons, in UIComponentTouches.cpp
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void onWorldBtnClick();
    void OnHomeBackBtnClick();
    void onStoreBtnClick();
    void onAllianceBtnClick();
    void onConfigSetBtnClick();
    void onChatBtnClick();
    void onRechargeBtnClick();
    void showAllianceHelp();
    void showGoldBuyPanel();
    /// Shows a spark at the point that the player has tapped.
    void onClickEffShow(Point point);
    /// Shows a hand for a few seconds that points at the button of the alliance (0), the store (1) or the world (2).
    void onMoveAndPlay(int button);

private:
    using ButtonMethod = void (UIComponent::*)(Object*, ControlEvent);
    /// Node that reacts to touches, like its caption, while `part`, its group, is visible and `isOpen` allows it.
    struct TouchArea {
        Node *node, *part;
        std::function<void()> open;
        std::function<bool()> isOpen = nullptr;
        Node* caption = nullptr;
    };
    struct Observer {
        const char* name;
        void (UIComponent::*method)(Object*);
    };
    enum ChatChannel { CountryChat = 0, AllianceChat = 2, KeptChat = 3 };
    enum GoldButtonUse { BuysGold, ResetsSkills, OpensWarRecord, InvitesToAlliance };
    static constexpr int builderTeams = 3, resourceTypes = 5, lastWishesTag = 10001;
    static constexpr Point questTipPlace{-424, 74};

    UIComponent();
    void bindLayout(LayoutBinder& layout) override;
    void setTexts();
    void addOwnNodes();
    void stretchToWindow();
    static const std::vector<Observer>& observers();
    void updateTime(float seconds);
    void onEnterFrame(float seconds);
    void updateAliCountTime(float seconds);

    // Functions in UIComponentModes.cpp
    void resetForPopup();
    void showTitleBar();
    void showSkillReset();
    void showPriceOnGoldButton(const std::string& captionId, Sprite* icon, int price);
    void dressGoldButton(const std::string& frameName);
    void showActivityEntry();
    void offerHelp();
    static std::string helpSetting();
    void playFirstVisitSound();
    void ReturnPopCallBack(Object* object);

    // Functions in UIComponentPlayer.cpp
    void flyChange(ResourceType type, const Node* bar);
    /// Shows level, experience and power. If the power has grown, counts up to it.
    void showLord();
    void askForDueLevel();
    void showPower(double power);
    void playPowerAni(float seconds);
    void playPowerAniEnd();
    void playPowerAniEnd2();
    void sparkle(Node* place, const std::string& particles);
    void refreshVIPTime(float seconds);
    /// Notifies the rest of the game if the temporary effects have changed since the last call.
    void followEffects();
    void addStaminePro();
    void showStaminaRing();
    void showPicture(const std::string& frameName);

    // Functions in UIComponentLines.cpp
    void showCompletedQuests(int count);
    void playQusetTiAnim();
    void questBGHideAction();
    void questBGAction();
    void showQuestText();
    void questIconAction();
    void playQuestRect();
    void hideQuestRect();
    void showChatLine(const ChatInfo& line);
    void shortenChatLine(const std::string& text);

    // Functions in UIComponentEvents.cpp
    void setMailDeleteMode(bool isOn);
    void showAllianceNews(int count);
    static bool fillBox(Node* place, Node* box, int tag);
    void checkCityFire();
    void checkWatchInfo();
    void onShowMoveBuild(Object* object);

    // Functions in UIComponentTouches.cpp
    void listTouchAreas();
    void lightStore(Node* node);
    static void openResource(ResourceType type);
    void swipeChat(float way);
    void openSettings(const char* sound);
    void openLastWishes();
    void openWatchtower();
    void onGoldBuyBtnClick(Object* sender, ControlEvent event);
    void onMailClick(Object* sender, ControlEvent event);
    void onFaceClick(Object* sender, ControlEvent event);
    void onStatusClick(Object* sender, ControlEvent event);
    void onActivityClick(Object* sender, ControlEvent event);
    void onWorldFindClick(Object* sender, ControlEvent event);
    void onGCMRewardClick(Object* sender, ControlEvent event);
    void onAchievementClick(Object* sender, ControlEvent event);
    void onShowCountryView(Object* sender, ControlEvent event);
    void onLoginRewardBtnClick(Object* sender, ControlEvent event);
    void onGeneralGambleClick(Object* sender, ControlEvent event);
    void onPopupReturnClick(Object* sender, ControlEvent event);
    void onCloseBtnClick(Object* sender, ControlEvent event);
    void onCloseNodeClick(Object* sender, ControlEvent event);
    void onWriteMailBtnClick(Object* sender, ControlEvent event);
    void onCancelDelMailClick(Object* sender, ControlEvent event);
    void onDelAllMailClick(Object* sender, ControlEvent event);
    void onDelMailOPClick(Object* sender, ControlEvent event);
    void openRechargeSuccessCallBack(Object* object);
    void onOpenMailCallBack();
    void pushFeedSuccess(Object* object);
    void delayShowTip(float seconds);
    void showHideNewUserHelpDialog(float seconds);
    void sureToHideNewUserHelp();
    void hideFlyArrow(float seconds);

    // Nodes that are not part of the layout
    CCSafeObject<Node> m_flyingTexts, m_clickEffects;
    CCSafeObject<Sprite> m_hand;
    CCSafeObject<UIComponentGold> m_goldCounter;
    CCSafeObject<CountingGold> m_titleGold;
    CCSafeObject<ProgressTimer> m_staminaRing;
    CCSafeObject<HFHeadImgNode> m_headPicture;
    BuildQueueCell* m_builders[builderTeams] = {};  // the teams of builders that are shown, null for the others; `m_buildNode` owns them

    // Areas that react to touches
    std::vector<TouchArea> m_areas;
    const TouchArea* m_touched = nullptr;

    // State of the HUD. `m_home` contains the positions to which its parts return after they have been moved out of the window.
    struct {
        Point up, control, quest;
    } m_home;
    float m_bottomY = 0;
    bool m_isInPlace = true, m_activityEntryAllowed = true;
    GoldButtonUse m_goldButtonUse = BuysGold;
    struct ReturnRequest {
        int type = 0, first = 0, second = 0;
        bool enabled = false;
    } m_return;
    static void reopen(const ReturnRequest& request);

    int m_seen[resourceTypes] = {};
    struct PowerCount {
        double shown = 0, target = 0;
        int step = 1, announced = 0;
        bool isRunning = false;
    } m_powerCount;
    CCSafeObject<QuestInfo> m_quest;
    int m_questPrompt = 0;  // seconds without activity; after `questPromptSeconds`, the quest line is highlighted
    int m_levelUpRequests = 0;
    std::vector<float> m_effects;  // the result of `passingEffects` at the last call of `followEffects`
    int m_wishLevel = 0;           // the VIP level at the last call of `followEffects`, which requests the wishes when the level changes
    int m_chatChannel = CountryChat;
    float m_sinceAllianceNews = 0;
};

inline UIComponent* hud() { return UIComponent::getInstance(); }

/// Sets the look of the main HUD to one of `HudLook`. Does nothing if there is no main HUD.
void showHud(int look);

}
