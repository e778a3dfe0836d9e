/*
 * Keeps the client's picture of the alliance in step with the server when the player joins, leads,
 * searches or leaves. Granted answers update the lists of the alliance manager, the own alliance
 * and the player, and several handlers then post a notification so that listeners reread them.
 * Lists of players are replaced as a whole by `takePlayers`, while leaving and dismissing share
 * `endMembership`. Some handlers ignore the answer's data and use the request's parameters
 * instead.
 */
#include "Classes/command/alliance/MembershipCommands.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/command/answers.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
// The commands for applying and joining show the player nothing if the server refuses with this
// code.
constexpr const char* quietRefusal = "EE000000";

// Replaces all players with the rows. `updateInfo` must come before the insertion, because it sets
// the `uid` that serves as key; of rows with the same `uid`, the last one stays.
void takePlayers(const std::vector<Dictionary*>& rows, std::map<std::string, Ref<PlayerInfo>>& players) {
    players.clear();
    for (Dictionary* row : rows) {
        const Ref<PlayerInfo> player = adopt(new PlayerInfo);
        player->updateInfo(row);
        players[player->uid] = player;
    }
}

// Forgets the alliance before it posts, so that listeners do not find the old data.
void endMembership() {
    alliances()->forgetAlliance();
    post("msg_alliance_help_num_change");
}

/// Returns the id of the text that names the game's language, such as "English".
std::string languageId() {
    constexpr int firstRow = 9500;
    std::string code = LocalController::shared()->getLanguageFileName();
    // Each of these Chinese codes becomes plain "zh", so the rows below are compared with one
    // short code.
    for (const char* chinese : {"zh_CN", "zh-Hans", "zh_TW", "zh-Hant"})
        if (code.find(chinese) != std::string::npos) code = "zh";
    const CCRapidXMLParser* tables = LocalController::shared()->DBXMLManager();
    // The number of rows gives the end of the search: with 3 rows, the ids 9500 to 9502 are tried.
    // The table's ids must therefore be consecutive from `firstRow`.
    const int end = firstRow + static_cast<int>(tables->getGroupByKey("language")->count());
    for (int id = firstRow; id < end; ++id) {
        const Dictionary* row = tables->getObjectByKey(id);
        const std::string part = row->stringForKey("lang_ma");
        // The row's code need only occur within the game's code, so "en" matches "en_US". The
        // first match wins, which makes the order of rows matter. An empty code must be excluded,
        // because `find` finds an empty string in any text. Rows without a "mark" are skipped.
        if (!row->stringForKey("mark").empty() && !part.empty() && code.find(part) != std::string::npos)
            return row->stringForKey("lang_id");
    }
    return texts::english;
}
}

// Joining an alliance

void ApplyAllianceCommand::apply(Dictionary* params) {
    const auto listed = alliances()->listedAlliances.find(param("allianceId"));
    if (listed == alliances()->listedAlliances.end()) return;
    // Without "join" the application is only noted on the listed alliance. With it the player is a
    // member at once, and the alliance leaves the list.
    if (!params->boolForKey("join")) {
        listed->second->applied = true;
    } else if (Dictionary* alliance = params->dictForKey("alliance")) {
        alliances()->enterAlliance(alliance);
        alliances()->listedAlliances.erase(listed);
    }
}

// Only the message is suppressed; whatever else `handleError` does for the command's flags still
// happens.
void ApplyAllianceCommand::showRefusal(const std::string& code) const {
    if (code != quietRefusal) AllianceCommand::showRefusal(code);
}

void JoinAllianceCommand::showRefusal(const std::string& code) const {
    if (code != quietRefusal) AllianceCommand::showRefusal(code);
}

void ChatIsInAllanceCommand::apply(Dictionary* params) { chat()->checkedAllianceId = params->stringForKey("allianceId"); }

// Invitations to an alliance

void CancelInviteAllianceCommand::apply(Dictionary*) {
    // The answer is not needed, since the request still knows whom the cancelled invitation was
    // for.
    alliances()->invitedPlayers.erase(param("playerId"));
    post("msg_alliance_invites_data");
}

