/*
 * Calls the request functions and compares what arrives at a scripted peer with the exact message
 * expected. Each table entry pairs a call with the protobuf short text of its message, and one
 * test sends them in turn over a single connection. The received id gives the message's name, the
 * name gives its type, and the parsed payload is printed for the comparison. A field that is set
 * needlessly therefore fails the test just like one that is missing.
 */
#include <google/protobuf/text_format.h>

#include <set>

#include "Classes/engine.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/account.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/chat.h"
#include "Classes/net/request/city.h"
#include "Classes/net/request/events.h"
#include "Classes/net/request/lord.h"
#include "Classes/net/request/mail.h"
#include "Classes/net/request/store.h"
#include "Classes/net/request/troops.h"
#include "Classes/net/request/world.h"
#include "tests/net/ScriptedServer.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

using namespace request;

struct Case {
    // Wraps the call with its arguments, so that the table can be built before there is a
    // connection; the request is sent when the test invokes it.
    std::function<void()> ask;
    /// The name of the message that `ask` must send, then exactly the fields that it must contain.
    const char* sent;
};

// The values differ from one another, so that a mix-up of fields shows in the expected text: the
// key becomes bldID, the type bldType, the plot pos and the kind armyType.
Training training() {
    Training t;
    t.buildingKey = 423000007;
    t.buildingType = 423000;
    t.plot = 7;
    t.kind = 107000;
    t.count = 50;
    t.gold = 3;
    return t;
}

// A march that joins a rally goes out as marchType 4, with the rally's id as tarMarchID. The id is
// text here but a number in the message, hence 77 without quotes. The wait index is not set here
// and is sent as -1.
March march() {
    March m;
    m.tile = 500500;
    m.kind = March::JoinRally;
    m.rallyId = "77";
    m.troops = {{107000, 10}, {107001, 20}};
    return m;
}

