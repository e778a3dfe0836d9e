/*
 * Turns the alliance's protobuf replies into the engine's dictionaries and arrays, which reach the
 * request's callback under fixed string keys. Nearly every handler reads one or two parts of the
 * reply and converts each entry into a row with a small function given to `listOf`. `helpRequests`
 * also changes shared state, the alliance's help count, and `invitedToMove` has only a hint to
 * show. `portrait` and `flag` choose between the two picture sets that share one index space of
 * the messages.
 */
#include "Classes/receive/alliance/AllianceTalk.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseAllianceOpt.pb.h"

namespace game::allianceTalk {

namespace {
using Reply = DseAllianceOpt;

std::string portrait(int index) { return CCCommonUtils::getPicByIndex(index); }
std::string flag(int index) { return CCCommonUtils::getPicByIndex(index, true); }
const PlayerInfo& player() { return data()->playerInfo; }

/// Returns the values for the placeholders of the event's text.
std::vector<std::string> wordsOf(const ExAlnEvent& event) {
    // Converted once here because the placeholders take strings; only types 0 and 1 use them.
    const std::string x = std::to_string(event.posx()), y = std::to_string(event.posy());
    // The order of the words must match the placeholders of the event's text. Type 1 by "Tom" of
    // "AB" against "Ann" of "CD" at 12, 34 gives AB, Tom, 12, 34, CD, Ann. Type 0 puts the item
    // before the position, so it has seven words instead of six.
    switch (event.etype()) {
        case 0: return {event.abbr1(), event.name1(), std::to_string(event.item()), x, y, event.abbr2(), event.name2()};
        case 1: return {event.abbr1(), event.name1(), x, y, event.abbr2(), event.name2()};
        case 3:
        case 4: return {event.abbr1(), event.name1()};
        // Other types, 2 among them, have no words; their row still gets an empty `p`.
        default: return {};
    }
}

void parseEvent(const ExAlnEvent& event, Dictionary* row) {
    Array* words = Array::create();
    for (const std::string& word : wordsOf(event)) words->addObject(String::create(word));
    fill(row, {{"ct", event.time()}, {"t", event.etype()}, {"p", words}});
}
}

Object* events(const Reply& reply) {
    Dictionary* log = rowOf({{"eventNum", reply.alnevt_size()}});
    // An empty log has no `event` key at all, so a reader has to look at `eventNum` first.
    if (reply.alnevt_size()) fill(log, {{"event", listOf(reply.alnevt(), &parseEvent)}});
    return log;
}

Object* noEvents(const Reply&) { return rowOf({{"errorCode", ""}}); }

Object* invitedToMove(const Reply&) {
    // The hint is the whole effect. There is no data to hand on, hence the null.
    flyHintById(texts::moveInvitationSent);
    return nullptr;
}

Object* helpRequests(const Reply& reply) {
    // The alliance's id is stated once for the whole reply, so the lambda copies it into each row.
    const int alliance = reply.selfaln().aln().id();
    // The player's own requests are in the list but are not counted: 5 requests, 1 of them the
    // player's, give a count of 4 and 5 rows. The count is stored before the message is posted, so
    // that listeners read the new number.
    ownAlliance().helpCount = static_cast<int>(
        std::count_if(reply.help().begin(), reply.help().end(), [](const ExAlnHelp& help) { return help.senderid() != player().uid; }));
    post("msg_alliance_help_num_change");
    return listOf(reply.help(), [alliance](const ExAlnHelp& help, Dictionary* row) {
        // `stats` follows the same test as the count above: true for requests of others, false for
        // the player's own.
        fill(row, {{"name", help.name()},
                   {"itemId", help.itemid()},
                   {"allianceId", alliance},
                   {"nowcount", help.helpcnt()},
                   {"level", help.level()},
                   {"qType", help.queuetype()},
                   {"queueID", help.queueid()},
                   {"updateTime", help.updatetime()},
                   {"applyTM", help.applytm()},
                   {"bldType", help.bldtype()},
                   {"helpId", help.helpid()},
                   {"senderId", help.senderid()},
                   {"pic", portrait(help.pic())},
                   {"maxcount", help.maxhelpcnt()},
                   {"stats", help.senderid() != player().uid},
                   {"picVer", 1}});
        row->setBool(true, "isValid");
    });
}

Object* blockList(const Reply& reply) {
    // Players and alliances end up in one list, so `type` tells them apart: 1 for a player with a
    // portrait, 2 for an alliance with a flag. `uuid` and `uid` hold the same id in both kinds.
    Array* blocked = listOf(reply.liteuser(), [](const ExLiteUser& user, Dictionary* row) {
        fill(row, {{"type", 1},
                   {"uuid", user.userid()},
                   {"allianceId", user.allianceid()},
                   {"icon", portrait(user.pic())},
                   {"abbr", ""},
                   {"name", user.nickname()},
                   {"uid", user.userid()}});
    });
    // Appended to the same array, so alliances come after all players.
    blocked->addObjectsFromArray(listOf(reply.alnlst(), [](const ExAlliance& alliance, Dictionary* row) {
        fill(row, {{"type", 2},
                   {"uuid", alliance.id()},
                   {"allianceId", alliance.id()},
                   {"icon", flag(alliance.base().icon())},
                   {"abbr", alliance.base().abbrname()},
                   {"name", alliance.base().name()},
                   {"uid", alliance.id()}});
    }));
    return rowOf({{"list", blocked}});
}

Object* mayPost(const Reply& reply) { return rowOf({{"enable", reply.enable()}}); }

Object* board(const Reply& reply) {
    return listOf(reply.comment(), [](const ExAlnComment& comment, Dictionary* row) {
        // If the writer had no alliance, the note has no flag: show the portrait, also after the player has joined one.
        const bool hasFlag = comment.alnpic() != 0;
        // All three conditions are needed for type 2. A player who wrote a note with a flag and
        // then left the alliance gets type 1 for it, while `senderPic` still shows the flag stored
        // with the note.
        const bool isInAlliancesName = hasFlag && comment.userid() == player().uid && player().isInAlliance();
        // The message has a single time, which serves all three time keys.
        fill(row, {{"name", comment.name()},
                   {"icon", portrait(comment.pic())},
                   {"message", comment.content()},
                   {"senderUid", comment.userid()},
                   {"sendLocalTime", comment.time()},
                   {"time", comment.time()},
                   {"lastUpdateTime", comment.time()},
                   {"allianceId", comment.alnid()},
                   {"senderPic", hasFlag ? flag(comment.alnpic()) : portrait(comment.pic())},
                   {"type", isInAlliancesName ? 2 : 1}});
    });
}

Object* wars(const Reply& reply) { return rowOf({{"list", listOf(reply.fightinfo(), &ReceiveUtil::parseAllianceTeamInfo)}}); }

Object* warResults(const Reply& reply) {
    // Unlike `wars`, this hands over the bare array, without a dictionary around it.
    return listOf(reply.record(), [](const ExBattleRecord& battle, Dictionary* row) {
        fill(row, {{"type", battle.type()},
                   {"attackAlliance", battle.atkaln()},
                   {"defenceAlliance", battle.defaln()},
                   {"attackUserName", battle.atkusername()},
                   {"defenceUserName", battle.defusername()},
                   {"time", battle.time()},
                   {"result", battle.result()}});
    });
}

Object* reinforcements(const Reply& reply) {
    int soldiers = 0;
    // The total is read back from the row, so the conversion has to run before the sum. Marches of
    // 300 and 500 soldiers give 800 in `forces`. The lambda holds a reference to the local sum, so
    // it must not outlive this call.
    Array* marches = listOf(reply.reinforceinfo(), [&soldiers](const ExAlnReinforceInfo& march, Dictionary* row) {
        ReceiveUtil::parseYuanJunInfo(march, row);
        soldiers = plus(soldiers, row->intForKey("totalTroops"));
    });
    return rowOf({{"list", marches}, {"forces", soldiers}});
}

}
