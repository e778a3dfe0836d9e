/*
 * Plays one continuous game against local servers, using the buttons, dialogs and map tiles on the
 * screen. The chapters run in a fixed order on one object, and each starts from what the earlier
 * ones left: buildings, soldiers, the alliance, m_field and m_spoils. chapter() skips the rest
 * after a fatal failure and otherwise compares client and server. Time passes in long frames
 * instead of real waiting. Near the end, the game and its servers start again from the saved file,
 * and the last chapter checks what has survived.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/QueueInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/events/threeDays/ActivityBoxLastWishes.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"
#include "Classes/view/popup/lord/research/SciencePopupViews.h"
#include "Classes/view/popup/world/tiles/WildMonsterPopUp.h"
#include "engine/device/Files.h"
#include "server/alliance/Alliances.h"
#include "server/chat/Chat.pb.h"
#include "server/world/World.pb.h"
#include "tests/support/Facts.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {
constexpr int collegePlot = 13, barracks = 423000006, college = 403000013;
// loadOfMilitia is the wood that one soldier brings home, and minute is in seconds.
constexpr int militia = 107000, masonry = 700100, loadOfMilitia = 10, speedUp = 200203, minute = 60;
constexpr const char *alliance = "(IRO) Iron Oath", *greeting = "Well met, friends", *weakestMonster = "700001";

/// Plays a new player's first day with taps and keys only. The test gives the player nothing, but advances the clock.
class LongGame : public RoadStage {
public:
    LongGame() { startAnew(); }

    /// Runs a part of the day, unless an earlier part has failed, then compares the client's state with the server's.
    void chapter(const char* title, void (LongGame::*play)()) {
        // A failed ASSERT leaves only the function that contains it, so each chapter has to ask
        // whether an earlier one failed.
        if (HasFatalFailure()) return;
        SCOPED_TRACE(title);
        (this->*play)();
        if (HasFatalFailure()) FAIL() << "the screen shows: " << screenText();
        // An empty string means no differences. This check is not fatal, so later chapters still
        // run after a mismatch.
        EXPECT_EQ(differences(factsInGame(), factsOnServer(player())), "");
    }

    void followsTheTutorial() {
        ASSERT_TRUE(enterCity());
        ASSERT_TRUE(eventually([] { return guide()->isInTutorial(); }));
        followPointer();
        goHome();
        // Later chapters need this result: without soldiers there is nobody to send to the field
        // or the monster.
        EXPECT_EQ(buildings()->getMainCityLv(), 2);
        EXPECT_GT(soldiersAtHome(), 0);
    }

    void buildsACollege() {
        ASSERT_TRUE(tapBuilding(collegePlot));
        ASSERT_TRUE(pressText("Build"));
        // Shows that the order occupies the builders, so the college is really under construction
        // before the clock moves.
        EXPECT_FALSE(QueueController::find(QueueController::builders)->isFree());
        waitFor(1 * minute);
        EXPECT_EQ(factsInGame()["building " + std::to_string(college)], 1);
    }

    void trains() {
        const int before = soldiersAtHome();
        ASSERT_TRUE(orderRecruits());
        // Takes the number from the server's record of the order, so the test need not know how
        // many recruits the screen proposes.
        const int ordered = player().army[militia].train();
        ASSERT_GT(ordered, 0);
        waitFor(5 * minute);
        ASSERT_TRUE(tapBuilding(barracks));
        EXPECT_EQ(soldiersAtHome(), before + ordered);
    }

    void researches() {
        ASSERT_TRUE(tapBuilding(college));
        ASSERT_TRUE(pressText("Research"));
        // Checks the view before the next line uses the pointer. The same is done for the popup
        // below.
        ASSERT_TRUE(top<ScienceListView>());
        ASSERT_TRUE(press(top<ScienceListView>()->getGuideNode("SC2", std::to_string(masonry))));
        ASSERT_TRUE(top<SciencePopupNewView>());
        ASSERT_TRUE(press(top<SciencePopupNewView>()->getGuideNode(masonry)));
        goHome();
        waitFor(10 * minute);
        EXPECT_EQ(research()->getScienceLevel(masonry), 1);
    }

    void joinsAnAlliance() {
        ASSERT_TRUE(press(hud()->m_alliance));
        ASSERT_TRUE(pressText("Find an alliance"));
        ASSERT_TRUE(pressText(alliance));
        ASSERT_TRUE(pressText("Join"));
        expectMember();
        goHome();
    }

    void sendsGatherers() {
        ASSERT_TRUE(goToWorld());
        // Remembers the field, because losesTheConnection() looks for the soldiers there.
        m_field = nearest(ResourceFieldTile, [](const WorldCityInfo& tile) { return tile.resourceType == int(ResourceType::Wood); });
        tapTile(m_field);
        ASSERT_TRUE(choose(ButtonOccupy));
        ASSERT_TRUE(setOut());
        // Everyone must have left. awaitTheSoldiers() recognises the return by soldiers being at
        // home again.
        EXPECT_EQ(soldiersAtHome(), 0);
        // This is fatal because the next chapter reads the first march without checking that there
        // is one.
        ASSERT_EQ(world()->getCurrentMarchCount(), 1);
    }

    /// Loses the connection during the march, which reaches its field before the player logs in again.
    void losesTheConnection() {
        // Reads the arrival time while the march is still known to be under way.
        const int arrival = world()->marches.begin()->second.et;
        servers.game().closeConnections();
        ASSERT_TRUE(eventually([this] { return question() == lang(texts::connectionLost); }));
        // One frame leads to a second after the arrival. With 60 seconds left, it lasts 61. Only
        // then does confirm() answer the question, so the client cannot have seen the arrival
        // itself.
        frames(1, static_cast<float>(arrival + 1 - now()));
        confirm();
        // The client can learn of the stationed soldiers only from the state it gets after logging
        // in again.
        ASSERT_TRUE(eventually([this] { return world()->findStationed(m_field); }));
        rest();
        EXPECT_TRUE(map());
    }

    void bringsTheWoodHome() {
        // Both values are read before the return: the wood is about to grow, and the soldiers will
        // no longer count as marching.
        const int wood = data()->resourceInfo.wood, soldiers = player().army[militia].march();
        ASSERT_TRUE(awaitTheSoldiers());
        rest();
        // Every soldier comes back fully loaded, so 20 soldiers would add 200 wood.
        EXPECT_EQ(data()->resourceInfo.wood, wood + soldiers * loadOfMilitia);
        EXPECT_EQ(world()->getCurrentMarchCount(), 0);
    }

    void fightsAMonster() {
        const int stamina = world()->stamina, wood = data()->resourceInfo.wood;
        tapTile(nearest(FieldMonsterTile, [](const WorldCityInfo& tile) { return tile.monsterId == weakestMonster; }));
        ASSERT_TRUE(shown<WildMonsterPopUp>());
        ASSERT_TRUE(press(shown<WildMonsterPopUp>()->getGuideNode()));
        ASSERT_TRUE(setOut());
        EXPECT_LT(world()->stamina, stamina);
        ASSERT_TRUE(awaitTheSoldiers());
        EXPECT_EQ(player().of<kept::Home>().highest_monster(), 1);
        // The gain in wood since the start of the chapter counts as the spoils. openReport() later
        // looks for this number in the report.
        m_spoils = data()->resourceInfo.wood - wood;
        EXPECT_GT(m_spoils, 0);
        goHome();
    }

    void readsTheReport() {
        // Must be read before the report is opened, since opening it lowers the number by one.
        const int unread = data()->unreadMail[ReportPage];
        // openReport() has its own ASSERT lines, which end only that function. This macro ends the
        // chapter as well.
        ASSERT_NO_FATAL_FAILURE(openReport());
        EXPECT_EQ(data()->unreadMail[ReportPage], unread - 1);
        goHome();
    }

    void chats() {
        ASSERT_TRUE(press(hud()->m_chatBG));
        write(greeting);
        ASSERT_TRUE(pressText("Send"));
        EXPECT_TRUE(shows(greeting));
        // Exactly one line, so the message was neither lost nor stored twice.
        EXPECT_EQ(greetingsOnServer(), 1);
        goHome();
    }

    void buys() {
        // The gold comes from the client and is later compared with the server's, so the two must
        // already agree here.
        const int gold = data()->playerInfo.gold, held = player().items[speedUp];
        ASSERT_TRUE(press(hud()->m_store));
        ASSERT_TRUE(pressText("Store"));
        // The price is pressed twice, yet the result must be a single purchase: 80 gold less and
        // one item more.
        ASSERT_TRUE(pressText("80"));
        ASSERT_TRUE(pressText("80"));
        EXPECT_EQ(player().gold, gold - 80);
        EXPECT_EQ(player().items[speedUp], held + 1);
        goHome();
    }

    /// In the event for new players, claims the reward for joining an alliance.
    void claimsAnEventsReward() {
        const int gold = data()->playerInfo.gold;
        ASSERT_TRUE(openFirstDays());
        ASSERT_TRUE(pressText(lang(texts::claimQuestReward)));
        // The reward is 100 gold, checked on the server and not just on the screen.
        EXPECT_EQ(player().gold, gold + 100);
        EXPECT_TRUE(shows("Claimed"));
        goHome();
    }

    /// Quits while recruits are being trained, then restarts the game and the servers. The servers continue from their saved file.
    void quitsAndComesBack() {
        ASSERT_TRUE(orderRecruits());
        // Taken while the recruits are in training, so the comparison after the restart covers an
        // unfinished order too.
        const Facts before = factsInGame();
        pressBack();
        rest();
        ASSERT_TRUE(dialog());
        // The button is found by the dialog's own title for it, so the test does not depend on the
        // wording.
        tap(findText(dialog(), dialog()->getYesTitle()));
        ASSERT_TRUE(Director::getInstance()->isEnded());
        quit();

        // The servers must run before the client enters the city. They use the same file name as
        // the first time and so find the saved world.
        startAnew();
        defaults()->reload();
        ASSERT_TRUE(enterCity());
        rest();
        // A returning player must not be led through the tutorial again.
        EXPECT_FALSE(guide()->isInTutorial());
        goHome();
        EXPECT_EQ(differences(factsInGame(), before), "");
    }

    void findsEverythingAgain() {
        expectMember();
        ASSERT_NO_FATAL_FAILURE(openReport());
        goHome();
        ASSERT_TRUE(press(hud()->m_chatBG));
        EXPECT_TRUE(shows(greeting));
        goHome();
        ASSERT_TRUE(openFirstDays());
        EXPECT_TRUE(shows("Claimed"));
        // "Claim" is also the beginning of "Claimed", so this works only because shows() compares
        // whole texts.
        EXPECT_FALSE(shows("Claim"));
        goHome();

        // The order dates from before the restart. Its number is read before the wait, while it is
        // still in training.
        const int soldiers = soldiersAtHome(), ordered = player().army[militia].train();
        waitFor(5 * minute);
        ASSERT_TRUE(tapBuilding(barracks));
        // Without this, a lost order would give 0 and the next comparison would hold anyway.
        EXPECT_GT(ordered, 0);
        EXPECT_EQ(soldiersAtHome(), soldiers + ordered);
    }

private:
    static UIComponent* hud() { return UIComponent::getInstance(); }

    /// Starts new servers, with the saved world if there is one.
    void startAnew() {
        server::LocalServers::Options options;
        // The name is the same at every start, which is what lets the second start continue the
        // first one's world.
        options.file = Files::shared()->getWritablePath() + "realm";
        options.newPlayer = true;
        startServers(options);
        servers.serveNamedCommands();
        // The address belongs to the servers just started, so it has to be set at every start.
        Settings::set("web", servers.web().address());
    }

    // Lets the whole time pass in a single frame. It ends at home, so the caller has to open again
    // whatever it needs next.
    void waitFor(int seconds) {
        frames(1, static_cast<float>(seconds));
        rest();
        rest();
        goHome();
    }

    // Advances a minute at a time and stops at the first return, or gives up after 30 minutes and
    // returns false. It needs a home without soldiers at the start, or it returns at once.
    bool awaitTheSoldiers() {
        constexpr int mostMinutes = 30;
        for (int count = 0; count < mostMinutes && !soldiersAtHome(); ++count) {
            frames(1, minute);
            rest();
        }
        return soldiersAtHome() > 0;
    }

    /// Taps "Train" in the ring of buttons, then on the screen that it opens.
    bool orderRecruits() { return tapBuilding(barracks) && pressText("Train") && pressText("Train"); }

    void openReport() {
        ASSERT_TRUE(press(hud()->m_mailBG));
        ASSERT_TRUE(pressText("Monster report"));
        const MailInfo* mail = mailbox()->findByType(MailInfo::Monsters);
        ASSERT_TRUE(mail);
        // The client's mail id is the server's key in text form. at() throws if the server has no
        // such mail.
        EXPECT_FALSE(player().mails.at(std::stoi(mail->uid)).unread());
        EXPECT_TRUE(shows(CCCommonUtils::getNameById(weakestMonster) + " Lv.1"));
        EXPECT_TRUE(shows(std::to_string(m_spoils)));
    }

    // The first operand keeps the second from using a null pointer when the box is not shown.
    bool openFirstDays() { return shown<ActivityBoxLastWishes>() && press(shown<ActivityBoxLastWishes>()->getParent()); }

    void expectMember() {
        EXPECT_EQ(nameWithAlliance(ownAlliance().name, ownAlliance().abbr, " "), alliance);
        servers.game().changeRealm([](server::Realm& realm) {
            const kept::Alliance* own = server::alliances::allianceOf(realm, server::LocalServers::uid);
            // Without an alliance on the server, "none" makes the comparison fail with a readable
            // message instead of using a null pointer.
            EXPECT_EQ(own ? own->base().name() : "none", ownAlliance().name);
        });
    }

    int greetingsOnServer() {
        int count = 0;
        servers.game().changeRealm([&](server::Realm& realm) {
            // The lines are stored under the alliance's id. If there are none yet, operator[] adds
            // an empty entry and the count is 0.
            const DsePushChat& lines = (*realm.of<kept::Channels>().mutable_lines())[std::stoi(ownAlliance().uid)];
            for (const ExChatInfo& line : lines.infos()) count += line.content() == greeting;
        });
        return count;
    }

    // sendsGatherers() sets m_field and fightsAMonster() sets m_spoils. Both keep their values
    // across the restart, because the test object lives on.
    int m_field = -1, m_spoils = 0;
};

// This is one test and not fifteen, because each chapter needs the state left by those before it.
// Keep the order when adding one.
TEST_F(LongGame, NewPlayersFirstDaySucceeds) {
    chapter("tutorial", &LongGame::followsTheTutorial);
    chapter("building", &LongGame::buildsACollege);
    chapter("training", &LongGame::trains);
    chapter("research", &LongGame::researches);
    chapter("alliance", &LongGame::joinsAnAlliance);
    chapter("setting out", &LongGame::sendsGatherers);
    chapter("lost connection", &LongGame::losesTheConnection);
    chapter("gathering", &LongGame::bringsTheWoodHome);
    chapter("monster", &LongGame::fightsAMonster);
    chapter("report", &LongGame::readsTheReport);
    chapter("chat", &LongGame::chats);
    chapter("store", &LongGame::buys);
    chapter("event", &LongGame::claimsAnEventsReward);
    chapter("restart", &LongGame::quitsAndComesBack);
    chapter("afterwards", &LongGame::findsEverythingAgain);
}

}
}