// Zeros appear in the texts where the request sets the field explicitly; a field that was left
// alone is not printed. Some entries pin down a conversion: the price -5 for a tile is sent as
// gold 0, an item of 0 leaves the item out of a recall, and older chat lines from 45 run to 64,
// which makes 20 lines. An empty search text selects operation 31, a filled one 32.
const Case cases[] = {
    {[] { placeBuilding(423000, 7, 5, 32767, Finish::InTime); },
     "DceBaseModify type: 11 bldID: 0 bldType: 423000 armyType: 0 count: 0 pos: 7 gold: 5 itemID: 0 itemCount: 0 scienceID: 0 queueID: "
     "32767"},
    {[] { upgradeBuilding("31", 7, 90, 1, Finish::AtOnce); },
     "DceBaseModify type: 15 bldID: 31 bldType: 0 armyType: 0 count: 0 pos: 7 gold: 90 itemID: 0 itemCount: 0 scienceID: 0 queueID: 1"},
    {[] { reportBuilt("31", 423000007, 7, 0); },
     "DceBaseModify type: 13 bldID: 31 bldType: 423000007 armyType: 0 count: 0 pos: 7 gold: 0 itemID: 0 itemCount: 0 scienceID: 0 queueID: "
     "0"},
    {[] { moveBuilding("31", 9, 200032, 20); },
     "DceBaseModify type: 17 bldID: 31 bldType: 0 armyType: 0 count: 0 pos: 9 gold: 20 itemID: 200032 itemCount: 1 scienceID: 0 queueID: "
     "0"},
    {[] { collectOutput("31"); }, "DceBaseModify type: 21 bldID: 31"},
    {[] { boostOutputWithItem("31", 200501); }, "DceBaseModify type: 22 bldID: 31 itemID: 200501 itemCount: 1"},
    {[] { unlockTile(4, -5); }, "DceBaseModify type: 23 gold: 0 posID: 4"},
    {[] { speedUpForGold(1, 12); },
     "DceBaseModify type: 34 bldID: 0 bldType: 0 armyType: 0 count: 0 pos: 0 gold: 12 itemID: 0 itemCount: 1 scienceID: 0 queueID: 1"},
    {[] { allBuildings(); }, "DceBaseModify type: 81"},
    {[] { saveGuideStep(3070010); }, "DceBaseModify type: 82 guideStep: 3070010"},
    {[] { startResearch(221000, 4, Finish::InTime); },
     "DceBaseModify type: 41 bldID: 0 bldType: 0 armyType: 0 count: 0 pos: 0 gold: 4 itemID: 0 itemCount: 0 scienceID: 221000 queueID: 0"},
    {[] { researchStates(); }, "DceScienceLst"},
    {[] { trainSoldiers(training(), Finish::AtOnce); },
     "DceBaseModify type: 2 bldID: 423000007 bldType: 423000 armyType: 107000 count: 50 pos: 7 gold: 3 itemID: 0 itemCount: 0 scienceID: 0 "
     "queueID: 0"},
    {[] { dismissWounded(107000, 4); }, "DceBaseModify type: 6 armyType: 107000 count: 4"},
    {[] {
         // The second kind has a count of 0 and must be left out, so a single optArmy is expected.
         healWounded({{107000, 4}, {107001, 0}}, 8, Finish::InTime);
     },
     "DceBaseModify type: 51 gold: 8 optArmy { id: 107000 count: 4 }"},
    {[] { troopsAndResources(); }, "DceSynUserData"},
    {[] { changeToOwnedPortrait(3); }, "DcePlayerModify type: 2 gold: 0 itemID: 0 pic: 3"},
    {[] { switchNotice(1, false); }, "DcePlayerModify type: 62 pushSetting { id: 1 val: 0 }"},
    {[] { startMarch(march()); },
     "DceWorldOpt type: 21 gridID: 500500 marchUse { marchType: 4 waitTimeIdx: -1 tarMarchID: 77 army { armyID: 107000 count: 10 } army { "
     "armyID: 107001 count: 20 } }"},
    {[] {
         // The position in the list tells the resource, so the leading 0 must be sent to keep 900
         // in second place. The empty last argument adds no field.
         sendResources(8, "u2", {0, 900}, {});
     },
     "DceWorldOpt type: 21 gridID: 8 marchUse { marchType: 2 res: 0 res: 900 } tarUserID: \"u2\""},
    {[] { recallMarchWithItem("77", 0); }, "DceWorldOpt type: 24 marchID: 77"},
    {[] { tilesAround(3, 500, 1700000000); }, "DceWorldOpt type: 3 serverID: 3 gridID: 500 timeStamp: 1700000000"},
    {[] { removeFavourite(3, 500); }, "DceWorldOpt type: 53 serverID: 3 fPoint { gridID: 500 }"},
    {[] { incomingMarches(); }, "DceWorldPush type: 31"},
    {[] { createAlliance("Wolves", "Hi", 2, 200); },
     "DceAllianceOpt type: 11 base { name: \"Wolves\" abbrName: \"\" intro: \"Hi\" icon: 0 language: 2 } gold: 200"},
    {[] {
         // The titles are matched to ranks by position, so the empty ones in the middle have to be
         // sent too.
         changeAllianceRankTitles({"a", "", "", "", "e"});
     },
     "DceAllianceOpt type: 16 base { rankName: \"a\" rankName: \"\" rankName: \"\" rankName: \"\" rankName: \"e\" }"},
    {[] { playersToInvite("", 1, 1, {}); }, "DceAllianceOpt type: 31 page: 1 searchLang: 1 searchKey: \"\""},
    {[] { playersToInvite("An", 1, 2, {}); }, "DceAllianceOpt type: 32 page: 2 searchLang: 1 searchKey: \"An\""},
    {[] { acceptApplicant("u2", "12"); }, "DceAllianceOpt type: 23 tarUserID: \"u2\" mailID: 12"},
    {[] { request::sendMail("u2", "Bo", "Hello"); },
     "DceMailOpt type: 1 page: 0 mailGroup: 0 mailID: 0 tarUserID: \"u2\" tarUserName: \"Bo\" allianceID: 0 contents: \"Hello\""},
    {[] {
         deleteMails({"4", "5"});
     },
     "DceMailOpt type: 31 mailIDs: 4 mailIDs: 5"},
    {[] { sendLine(Channel::Country, LineKind::Ordinary, "hi", 0); }, "DceChat type: 0 subtype: 0 language: 0 content: \"hi\" sendtime: 0"},
    {[] { shareReport(LineKind::SharedReport, "won", 0, "9"); }, "DceChat type: 2 subtype: 4 language: 0 content: \"won\" mailID: 9"},
    {[] { olderChatLines(Channel::Alliance, 45); }, "DceChatRecord type: 2 startIndex: 45 endIndex: 64"},
    {[] { buyShopEntry(1, 12, 3); }, "DceBuyItem type: 1 shopId: 12 shopCnt: 3"},
    {[] { eventDetails("57"); }, "DceActivityRank type: 2 id: 57"},
    {[] { request::logout(); }, "DceLogout"},
};

class Requests : public Stage {};

TEST_F(Requests, ContainOnlyTheFieldsOfTheirOperation) {
    ScriptedServer peer;
    NetManager* link = NetManager::getInstance();
    link->StartConnect("127.0.0.1", peer.port());
    ASSERT_TRUE(peer.accept());
    // Takes the log-in line off the stream; readRequest() below expects messages.
    peer.readLine();
    // The peer's accept does not mean that the game has noticed the connection yet. Frames have to
    // run until it has, before the first request is made.
    ASSERT_TRUE(runUntil([&] { return link->isConnected(); }, 1000000));

    // These two requests have no content and must not be sent.
    deleteMails({});
    blockInChat("");
    // Requests are read strictly in the order in which they were made. One message too many, such
    // as from the two calls above, would be compared with the first entry and shift those after
    // it.
    for (const Case& c : cases) {
        c.ask();
        const ScriptedServer::Request sent = peer.readRequest();
        const std::string name = messageIds::nameOf(sent.id);
        const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(name);
        // Stops the test here, because the factory below needs a type. An id without a name ends
        // up here as well.
        ASSERT_TRUE(type) << "instead of " << c.sent;
        std::unique_ptr<google::protobuf::Message> message(
            google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
        ASSERT_TRUE(message->ParseFromString(sent.payload)) << name;
        const std::string fields = message->ShortDebugString();
        // A message without fields is expected as its bare name, without a trailing space, as with
        // DceLogout.
        EXPECT_EQ(name + (fields.empty() ? "" : " " + fields), c.sent);
    }
    // The link outlives this test but the peer does not; closing first keeps the end of the peer
    // from counting as a loss in a later test.
    link->CloseConnect();
}

}
}
