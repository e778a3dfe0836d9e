/*
 * Applies server replies and pushes about players to the shared global data and tells the
 * interface about them. The static entries bind each protobuf message type to its handler. Replies
 * to the player's own changes are sorted by operation type, and an index leads back to the
 * callback of the request. A typed push is turned into a dictionary and handed to the same update
 * function that takes dictionary news, so level and experience change in one place.
 */
#include "Classes/receive/lord/PlayerReceives.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/fillKnown.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "DseGetUserInfo.pb.h"
#include "DsePlayerModify.pb.h"
#include "DsePlayerPush.pb.h"

namespace game {

static ReplyEntry<DseGetUserInfo> s_profile(&GetUserInfoReceive::handleResponse);
static ReplyEntry<DsePlayerModify> s_change(&PlayerModifyReceive::handleResponse);
static ReplyEntry<DsePlayerPush> s_push(&PlayerPushReceive::handleResponse);

namespace {
bool isLoading() { return scenes()->getCurrentSceneId() == SCENE_ID_LOADING; }

// The id and the alliance are always set. The other values enter the dictionary only if the reply
// has them, so a reader can tell a missing number from a zero.
Dictionary* profileOf(const DseGetUserInfo& reply) {
    const ExUserArea& lord = reply.lord();
    Dictionary* alliance = Dictionary::create();
    ReceiveUtil::parseAllianceInfo(reply.alliance().aln(), alliance);
    Dictionary* profile = rowOf({{"uid", reply.userid()}, {"alliance", alliance}});
    fillKnown(profile, {{reply.has_name(), {"name", reply.name()}},
                        {reply.has_pic(), {"pic", CCCommonUtils::getPicByIndex(reply.pic())}},
                        {reply.has_level(), {"level", reply.level()}},
                        {reply.has_exp(), {"exp", reply.exp()}},
                        {reply.has_region(), {"serverId", reply.region()}},
                        {lord.has_battleswin(), {"battleWin", lord.battleswin()}},
                        {lord.has_battleslose(), {"battleLose", lord.battleslose()}},
                        {lord.has_attackswin(), {"attackWin", lord.attackswin()}},
                        {lord.has_attackslose(), {"attackLose", lord.attackslose()}},
                        {lord.has_armydead(), {"armyDead", lord.armydead()}},
                        {lord.has_armycure(), {"armyCure", lord.armycure()}},
                        {lord.has_armykill(), {"armyKill", lord.armykill()}},
                        {lord.has_citydestroyed(), {"cityDes", lord.citydestroyed()}},
                        {lord.has_totalpower(), {"totalPower", lord.totalpower()}},
                        {lord.has_detectcnt(), {"detectCnt", lord.detectcnt()}},
                        {lord.has_defenseswin(), {"defenseWin", lord.defenseswin()}}});
    return profile;
}
}

// Profiles of players

void GetUserInfoReceive::handleResponse(const DseGetUserInfo& reply, int index) {
    // An empty id or "0" means that no such player was found. The callback still runs then, with a
    // row that holds only an error code, so test for that key and not for its value, which is 0.
    const bool isKnown = !reply.userid().empty() && reply.userid() != "0";
    NetManager::getInstance()->executeCallbackFunc(index, isKnown ? profileOf(reply) : rowOf({{"errorCode", 0}}));
}

// Answers to changes that the player has made

namespace {
void changeNameBack(const DsePlayerModify& reply) {
    // Posted before the result is checked, so listeners hear of a refused rename too.
    post("changeNameBack");
    if (reply.ret() != 0) return;
    ReceiveUtil::takeGold(reply.money());
    // If the reply repeats no name, the present one is applied again, so the map, the hint and the
    // notification still follow.
    PlayerModifyReceive::takeName(reply.has_nickname() ? reply.nickname() : data()->playerInfo.name);
}

void changePicBack(const DsePlayerModify& reply, int index) {
    if (reply.ret() != 0) return;
    if (reply.has_pic()) {
        // The reply carries a number. The picture derived from it goes into one field and the
        // number itself into the other, so change both together.
        data()->playerInfo.pic = CCCommonUtils::getPicByIndex(reply.pic());
        data()->playerInfo.picType = reply.pic();
        generals()->addHeadPicId(CCCommonUtils::getIndexByPic(data()->playerInfo.pic));
    }
    if (ReceiveUtil::tellsGold(reply.money(), index)) ReceiveUtil::takeGold(reply.money());
    post("msg_change_player_pic");
}

void checkNameBack(const DsePlayerModify& reply, int index) {
    if (reply.ret() != 0) return;
    Dictionary* answer = Dictionary::create();
    // An empty answer means that the name is free. Only a name that cannot be used gets the
    // "exist" key.
    if (!reply.namecanuse()) fill(answer, {{"exist", -1}});
    NetManager::getInstance()->executeCallbackFunc(index, answer);
}

void lordLevelUpBack(const DsePlayerModify& reply) {
    constexpr int levelOfFirstLesson = 2;
    constexpr const char* lessonAboutSkills = "3070830";
    if (reply.ret() != 0 || isLoading()) return;
    // The counter moves on to the next level, while the old value is kept for the lesson check
    // below. With a counter of 2 and a lord at level 5, collected is 2 and the counter becomes 3.
    // As 3 is below 5, the delayed reward is announced if the table row of level 3 names an item.
    // The lesson then starts, because collected is 2.
    const int collected = data()->lordLevelUp++;
    const std::string row = std::to_string(plus(PlayerInfo::levelRows, data()->lordLevelUp));
    if (data()->lordLevelUp < data()->playerInfo.level && !CCCommonUtils::getPropById(row, "level_item").empty())
        post("levelUp.reward.delay");
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfo(reply.reward(), rewards);
    const std::string gained = prizes()->applyAndDescribe(rewards);
    if (!gained.empty()) showHint(gained);
    if (collected != levelOfFirstLesson) return;
    // Close all popups before the guide starts.
    popups()->removeAllPopupView();
    guide()->setGuide(lessonAboutSkills);
}

void dealTalentSaveUp(const DsePlayerModify& reply, int index) {
    // If the server refuses the change, the request's own handler undoes it.
    if (reply.ret() != 0) return;
    NetManager::getInstance()->executeCallbackFunc(index, nullptr);
    post("saveSkillSuccess", String::create("50000"));
}

void dealTalentReset(const DsePlayerModify& reply, int index) {
    if (reply.ret() != 0) return;
    if (ReceiveUtil::tellsGold(reply.money(), index)) hud()->updateGold(wholeNumber(static_cast<double>(reply.money(0))));
    if (reply.has_item()) {
        // This is a reference, so the new count goes into the shared item record.
        ToolInfo& item = items()->getToolInfoById(itemIds::skillReset);
        item.setCNT(item.getCNT() - 1);
    }
    // Post this before the skills are cleared: an open skill tree animates the points from their present places.
    post("resetskillSuccess");
    generals()->forgetSkills();
}

void dealStatusList(const DsePlayerModify& reply, int index) {
    if (reply.ret() != 0) return;
    // The reply replaces the whole list: an effect that it lacks is gone, and an empty list leaves
    // none. A refused request returns earlier and keeps the old times.
    items()->statusTimes.clear();
    for (const ExState& state : reply.state()) items()->setStatusTime(state.id(), state.starttime(), state.endtime());
    NetManager::getInstance()->executeCallbackFunc(index, nullptr);
}
}

void PlayerModifyReceive::takeName(const std::string& name) {
    data()->playerInfo.name = data()->playerInfo.nickName = name;
    if (WorldMapView* map = WorldMapView::instance()) map->updateSelfName();
    flyHintById(texts::youHaveNewName);
    // The rename dialog closes on this notification, even if another dialog covers it.
    post("msg_change_player_NAME");
}

void PlayerModifyReceive::handleResponse(const DsePlayerModify& reply, int index) {
    // Only results from 1 to 9999 show an error here. A result such as 10000 shows none, but still
    // counts as a failure, since the functions below go on only with 0.
    if (reply.ret() >= 1 && reply.ret() <= 9999) ReceiveUtil::showErrorMsg("", reply.type(), reply.ret());
    switch (reply.type()) {
        case op::player::Rename:
        case op::player::ChangePortrait:
            // For these two operations, the callback runs before the new name or portrait is
            // stored, so it still sees the old one. The other operations that run a callback do so
            // in their own functions.
            if (reply.ret() == 0) NetManager::getInstance()->executeCallbackFunc(index, nullptr);
            return reply.type() == op::player::Rename ? changeNameBack(reply) : changePicBack(reply, index);
        case op::player::CheckName: return checkNameBack(reply, index);
        case op::player::TakeLevelReward: return lordLevelUpBack(reply);
        case op::player::SaveTalent: return dealTalentSaveUp(reply, index);
        case op::player::ResetTalents: return dealTalentReset(reply, index);
        case op::player::ListStatuses: return dealStatusList(reply, index);
    }
}

// Notifications about the lord

void PlayerPushReceive::handleResponse(const DsePlayerPush& push) {
    // Add the effects to the known ones: the server sends them right after the log-in state, and later only when they change.
    for (const ExEffect& effect : push.effect()) data()->pushedEffects[effect.id()] = effect.val();
    if (push.has_officenew()) {
        data()->playerInfo.officer = std::to_string(push.officenew());
        // The map shows the player's office above the city.
        if (WorldMapView* map = WorldMapView::instance()) map->askForTilesSoon();
    }
    // The effects may have opened a rented building queue, which the HUD then has to show.
    if (!isLoading() && UIComponent::exists()) hud()->openShowBuildQueue2();
    // Only values that the push has are copied, because the update function takes a present key as
    // news.
    Dictionary* news = Dictionary::create();
    fillKnown(news, {{push.has_level(), {"level", push.level()}},
                     {push.has_exp(), {"exp", push.exp()}},
                     {push.has_maxexp(), {"maxExp", push.maxexp()}},
                     {push.has_defence(), {"defence", push.defence()}}});
    UserDataUpdatePush::handleResponse(news);
}

namespace {
int powerOfLevel(int level) { return text::toInt(CCCommonUtils::getPropById(std::to_string(plus(PlayerInfo::levelRows, level)), "power")); }

void changeLevel(const Dictionary* news) {
    const int level = news->intForKey("level");
    // The gift cannot lift the energy above its maximum: 90 plus a gift of 30 with a maximum of
    // 100 gives 100.
    if (news->has("gift_AP")) data()->energy = std::min(plus(data()->energy, news->intForKey("gift_AP")), data()->maxEnergy);
    // The server sends the power of the lord's level only at log-in, so add the difference here.
    data()->playerInfo.playerPower += powerOfLevel(level) - powerOfLevel(data()->playerInfo.level);
    // Replace the level only after the power has been adjusted, which needs the old one. If the
    // old level is worth 100 and the new one 150, the player gains 50.
    data()->playerInfo.level = level;
    if (GeneralInfo* general = GeneralInfo::lord()) {
        general->level = level;
        take(news, "att", general->att);
        take(news, "defence", general->defence);
    }
    defaults()->setIntegerForKey("account_user_level", level);
    post("msg_collect_soldier_add_power");
    // While the game loads, post nothing: when the city opens, it checks itself whether a level's reward is waiting.
    if (level > 1 && !isLoading()) post("PlayerLevelup", Dictionary::create());
}

void updateGenerals(Array* generals) {
    for (unsigned i = 0; generals && i < generals->count(); ++i) {
        Dictionary* news = generals->dictAt(i);
        // A null entry is looked up under an empty id and so skipped like an unknown general, as
        // long as no general has an empty id.
        const auto general = data()->generals.find(news ? news->stringForKey("generalId") : "");
        if (general != data()->generals.end()) general->second->updateGeneralData(news);
    }
}
}

void UserDataUpdatePush::handleResponse(Dictionary* news) {
    if (!news) return;
    PlayerInfo& player = data()->playerInfo;
    // Compare before anything is stored. A push that repeats the present level must not run the
    // level change again, with its gift of energy and its notifications.
    if (news->has("level") && news->intForKey("level") != player.level) changeLevel(news);
    take(news, "exp", player.exp);
    take(news, "maxExp", player.maxExp);
    // Refresh the HUD only after level and experience are stored. It may not exist yet.
    if (UIComponent::exists()) hud()->setUserData();
    if (GeneralInfo* general = GeneralInfo::lord()) {
        // The lord's general mirrors the player's experience, so copy it after the player's values
        // have been updated.
        general->exp = player.exp;
        general->maxExp = player.maxExp;
    }
    updateGenerals(news->arrayForKey("userGenerals"));
    if (Dictionary* resources = news->dictForKey("cityResource")) data()->resourceInfo.setResourceData(resources);
}

}
