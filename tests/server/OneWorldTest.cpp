// Checks that every player who appears on any screen is a player of the map, with the same name, portrait, level and alliance everywhere.
#include <map>
#include <set>

#include "Classes/net/operations.h"
#include "DceActivityRank.pb.h"
#include "DceAllianceOpt.pb.h"
#include "DceChatRecord.pb.h"
#include "DceGetUserInfo.pb.h"
#include "DceSimpleRank.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseActivityRank.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseAuthState.pb.h"
#include "DseChatReord.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseSimpleRank.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Neighbours.h"
#include "server/alliance/Alliances.h"
#include "server/world/Land.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
// The values count up from 2 to 5 and are sent as the type of a DceSimpleRank request, so their
// order matters.
enum Ranking { ByPower = 2, ByKills, ByCastle, ByLevel };

// Gives the tests one yardstick for a player: whatever reply mentions a lord, meet asks for the
// profile and the map tile of the same user id and compares them.
class OneWorld : public CityClient {
protected:
    /// Compares a reply's data about a player with the player's profile and city on the map.
    void meet(const std::string& where, const ExLiteUser& lord, const std::string& tag) {
        const std::string told = where + ": " + lord.ShortDebugString();
        DceGetUserInfo who;
        who.set_userid(lord.userid());
        const auto profile = ask<DseGetUserInfo>(who);
        EXPECT_EQ(lord.nickname(), profile.name()) << told;
        EXPECT_EQ(lord.pic(), profile.pic()) << told;
        // Replies keep the alliance beside the user, so its tag is passed separately. For a player
        // without an alliance it is empty, which is also what protobuf returns for an alliance
        // that is not set.
        EXPECT_EQ(tag, profile.alliance().aln().base().abbrname()) << told;
        // Some replies leave the level out. Reading it then would give 0 and a false alarm.
        if (lord.has_level()) EXPECT_EQ(lord.level(), profile.level()) << told;
        // The player is not a neighbour, so there is no neighbour's position to look up; only the
        // profile is compared.
        if (lord.userid() == LocalServers::uid) return;
        DceWorldOpt look;
        look.set_type(op::world::TileDetails);
        look.set_gridid(neighbour(lord.userid()).pos());
        const auto reply = ask<DseWorldOpt>(look);
        // Stops before worldpt(0) is read from an empty list. ASSERT leaves only this method, so
        // the calling test goes on with its next player.
        ASSERT_EQ(reply.worldpt_size(), 1) << told;
        const ExWorldPoint& city = reply.worldpt(0);
        EXPECT_EQ(lord.nickname(), city.user().nickname()) << told;
        EXPECT_EQ(lord.pic(), city.user().pic()) << told;
        EXPECT_EQ(profile.level(), city.user().level()) << told;
        EXPECT_EQ(tag, city.aln().abbrname()) << told;
        if (lord.has_citylv()) EXPECT_EQ(lord.citylv(), city.city().citylv()) << told;
    }
    DseSimpleRank ranking(int type) {
        DceSimpleRank request;
        request.set_type(type);
        return ask<DseSimpleRank>(request);
    }
};
}

TEST_F(OneWorld, AllRepliesAgreeAboutAPlayer) {
    for (const int type : {ByPower, ByKills, ByCastle, ByLevel}) {
        const DseSimpleRank board = ranking(type);
        EXPECT_EQ(board.rank_size(), 50);
        for (const ExRankData& row : board.rank()) meet("ranking " + std::to_string(type), row.user(), row.aln().abbrname());
    }

    DceChatRecord talk;
    talk.set_type(0);
    talk.set_startindex(0);
    talk.set_endindex(12);
    const auto lines = ask<DseChatRecord>(talk);
    EXPECT_GT(lines.infos_size(), 10);
    for (const ExChatInfo& line : lines.infos()) meet("chat", line.user(), line.alliancedata().abbrname());

    DceWorldOpt court;
    court.set_type(op::world::ListOfficers);
    court.set_serverid(1);
    const auto officers = ask<DseWorldOpt>(court);
    EXPECT_EQ(officers.office_size(), 5);
    for (const ExOfficeData& office : officers.office()) meet("court", office.user(), office.aln().abbrname());

    // A copy, because meet sends requests while the loop still holds references into these mails.
    const PlayerState lord = player();
    for (const auto& [id, mail] : lord.mails) {
        const std::string where = "mail " + std::to_string(id);
        // A mail without a battle yields two empty lists here, so the inner loop does nothing for
        // it.
        for (const auto* side : {&mail.battlemail().atkplayer(), &mail.battlemail().defplayer()})
            for (const ExFightUser& fighter : *side) {
                // The address tells the sides apart: the list is either the attackers' or the
                // defenders', and each side has its own alliance.
                const bool attacks = side == &mail.battlemail().atkplayer();
                const ExAllianceLite& alliance = attacks ? mail.battlemail().atkaln() : mail.battlemail().defaln();
                // The mail names one alliance for a whole side, so only the first fighter is
                // compared with it.
                if (&fighter == &side->Get(0)) meet(where, fighter.user(), alliance.abbrname());
            }
        std::vector<int> tiles;
        for (const auto& load : mail.resourcemail().content()) tiles.push_back(load.grid());
        for (const auto& hunt : mail.monstermail().content()) tiles.push_back(hunt.grid());
        // Absent reports above give empty lists, but an absent single tile would read as 0 and be
        // checked as if it were real, so its presence is tested first.
        if (mail.has_encampmail()) tiles.push_back(mail.encampmail().grid());
        // Mails must refer to tiles of the map. Their coordinates have an even sum; points with an odd sum lie between the tiles.
        for (const int tile : tiles) EXPECT_EQ((tile % Land::width + tile / Land::width) % 2, 0) << where;
        const std::string& writer = mail.chatmail().frdid();
        // Only mails from a neighbour name a writer; the others have no sender to compare.
        if (writer.empty()) continue;
        EXPECT_EQ(mail.sendername(), neighbour(writer).nickname()) << where;
        EXPECT_EQ(mail.senderpic(), neighbour(writer).pic()) << where;
    }

    DceActivityRank events;
    events.set_type(op::events::List);
    const auto hall = ask<DseActivityRank>(events);
    EXPECT_EQ(hall.activity_size(), 3);
    // These rows are checked by name only: neighbourNamed returns an empty string if nobody on the
    // map bears it.
    for (const ExActivity& event : hall.activity())
        for (const ExRankData& row : event.ranklst()) EXPECT_NE("", neighbourNamed(row.user().nickname())) << row.ShortDebugString();
}