void UserInviteListCommand::apply(Dictionary* params) {
    constexpr int pageSize = 10;
    alliances()->invitingAlliances.clear();
    for (Dictionary* row : rowsUnder(params, "list")) alliances()->invitingAlliances[row->stringForKey("uid")] = AllianceInfo::create(row);
    // Adding 9 before the division rounds up: 21 invitations give 30 / 10 = 3 pages, 20 give 2,
    // and none give 0.
    alliances()->invitingPages = plus(params->intForKey("total"), pageSize - 1) / pageSize;
}

void AllianceAcceptInviteCommand::apply(Dictionary* params) {
    ownAlliance().updateAllianceInfo(params->dictForKey("allianceInfo"));
    alliances()->enterAlliance(params->dictForKey("alliance"));
}

// Players who have applied to the alliance

void AllianceApplylistCommand::apply(Dictionary* params) {
    takePlayers(rowsUnder(params, "list"), alliances()->applicants);
    PlayerInfo& self = data()->playerInfo;
    // The player's own row, if the list has one, also updates the player. Fields that the row
    // lacks keep their value.
    for (const Dictionary* row : rowsUnder(params, "list")) {
        if (row->stringForKey("uid") != self.uid) continue;
        take(row, "relinquishEndTime", self.relinquishEndTime);
        take(row, "officer", self.officer);
    }
}

void RefuseAllianceApplyCommand::apply(Dictionary*) { post("msg_invites_data"); }

// Members and ranks

void GetAllianceRankCommand::apply(Dictionary* params) { takePlayers(rowsUnder(params, "list"), alliances()->members); }

void SetAllianceRankCommand::apply(Dictionary*) {
    // The rank and id come from the request, so both are text here. `AllianceLeaderTransCommand`
    // posts the same keys, but its rank is a number.
    post("msg_alliance_data_change", rowOf({{"rank", param("rank")}, {"playerId", param("playerId")}}));
}

void AllianceLeaderTransCommand::apply(Dictionary* params) {
    ownAlliance().updateAllianceInfo(params->dictForKey("alliance"));
    post("msg_alliance_Leader_change",
         rowOf({{"rank", params->intForKey("oldLeaderRank")}, {"playerId", params->stringForKey("oldLeaderId")}}));
}

// Founding, changing and leaving an alliance

void CreateAllianceCommand::apply(Dictionary* params) {
    takeGoldAndTell(params);
    // The answer can arrive while there is no HUD, so its existence is checked before use.
    if (UIComponent::exists()) hud()->onFlygoldShow();
}

void CreateAllianceCommand::showRefusal(const std::string& code) const {
    // A lack of gold leads to the payment dialog instead of an error text. The failure callback
    // still runs, because `handleError` calls it separately.
    if (code == texts::notEnoughGold)
        YesNoDialog::gotoPayTips();
    else
        AllianceCommand::showRefusal(code);
}

void ChangeAllianceAttributesCommand::apply(Dictionary* params) { takeGoldAndTell(params); }

void LeaveAllianceCommand::apply(Dictionary*) {
    mailbox()->quitAllChatRoom();
    endMembership();
}

void DismissAllianceCommand::apply(Dictionary*) { endMembership(); }

// Searches for alliances and players

GetAllianceListCommand::GetAllianceListCommand(const std::string& key, int page, int type) : AllianceCommand("al.search", GivesParams) {
    putParam("key", key);
    putParam("page", page);
    putParam("type", type);
    // Only a search of type 0 tells the server the game's language.
    if (type == 0) putParam("language", languageId());
}

void GetAllianceListCommand::apply(Dictionary*) {
    // A search with a key starts a new list, whereas an empty key keeps the alliances listed so
    // far. This runs before the success callback gets the new rows, so rows that the callback adds
    // are not lost.
    if (!param("key").empty()) alliances()->listedAlliances.clear();
}

}
