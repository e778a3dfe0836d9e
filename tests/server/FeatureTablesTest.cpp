/*
 * Registers a complete small feature, with a command, a tick and two pushes, and plays it through
 * client and server together. Static objects add the handlers; the handlers change player and
 * realm, and hear() records the pushes that reach the client. The tests then cover the normal
 * course, refusals, text filled into replies and events that fall before the log-in.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/CommandBase.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/answerOf.h"
#include "server/Commands.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

// A small feature for the test: a wager costs gold at once and ends after a minute. Its record is a message type that no other feature
// stores.
using Wager = ExState;
constexpr int stake = 100, minute = 60;

// Changes player and realm and queues a push before it may refuse, so a refusal has something of
// each kind to undo. In the reply the placeholders are filled from the state after the stake:
// "Rowan 4900" and the end time.
std::string placeWager(server::Session& session, Dictionary* params) {
    session.player().gold -= stake;
    session.player().of<Wager>().set_endtime(int(clock::seconds()) + minute);
    session.realm().of<Wager>().set_val(session.realm().of<Wager>().val() + 1);
    session.pushNamed("test.placed", "{}");
    return params->has("unfair") ? server::Command::refusal(111) : R"({"text": "${name} ${gold} ${now+60}"})";
}

void endWager(server::Session& session) {
    Wager& wager = session.player().of<Wager>();
    // The first condition skips players without a wager, whose end time would otherwise read as
    // long past.
    if (!wager.has_endtime() || wager.endtime() > clock::seconds()) return;
    // Clearing the record keeps the next tick from paying again.
    wager.Clear();
    session.player().gold += 2 * stake;
    // Comes after the payment so that the push carries the new gold.
    session.pushNamed("test.won", R"({"gold": ${gold}})");
}

const server::Command s_placing("test.wager", placeWager);
const server::OnTick s_ending(endWager);

std::vector<std::string> s_heard;
// A push without gold adds nothing to its name, so the two read "test.placed" and "test.won5100".
void hear(Dictionary* push) { s_heard.push_back(push->stringForKey("cmd") + push->dictForKey("params")->stringForKey("gold")); }
const PushEntry s_pushes[] = {{"test.placed", hear}, {"test.won", hear}};

class FeatureTables : public GameStage {
protected:
    // The list outlives a single test, so each one must start with it empty.
    void SetUp() override { s_heard.clear(); }
    /// Returns the text of the reply, or "refused".
    std::string wager(bool isFair = true) {
        std::string outcome;
        auto* command = new CommandBase("test.wager");
        if (!isFair) command->putParam("unfair", 1);
        command->setCallback(Callback::create([&outcome](Object* result) {
            // A refusal brings no dictionary as data, which makes the cast null.
            auto* answer = dynamic_cast<Dictionary*>(static_cast<NetResult*>(result)->getData());
            outcome = answer ? answer->stringForKey("text") : "refused";
        }));
        command->sendAndRelease();
        // The callback fills the outcome during these frames; without an answer it stays empty,
        // which differs from "refused".
        frames(2);
        return outcome;
    }
};

TEST_F(FeatureTables, CommandIsAnsweredAndATickPushesItsEnd) {
    ASSERT_TRUE(logIn());
    settle();
    const std::int64_t end = clock::seconds() + minute;
    // The clock may pass into the next second before the server handles the command, so either end
    // is right. Advancing by a minute and one second covers both.
    EXPECT_THAT(wager(), testing::AnyOf("Rowan 4900 " + std::to_string(end), "Rowan 4900 " + std::to_string(end + 1)));
    clock::advance(minute + 1);
    ASSERT_TRUE(eventually([] { return s_heard.size() == 2; }));
    EXPECT_THAT(s_heard, testing::ElementsAre("test.placed", "test.won5100"));
}

TEST_F(FeatureTables, RefusalUndoesAllChanges) {
    ASSERT_TRUE(logIn());
    settle();
    // Here the handler itself refuses after making its changes; the next wager is fair and is
    // refused through refuseNext.
    EXPECT_EQ(wager(false), "refused");
    servers.game().refuseNext("test.wager", 111);
    EXPECT_EQ(wager(), "refused");
    EXPECT_EQ(player().gold, 5000);
    EXPECT_FALSE(player().of<Wager>().has_endtime());
    servers.game().changeRealm([](server::Realm& realm) { EXPECT_EQ(realm.of<Wager>().val(), 0); });
    EXPECT_THAT(s_heard, testing::IsEmpty());
}

TEST_F(FeatureTables, NamesMayContainSpecialCharacters) {
    // Quotes and a backslash would break unescaped JSON, and ${gold} must stay text instead of
    // being filled in.
    const std::string name = R"(Ann "the \ Axe" ${gold})";
    servers.game().changeRealm([&](server::Realm& realm) {
        kept::Alliance& alliance = *realm.of<kept::Alliances>().mutable_all(0);
        for (ExLiteUser& member : *alliance.mutable_members()) member.set_nickname(name);
        // Rowan joins after the renaming and so keeps his own name. The other members share one,
        // which the set below reduces to a single entry.
        server::alliances::admit(realm, alliance, server::alliances::lordOf(realm.players.at(server::LocalServers::uid)));
    });
    ASSERT_TRUE(logIn());
    settle();
    std::set<std::string> names;
    auto* command = new CommandBase("al.donate.rank.today");
    command->setCallback(Callback::create([&names](Object* result) {
        const Dictionary* answer = answerOf(result);
        const Array* rows = answer ? answer->arrayForKey("donateRank") : nullptr;
        // Ends at the first index without a dictionary.
        for (long i = 0; rows && rows->dictAt(i); ++i) names.insert(rows->dictAt(i)->stringForKey("name"));
    }));
    command->sendAndRelease();
    frames(2);
    EXPECT_THAT(names, testing::ElementsAre(name, "Rowan"));
}

TEST_F(FeatureTables, EventsDuringAnAbsenceAreInTheLogInState) {
    // An end time of 1 is long past, so the wager is won before the client sees any state. No
    // stake was paid here, hence 5000 + 200 = 5200.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.of<Wager>().set_endtime(1); });
    ASSERT_TRUE(logIn());
    EXPECT_EQ(data()->playerInfo.gold, 5200);
    settle();
    EXPECT_THAT(s_heard, testing::IsEmpty()) << "the event was pushed, too";
}

}
}