// The player applies to an alliance, moves to the second kingdom and must then deal with that
// kingdom's alliances alone. The old application must lapse, and the lists of members, lone lords
// and rankings must agree with the map there.
TEST_F(OneWorld, AMovedPlayerMeetsOnlyHisNewKingdom) {
    const auto askAlliances = [this](int type, int alliance = 0) {
        DceAllianceOpt request;
        request.set_type(type);
        request.set_allianceid(alliance);
        return ask<DseAllianceOpt>(request);
    };
    constexpr int open = 100001, closed = 100002;
    // Granted means that the application has been received, not that the player is a member.
    // Whether it is accepted later is checked after the move.
    ASSERT_EQ(askAlliances(op::alliance::Join, closed).ret(), Granted);
    // Begin as in a saved game from the time when only the first kingdom had alliances.
    servers.game().changeRealm([](Realm& realm) {
        const auto drop = [](auto* list, const auto& isForeign) {
            // remove_if only moves the entries to keep to the front; erase then cuts off the rest.
            list->erase(std::remove_if(list->begin(), list->end(), isForeign), list->end());
        };
        kept::Alliances& alliances = realm.of<kept::Alliances>();
        // With the foreign alliances and lone lords gone, the lists requested after the move can
        // be filled only if the server creates them anew.
        drop(alliances.mutable_all(), [](const kept::Alliance& each) { return alliances::kingdomOfAlliance(each) != 1; });
        drop(alliances.mutable_loners(), [](const ExLiteUser& each) { return kingdomOfNeighbour(each.userid()) != 1; });
    });
    DceWorldOpt move;
    move.set_type(op::world::EmigrateWithItem);
    move.set_serverid(2);
    move.set_itemid(200002);
    // Starts at the same tile number in the new kingdom. While that tile is taken, the loop tries
    // the fourth tile to the right: a step of 4 keeps the sum of the coordinates even within a
    // row, as tiles require.
    move.set_gridid(player().gridId);
    while (ask<DseWorldOpt>(move).ret() == TileIsTaken) move.set_gridid(move.gridid() + 4);
    getReady();
    EXPECT_NE(askAlliances(op::alliance::Join, open).ret(), Granted);
    // Gives the old application time to be accepted, which would show as an alliance id other than
    // 0.
    engine::clock::advance(60);
    EXPECT_EQ(askAlliances(op::alliance::State).selfaln().aln().id(), 0) << "an alliance of the old kingdom has accepted the player";

    const DseAllianceOpt list = askAlliances(op::alliance::List);
    ASSERT_GT(list.alnlst_size(), 3);
    for (const ExAlliance& alliance : list.alnlst()) {
        const DseAllianceOpt members = askAlliances(op::alliance::Members, alliance.id());
        for (const ExLiteUser& member : members.liteuser()) meet("alliance", member, alliance.base().abbrname());
    }
    const DseAllianceOpt loners = askAlliances(op::alliance::RecommendLords);
    // Lords who can be invited belong to no alliance, so the expected tag is empty.
    for (const ExLiteUser& lord : loners.liteuser()) meet("lords to invite", lord, "");
    const DseSimpleRank board = ranking(ByPower);
    for (const ExRankData& row : board.rank()) meet("ranking", row.user(), row.aln().abbrname());
    EXPECT_EQ(askAlliances(op::alliance::Join, list.alnlst(0).id()).ret(), Granted);
}

