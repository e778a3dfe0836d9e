/*
 * Copies sections of the state into the objects behind `data()` and the controllers, and then
 * tells the screens. The table `s_steps` ties each function to the number of its step, so the
 * order of the numbers is the order in which the data arrives. The steps before 43 fill the model;
 * step 43 marks the log-in as complete and posts the events, and step 44 requests further data
 * from the server. Later steps rely on earlier ones: the offers and the planned stop of the
 * server, for instance, need the world time from step 2.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/AchievementController.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/lord/TrainInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/store/MonthCardInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/hud/UIComponent.h"

// The functions for the short steps of the log-in, in the order of the steps. The state may arrive again, so each function rebuilds its
// lists.

namespace game {

namespace {
constexpr auto Model = InitStepEntry::Model;

// Calls `work` for each dictionary in the list, in order. A null list counts as empty and null
// entries are skipped, so the steps can pass a list that the state may not contain, such as
// "train".
template <class Work>
void forEach(Array* list, Work work) {
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (Dictionary* entry = list->dictAt(i)) work(entry);
}

void initTime(Dictionary* state) {
    // This must run before the steps that call `getWorldTime`, such as 8, 33 and 40.
    data()->setWorldTime(state->intForKey("db_timezone_offset"), state->intForKey("db_utc_timestamp"));
    data()->timeWindows[0] = {0, 2147483646};
}

void initTranslation(Dictionary* state) {
    take(state, "translation", data()->isTranslationOn);
    data()->isMailTranslationOn = state->boolForKey("mail_translation");
}

void initPushSetting(Dictionary* state) {
    data()->pushSettings.clear();
    forEach(state->arrayForKey("pushSetting"), [](Dictionary* entry) {
        PushSettingInfo* setting = PushSettingInfo::create();
        setting->parse(entry);
        data()->pushSettings.push_back(setting);
    });
}

// Creates a new record for each place in the table and then updates those that the state mentions.
// A place that the state omits keeps the values from its row.
void initTrain(Dictionary* state) {
    const Dictionary* places = CCRapidXMLParser::getInstance()->getGroupByKey("train");
    for (const std::string& id : places->keys()) data()->trainList[id] = adopt(new TrainInfo(places->dictForKey(id)));
    forEach(state->arrayForKey("train"), [](Dictionary* entry) {
        const auto place = data()->trainList.find(entry->stringForKey("trainId"));
        // An entry whose "trainId" is not in the table is ignored, because there is no record to
        // update.
        if (place != data()->trainList.end()) place->second->updateTrainInfo(entry);
    });
}

void initGeneral(Dictionary* state) { generals()->initGenerals(state->arrayForKey("userGenerals")); }

/// Creates or updates the records of all types of soldiers, or of all traps. Existing records keep their addresses, because other objects
/// point to them.
void takeKinds(std::map<std::string, ArmyInfo>& kinds, Array* counts, bool soldiers) {
    constexpr int lastSoldierArm = 100;
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("arms");
    for (const std::string& id : rows->keys()) {
        Dictionary* row = rows->dictForKey(id);
        // Both sides are booleans, so one check serves both calls. For soldiers, a row with "arm"
        // 100 is kept and one with 101 is skipped; for traps it is the other way round.
        if ((row->intForKey("arm") <= lastSoldierArm) != soldiers) continue;
        // `try_emplace` builds a record from the row only if the id is new. Otherwise it returns
        // the existing record unchanged, and a `std::map` does not move its elements when others
        // are added.
        ArmyInfo& kind = kinds.try_emplace(id, row).first->second;
        kind.isArmy = soldiers;
        // The state lists only some kinds. Without this reset, a kind that the player has lost
        // since the last state would keep its old numbers.
        kind.free = kind.march = kind.train = 0;
    }
    forEach(counts, [&](Dictionary* entry) {
        // An id that the table does not contain still gets a record, which is then built from the
        // entry itself.
        ArmyInfo& kind = kinds.try_emplace(entry->stringForKey("id"), entry).first->second;
        kind.setArmyInfo(entry);
        kind.isArmy = soldiers;
    });
    // This must follow the loop over the entries. A kind with nothing in training could otherwise
    // keep the end time of a job from an earlier state.
    for (auto& [id, kind] : kinds)
        if (!kind.train) kind.finishTime = 0;
}

void initTreat(Dictionary* state) {
    // The state may arrive again after a lost connection. If the hospital's dialog is open, keep the numbers of wounded that the player has
    // chosen there.
    const std::map<std::string, TreatInfo> before = std::exchange(data()->treatList, {});
    forEach(state->arrayForKey("hospital"), [&](Dictionary* entry) {
        // If an id occurs twice, `emplace` keeps the first record.
        TreatInfo& wounded = data()->treatList.emplace(entry->stringForKey("id"), TreatInfo(entry)).first->second;
        // The choice is limited to the wounded that are left: if the player chose 30 and the new
        // state has 20, 20 remain chosen. A kind that was not known before keeps the number from
        // its entry.
        if (const auto chosen = before.find(entry->stringForKey("id")); chosen != before.end())
            wounded.toHeal = std::min(chosen->second.toHeal, wounded.dead);
    });
}

void initBlockUser(Dictionary* state) {
    data()->chatShieldInfo.parse(state->arrayForKey("userBanList"));
    // Set this before the event, so that a panel that refreshes finds the list marked as loaded.
    data()->chatShieldInfo.loaded = true;
    post("refreshShieldPanel");
}

void initServerStopTime(Dictionary* state) {
    // `makeDictionary` sets the time to 0, which makes the difference negative, so no hint
    // appears. The minutes are rounded down: 150 seconds are shown as 2.
    const int time = state->intForKey("serverStoptime"), secondsLeft = time - data()->getWorldTime();
    if (secondsLeft > 0)
        CCCommonUtils::flySystemUpdateHint(time, true, lang(texts::serverOfflineInMinutes, std::to_string(secondsLeft / 60)),
                                           FLY_HINT_SERVER_STOP, "");
}

// Runs only for a state that is applied in the loading scene, so a new connection during the game
// does not report the log-in twice. For the two keys, only their presence counts, not their value.
void tellPlatformOfLogIn(const Dictionary* state) {
    if (data()->isGoogle()) payments()->initGoogle();
    if (state->has("first_login")) AppLibHelper::fbEventCompletedRegistration();
    if (state->has("two_days_login")) AppLibHelper::sendAdjustTrack("two_days_login");
}

void doWhenInitComplete(Dictionary* state) {
    // The flags change before any event is posted, so that listeners already see the log-in as
    // complete.
    data()->isInitFinish = true;
    data()->isPushReady = true;
    data()->isReInit = false;
    // The scene is read once, before "InitFinish" is posted. The checks below thus keep their
    // result even if a listener changes the scene.
    const bool isFirst = scenes()->getCurrentSceneId() == SCENE_ID_LOADING;
    if (isFirst) tellPlatformOfLogIn(state);
    // Let the screens show the numbers of soldiers again. The push about a raid or a finished job may have been lost with the connection.
    if (!isFirst) ArmyController::postTroopChange();
    post(isFirst ? "InitFinish" : "city_resources_update");
    if (!isFirst && UIComponent::exists()) hud()->refreshUIComponent();
    // Let the screens show the lord's level again. The answer that granted a level's reward, or the push about a new level, may have been
    // lost with the connection.
    if (!isFirst) post("PlayerLevelup");
    // Plan the device's notifications again. The old ones may be missing or outdated, because the player may have changed the language or
    // played on another device.
    queues()->planNotices();
    UIComponent::upLoadRoleInfo();
    // Only the loading scene can show the required update, so return to it.
    constexpr int updateRequired = 2;
    // Keep this last: `InitDataParse::stop` is registered with `PurgeAtLogOut`, so logging out
    // also ends the remaining steps.
    if (!isFirst && data()->updateType == updateRequired) logOut();
}

void getGameDataAfterInit(Dictionary*) {
    request::activeStatuses();
    AchievementController* achievements = AchievementController::getInstance();
    // The old achievements are discarded before the requests, not after them, so that the purge
    // cannot remove anything that an answer brings.
    achievements->purgeData();
    achievements->getDataFromServer();
    achievements->getMedalDataFormServer();
    DailyActiveController::shared()->getDataFormServer();
    mailbox()->getAllianceMember();
}

void initTestSwitches(Dictionary* state) {
    // Without the key, the switches stay as they are. An empty list, in contrast, clears them all.
    if (!state->arrayForKey("switches")) return;
    data()->testSwitches.clear();
    forEach(state->arrayForKey("switches"),
            [](Dictionary* entry) { data()->testSwitches[entry->stringForKey("name")] = entry->intForKey("stat"); });
}

// Each number is a step, counted from 0. Steps 8, 10, 14 and 18 are registered in InitPlayer.cpp.
// A number must stay below `stepCount`, which is 49, or `InitDataParse` stops before it reaches
// the step.
const InitStepEntry s_steps[] = {
    {2, &initTime, Model},
    {4, &initTranslation, Model},
    {5,
     [](Dictionary* state) {
         if (state->has("gaid")) data()->gaid = state->stringForKey("gaid");
     },
     Model},
    {9,
     [](Dictionary* state) {
         if (Dictionary* wishes = state->dictForKey("pray")) data()->sacrificeInfo.parse(wishes);
     },
     Model},
    {11, &initPushSetting, Model},
    {13, &CCCommonUtils::initMonthLyCards, Model},
    {16, &initTrain, Model},
    {17, [](Dictionary* state) { data()->resourceInfo.setResourceData(CCCommonUtils::castDict(state->objectForKey("resource"))); }, Model},
    {27, &initGeneral, Model},
    {28, [](Dictionary* state) { research()->initAllianceScienceData(state->arrayForKey("allianceScience")); }, Model},
    {29, [](Dictionary* state) { takeKinds(data()->armyList, state->arrayForKey("army"), true); }, Model},
    {30, [](Dictionary* state) { takeKinds(data()->fortList, state->arrayForKey("fort"), false); }, Model},
    {31, &initBlockUser, Model},
    {32, &initTreat, Model},
    {33, &CCCommonUtils::initExchange, Model},
    {40, &initServerStopTime, Model},
    {41,
     [](Dictionary* state) {
         data()->isScoreSwitch = CCCommonUtils::castDict(state->objectForKey("mixedInfo"))->boolForKey("scoreSwitch");
     },
     Model},
    {42, &CCCommonUtils::initFBShare, Model},
    {43, &doWhenInitComplete, Model},
    {44, &getGameDataAfterInit, Model},
    {45, &initTestSwitches, Model},
};
}

// Returns whether the switch is on. Only the value 1 counts as on; an unknown name is off. `find`
// is used because `operator[]` would add an entry for each unknown name.
bool CCCommonUtils::isTestPlatformAndServer(const std::string& name) {
    const auto found = data()->testSwitches.find(name);
    return found != data()->testSwitches.end() && found->second == 1;
}

void CCCommonUtils::initMonthLyCards(Dictionary* state) {
    data()->tomorrowTime = state->doubleForKey("tomorrow");
    data()->monthCards.clear();
    forEach(state->arrayForKey("monthLyCards"), [](Dictionary* entry) {
        const std::string id = entry->stringForKey("itemId");
        // A card without an item id could not be looked up, so it is dropped. If an id occurs
        // twice, the later card replaces the earlier one.
        if (!id.empty()) data()->monthCards[id] = adopt(new MonthCardInfo(entry));
    });
}

void CCCommonUtils::initExchange(Dictionary* state) {
    std::vector<std::string> added;
    if (state->has("exchange")) {
        GoldExchangeItem::replaceAll(state->arrayForKey("exchange"));
        // These are the ids of all offers after the replacement, not just of those that are new.
        for (const auto& [id, offer] : data()->exchangeItems) added.push_back(id);
        data()->exchangeLoadTime = data()->getWorldTime();
        post("GoldExchangeView_refresh");
    }
    // This runs even if the state has no offers; the list of ids is then empty.
    payments()->initAppstorePurchase(added);
    const Dictionary* popup = CCCommonUtils::castDict(state->objectForKey("popupinfo"));
    data()->popupType = popup->stringForKey("type");
    data()->popupId = popup->stringForKey("id");
}

void CCCommonUtils::initFBShare(Dictionary* state) {
    data()->fbShares.clear();
    forEach(state->arrayForKey("fbShare"), [](Dictionary* entry) { data()->fbShares[entry->stringForKey("id")] = entry; });
}

}
