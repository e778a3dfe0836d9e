/*
 * Plays alliance requests against the local server and compares the result codes. Requests are
 * written as protobuf text, which AllianceRights::ask parses, completes with a target user and
 * sends through CityClient. A whole list of them goes through walk, where each step works on what
 * the earlier steps have left behind, so their order matters. Where neighbours have to act by
 * themselves, the test advances the game clock and then sends a request to see the outcome.
 */
#include <google/protobuf/text_format.h>

#include "DceAllianceOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/alliance/Alliances.h"
#include "tests/support/CityClient.h"

using namespace server;
using namespace server::alliances;

namespace {
// Adds short ways to send alliance requests and to find members by rank.
class AllianceRights : public CityClient {
protected:
    // This method hides the template of the same name in CityClient, hence the qualified call
    // below. The target is set after parsing, so a target inside the text would be overwritten.
    DseAllianceOpt ask(const std::string& text, const std::string& target = "") {
        DceAllianceOpt request;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &request)) << text;
        request.set_taruserid(target);
        return CityClient::ask<DseAllianceOpt>(request);
    }
    // The player himself is skipped, so the result is always a neighbour. It is empty if nobody
    // has this rank.
    std::string memberOfRank(int alliance, int rank) {
        const DseAllianceOpt list = ask("type: 4 allianceID: " + std::to_string(alliance));
        for (const ExLiteUser& member : list.liteuser())
            if (member.alliancerank() == rank && member.userid() != LocalServers::uid) return member.userid();
        return "";
    }
    struct Step {
        std::string request, target;
        int result;
    };
    void walk(const std::vector<Step>& steps) {
        // A wrong result does not stop the walk, so one mismatch can cause others further down;
        // the first one reported is the one to look at.
        for (const Step& step : steps) EXPECT_EQ(ask(step.request, step.target).ret(), step.result) << step.request;
    }
};
}

TEST_F(AllianceRights, OfficerMayChangeLowerRanksOnly) {
    constexpr int orphaned = 100008;
    // The ids are looked up before the player joins. They stay the same while the walk changes
    // ranks and removes members.
    const std::string leader = memberOfRank(orphaned, Leader), officer = memberOfRank(orphaned, Officer),
                      veteran = memberOfRank(orphaned, Veteran);
    const auto gold = player().gold;
    // Up to "type: 44" with the leader as target, the player has limited rights: he may set the
    // veteran to rank 2 but not to 4, and may not rename. That step replaces the absent leader,
    // after which renaming fails only because of the name itself. "type: 43" then hands the lead
    // to the officer, so the last request is refused again.
    walk({{"type: 14", "", InNone},
          {"type: 21 allianceID: 7", "", NoSuchAlliance},
          {"type: 21 allianceID: 100001", "", Granted},
          {"type: 21 allianceID: 100008", "", InOneAlready},
          {"type: 16 base { intro: 'Mine' }", "", NoRight},
          {"type: 61", "", NoRight},
          {"type: 14", "", Granted},
          {"type: 21 allianceID: 100008", "", Granted},
          {"type: 16 base { name: 'Found Again' }", "", NoRight},
          {"type: 17", officer, NoRight},
          {"type: 17", "nobody", NoMember},
          {"type: 42 tarRank: 4", veteran, NoRight},
          {"type: 42 tarRank: 2", veteran, Granted},
          {"type: 43", veteran, NoRight},
          {"type: 44", officer, LeaderIsAround},
          {"type: 44", leader, Granted},
          {"type: 14", "", NoRight},
          {"type: 16 base { name: 'Iron Oath' }", "", NameTaken},
          {"type: 16 base { name: 'Far too long a name' }", "", UnfitName},
          {"type: 16 base { abbrName: 'iro' }", "", NameTaken},
          {"type: 16 base { abbrName: 'NEW' }", "", Granted},
          {"type: 17", leader, Granted},
          {"type: 43", officer, Granted},
          {"type: 15", "", NoRight}});
    EXPECT_EQ(player().gold, gold - 100) << "only replacing the leader costs gold";
}

TEST_F(AllianceRights, NeighboursApplyAndAcceptInvitations) {
    getReady();
    ASSERT_EQ(ask("type: 11 gold: 100 base { name: 'Oak Wardens' }").ret(), Granted);
    // A closed alliance makes applicants wait, which the check for applicants below depends on.
    ASSERT_EQ(ask("type: 16 base { recruit: false }").ret(), Granted);
    const DseAllianceOpt loners = ask("type: 31 page: 1");
    ASSERT_EQ(loners.liteuser_size(), 8);
    // The first loner is invited. The second has not applied, so accepting him is refused, as is
    // an invitation that does not exist.
    walk({{"type: 26", loners.liteuser(0).userid(), Granted},
          {"type: 23", loners.liteuser(1).userid(), NotAsked},
          {"type: 28 mailID: 999", "", NotAsked}});
    // Gives the neighbours 40 seconds to answer the invitation and to apply.
    engine::clock::advance(40);
    const DseAllianceOpt applicants = ask("type: 25");
    ASSERT_EQ(applicants.liteuser_size(), 1);
    EXPECT_EQ(ask("type: 23", applicants.liteuser(0).userid()).ret(), Granted);
    ask("type: 16 base { rankName: ['Page', 'Squire'] }");
    // An empty name keeps the old one: "Page" remains from the first request and "Knight" replaces
    // "Squire".
    ask("type: 16 base { rankName: ['', 'Knight'] }");
    const ExAlliance alliance = ask("type: 1").selfaln().aln();
    // The player, the neighbour who accepted the invitation and the applicant.
    EXPECT_EQ(alliance.uesrcnt(), 3);
    EXPECT_EQ(alliance.base().rankname(0) + alliance.base().rankname(1), "PageKnight");
}

TEST_F(AllianceRights, OpenAlliancesAcceptApplicantsAtOnce) {
    getReady();
    ASSERT_EQ(ask("type: 11 gold: 100 base { name: 'Oak Wardens' }").ret(), Granted);
    ASSERT_EQ(ask("type: 16 base { recruit: true }").ret(), Granted);
    engine::clock::advance(40);
    // In the same 40 seconds as above the applicant becomes a member directly, so no one waits and
    // the count is 2.
    EXPECT_EQ(ask("type: 25").liteuser_size(), 0);
    EXPECT_EQ(ask("type: 1").selfaln().aln().uesrcnt(), 2);
}

TEST_F(AllianceRights, AbsentLeadersStartNoRally) {
    getReady();
    ASSERT_EQ(ask("type: 21 allianceID: 100008").ret(), Granted);
    engine::clock::advance(5);
    const DseAllianceOpt wars = ask("type: 71");
    ASSERT_EQ(wars.fightinfo_size(), 1);
    // This is the alliance whose leader can be replaced for being away, so somebody else must have
    // started the rally.
    EXPECT_NE(wars.fightinfo(0).atkuser(0).userid(), memberOfRank(100008, Leader));
}