TEST_F(OneWorld, PlayerNamesAreUniqueAndCanBeFound) {
    // Maps each full name to its user id. The second map collects the portraits seen with each
    // first name.
    std::map<std::string, std::string> lords;
    std::map<std::string, std::set<int>> facesOf;
    for (int kingdom = 1; kingdom <= int(Land::kingdoms().size()); ++kingdom)
        for (int tile = Land::width; tile < Land::width * Land::height; ++tile) {
            if (!isNeighbour(kingdom, tile)) continue;
            ExWorldPoint city;
            fillNeighbourCity(kingdom, tile, city);
            // try_emplace leaves an existing entry alone and reports it, so a name used twice is
            // noticed instead of replacing the first owner. ASSERT ends the test at the first such
            // name, where EXPECT could repeat itself for thousands of cities.
            const auto [namesake, isNew] = lords.try_emplace(city.user().nickname(), city.user().userid());
            ASSERT_TRUE(isNew) << namesake->first;
            ASSERT_LE(namesake->first.size(), 16u) << "longer than the limit for player names";
            // Cuts at the first space, so "Aldric Ashby" would count for "Aldric".
            facesOf[namesake->first.substr(0, namesake->first.find(' '))].insert(city.user().pic());
        }
    EXPECT_GT(lords.size(), 50000u);
    int number = 0;
    for (const auto& [name, uid] : lords) {
        // One name in a hundred is looked up, which still makes at least 500 lookups for more than
        // 50000 names.
        if (++number % 100 == 0) EXPECT_EQ(neighbourNamed(name), uid) << name;
        // Two equal letters in a row are fine, three are not: "ll" passes and "lll" fails.
        for (const char letter : {'l', 'n'}) EXPECT_EQ(std::search_n(name.begin(), name.end(), 3, letter), name.end()) << name;
    }
    for (const char* nobody : {"", "Aldric", "Aldric ", "Nobody at all", " Ashby", "Aldric Ash"}) EXPECT_EQ(neighbourNamed(nobody), "");

    // No portrait may appear with both names. The references stay valid even if the second lookup
    // adds an entry, since a std::map does not move its elements.
    const std::set<int>&men = facesOf["Aldric"], women = facesOf["Isolde"];
    for (const int face : men) EXPECT_FALSE(women.count(face)) << face;
    EXPECT_FALSE(men.count(0)) << "portrait 0 is the player's initial one";
}

TEST_F(OneWorld, PlayerRisesInTheRankings) {
    const DseSimpleRank before = ranking(ByKills);
    // The player must start below third place. Otherwise there is no rise to see, and the row read
    // next could be the player's own.
    ASSERT_GT(before.selfrank(), 3);
    const ExRankData& third = before.rank(2);
    // One point more than the third is enough to pass him. Rows count from 0 and selfrank from 1,
    // so place 3 is rank(2), and the former third moves down to rank(3).
    servers.game().changePlayer(LocalServers::uid, [&](PlayerState& lord) { lord.of<ExUserArea>().set_armykill(third.score() + 1); });
    const DseSimpleRank after = ranking(ByKills);
    EXPECT_EQ(after.selfrank(), 3);
    EXPECT_EQ(after.rank(2).user().userid(), LocalServers::uid);
    EXPECT_EQ(after.rank(2).score(), third.score() + 1);
    EXPECT_EQ(after.rank(3).user().userid(), third.user().userid());

    std::set<std::string> first;
    for (const int type : {ByPower, ByKills, ByLevel}) first.insert(ranking(type).rank(0).user().userid());
    EXPECT_GT(first.size(), 1u) << "all rankings show the same list";
}

TEST_F(OneWorld, NewGameKeepsTheOldCityOnTheMap) {
    const std::string newcomer = "200001";
    servers.game().changeRealm([&](Realm& realm) { realm.addPlayer(newcomer, "new-1", Realm::Start::New); });
    // The same client logs in again under the new id, so the requests below come from the
    // newcomer.
    client.close();
    ASSERT_TRUE(client.connect(servers.game().port()));
    client.sendLogin(newcomer, servers.token());
    ASSERT_TRUE(receive<DseAuthState>());
    getReady();

    std::set<std::string> lords;
    // Both entries must be std::string, or the type of the braced list cannot be deduced.
    for (const std::string& uid : {newcomer, std::string(LocalServers::uid)}) {
        DceWorldOpt look;
        look.set_type(op::world::TileDetails);
        look.set_gridid(servers.game().player(uid).gridId);
        lords.insert(ask<DseWorldOpt>(look).worldpt(0).user().userid());
    }
    // Each tile must show its own lord. If the new city had taken the old one's place, both
    // requests would name the same player and the set would hold one entry.
    EXPECT_EQ(lords, (std::set<std::string>{newcomer, LocalServers::uid}));
    meet("the old city", alliances::lordOf(player()), "");
}
