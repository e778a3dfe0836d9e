/*
 * Feeds server messages, written out in protobuf's text format, to the client's mail code and
 * checks what it makes of them. The first test decodes single mails into dictionaries. The others
 * pass whole answers and pushes to the mailbox, then read its mails, unread counts and dialog
 * lines. Messages fed within one test build on each other, so their ids and their order matter.
 * The player of the fixture has a fixed uid and name, which lets tests tell the player's own lines
 * from a partner's.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseMailOpt.pb.h"
#include "DseMailPush.pb.h"
#include "tests/support/Answers.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

struct MailAnswers : Answers {
    MailAnswers() {
        // Lines written by "me" count as the player's own. Such lines carry no name in these
        // messages, so a test below expects the name Ann from here.
        player.uid = "me";
        player.name = "Ann";
    }
    static Ref<Dictionary> decode(const std::string& mail, bool withContents = true) {
        Dictionary* row = Dictionary::create();
        ReceiveUtil::parseMailInfo(read<ExMail>(mail), row, withContents);
        return row;
    }
    // Joins the lines in their stored order. With texts of one character, a gap, a duplicate or a
    // wrong order shows at once, as in "zabcd".
    static std::string lines(const MailInfo& mail) {
        std::string text;
        for (unsigned i = 0; i < mail.dialogs->count(); ++i) text += mail.dialogs->at<MailDialogInfo>(i)->contents;
        return text;
    }
    // Builds one line of a chatMail. The space at the end lets several calls be joined, and the
    // text must not contain a single quote, which would end the string early.
    static std::string line(const char* who, const char* text) {
        return "content { userID: '" + std::string(who) + "' chat { content: '" + text + "' } } ";
    }
    PlayerInfo& player = data()->playerInfo;
    MailController* box = mailbox();
};

TEST_F(MailAnswers, EachKindOfMailHasItsOwnFields) {
    useTable("watch", R"(<row id="417001" para2="3|7"/><row id="417002" para2="12|11|10"/>)");
    // Stays open at the end on purpose: each case appends the level and the closing brace. Level 1
    // must reveal the troops but neither fort nor resource, level 2 both. The first user's 3
    // troops are the defence, the second user's 2 are the reinforcement, and the empty army adds
    // no entry.
    const std::string scouted =
        "type: 7 detectMail { ptType: 1 grid: 9 hasRes: [1, 2] user { army { armyID: 5 leftCnt: 3 } army {} "
        "trap { armyID: 6 leftCnt: 4 } } user { army { armyID: 5 leftCnt: 2 } } watchLv: ";
    // Some cases fix rules that are easy to miss. The position in a resource list is the type, and
    // zeros are dropped, so [0, 500] gives type 1 with 500. Two battle resources give an empty
    // list, while three give an entry each, the last one first. The effect value -2.9 loses its
    // fraction and becomes -2. A value of "null" means that the key holds no object.
    const struct {
        const char* key;
        std::string mail, value;
    } cases[] = {
        {"type", "type: 1", "10"},
        {"status", "unRead: 3", "0"},
        {"rewardId", "reward { money: 100 item { id: 7 count: 2 } }", "7,7,2|5,0,100"},
        {"titleargs", "type: 2 subType: 5", "null"},
        {"collect", "type: 9 id: 4 alnTradeMail { content { name: 'B' resCnt: [0, 500] } }",
         "[{uid=4 fromName=B pic=g044 alliance= traderAlliance= level=1 pointId=0 createTime=0 reward=[{type=1 value=500}]}]"},
        {"contents", "type: 8 detectedMail { name: 'Tom' }", "Tom"},
        {"contents", "type: 8 detectedMail { name: 'Tom' alnAbbrName: 'ABC' }", "(ABC)Tom"},
        {"reward", "type: 6 battleMail { atkRst { res: [100, 200] } }", "[]"},
        {"reward", "type: 6 battleMail { atkRst { res: [100, 200, 300] } }", "[{value=300 type=2} {value=200 type=1} {value=100 type=0}]"},
        {"winner", "type: 6 battleMail { atkPlayer { user { userID: 'a' } } }", "null"},
        {"atkWarEffect", "type: 6 battleMail { atkPlayer { addProp { effid: 3 value: -2.9 } } }", "[{3=-2}]"},
        {"defence", scouted + "1 }", "{total=3 arms=[{id=5 num=3}]}"},
        {"fort", scouted + "1 }", "null"},
        {"resource", scouted + "1 }", "null"},
        {"fort", scouted + "2 }", "{total=4 fortsarray=[{id=6 num=4}]}"},
        {"resource", scouted + "2 }", "{cityDefValue=0 cityDefMax=0 isResourceShieldState=0 wood=1 food=2}"},
        {"reinforcetotal", scouted + "2 }", "2"},
    };
    for (const auto& each : cases) EXPECT_EQ(show(decode(each.mail)->objectForKey(each.key)), each.value) << each.mail << " " << each.key;

    // The message has time 1 before time 2, so the client must reverse the entries.
    const Ref<Dictionary> gathered = decode("type: 5 resourceMail { content { time: 1 } content { time: 2 } }");
    EXPECT_EQ(gathered->arrayForKey("collect")->dictAt(0)->intForKey("createTime"), 2) << "the newest report is first";
    EXPECT_FALSE(decode("type: 5", false)->has("collect"));
    // Hunts keep the order of the message. What counts is whether killMonster is present, not its
    // value: an explicit false sets the key, a missing field does not.
    const Ref<Dictionary> hunts = decode("type: 3 monsterMail { content { killMonster: false } content {} }");
    EXPECT_TRUE(hunts->arrayForKey("monster")->dictAt(0)->has("killmonster"));
    EXPECT_FALSE(hunts->arrayForKey("monster")->dictAt(1)->has("killmonster"));
}

TEST_F(MailAnswers, FillTheMailbox) {
    RecordedNotifications recorded{"mailListChange"};
    feed<DseMailOpt>("type: 11 ret: 0 mail { id: 1 type: 2 } mail { id: 2 type: 6 } unread: [3, 0]");
    EXPECT_EQ(recorded.take(), "mailListChange{group=0}");
    // A later page is added to the mails already held, whereas a first page with mails replaces
    // them, as the end of this test shows.
    feed<DseMailOpt>("type: 11 ret: 0 page: 2 mailGroup: 1 mail { id: 3 type: 6 time: 9 } unread: [1, 2, 3]");
    EXPECT_EQ(recorded.take(), "mailListChange{group=1 add=1}");
    EXPECT_EQ(data()->unreadMail[2], 3);
    feed<DseMailOpt>("type: 11 ret: 0");
    EXPECT_EQ(box->mails.size(), 3u) << "an empty first page replaces nothing";
    ASSERT_EQ(box->getMailListByPageType(ReportPage)->count(), 2u);
    // Mails 2 and 3 are reports. Mail 3 has time 9 and mail 2 has no time, so the newer one comes
    // first.
    EXPECT_EQ(box->getMailListByPageType(ReportPage)->stringAt(0), "3");

    // This answer fills in the contents of mails that the client already holds. Mail 2 is
    // completed, but the unknown mail 9 must not be added.
    feed<DseMailOpt>("type: 12 ret: 0 mail { id: 2 type: 6 battleMail { grid: 77 } } mail { id: 9 type: 6 }");
    EXPECT_TRUE(box->find("2")->contentFetched);
    EXPECT_EQ(box->find("2")->pointId, 77);
    EXPECT_EQ(box->find("9"), nullptr);

    feed<DseMailOpt>("type: 25 ret: 0 mail { id: 1 reward { money: 5 } }");
    EXPECT_EQ(player.gold, 5);
    EXPECT_FALSE(box->find("1")->hasReward());

    box->opMailUids = {"2", "3"};
    feed<DseMailOpt>("type: 31 ret: 0");
    EXPECT_EQ(box->mails.size(), 3u) << "the answer to another deletion leaves the chosen mails alone";
    feed<DseMailOpt>("type: 11 ret: 0 mail { id: 8 }");
    EXPECT_EQ(box->mails.size(), 1u);
}

TEST_F(MailAnswers, AnApplicationWaitsForAnAnswer) {
    for (const int type : {MailInfo::AllianceApplication, MailInfo::AllianceInvitation}) {
        const std::string mail = " ret: 0 mail { id: 4 senderID: 'cy' senderName: 'Cy' type: " + std::to_string(type) + " }";
        feed<DseMailOpt>("type: 11" + mail);
        feed<DseMailOpt>("type: 12" + mail);
        EXPECT_EQ(box->find("4")->deal, 0);
        EXPECT_EQ(box->find("4")->applicantId, "cy");
        EXPECT_EQ(box->find("4")->fromName, "Cy");
    }
}

TEST_F(MailAnswers, ConversationsGrowAtBothEnds) {
    // Of the two pushed lines, only the last one is stored. The line "a" comes later with a page
    // of older lines.
    feed<DseMailPush>("mail { id: 4 type: 0 senderID: 'bob' unRead: 1 chatMail { " + line("bob", "a") + line("bob", "c") + "} }");
    MailInfo* talk = box->findConversation("bob", true);
    ASSERT_TRUE(talk);
    EXPECT_EQ(lines(*talk), "c");
    EXPECT_TRUE(talk->isUnread());
    // The answer to the player's own letter appends its line at the end, and finds the
    // conversation although the line was not written by the partner.
    feed<DseMailOpt>("type: 1 ret: 0 mail { id: 4 type: 0 senderName: 'Bob' chatMail { frdID: 'bob' " + line("me", "d") + "} }");
    EXPECT_EQ(lines(*talk), "cd");
    EXPECT_EQ(talk->dialogs->at<MailDialogInfo>(1)->fromName, "Ann");
    talk->contentFetched = true;
    // Older lines go in front of those already held: "ab" before "cd".
    feed<DseMailOpt>("type: 14 ret: 0 mail { id: 4 type: 0 chatMail { " + line("me", "a") + line("bob", "b") + "} }");
    EXPECT_EQ(lines(*talk), "abcd");
    feed<DseMailOpt>("type: 14 ret: 0 mail { id: 4 type: 0 chatMail { " + line("bob", "z") + line("me", "a") + "} }");
    EXPECT_EQ(lines(*talk), "zabcd") << "a line on two pages is stored once";
    feed<DseMailOpt>("type: 14 ret: 0 mail { id: 4 type: 0 chatMail { " + line("me", "a") + line("bob", "b") + "} }");
    EXPECT_EQ(lines(*talk), "zabcd") << "the page begins after the oldest line";
    for (const int type : {MailInfo::AllianceLetter, MailInfo::AllianceConversation}) {
        feed<DseMailPush>(text::format("mail { id: %d type: %d senderID: 'eve%d' unRead: 1 chatMail { ", 20 + type, type, type) +
                          line("eve", "Hi") + "} }");
        ASSERT_TRUE(box->find(std::to_string(20 + type)));
        EXPECT_EQ(lines(*box->find(std::to_string(20 + type))), "Hi") << type;
        // Removed again so that the count of mails further down stays right.
        box->mails.erase(std::to_string(20 + type));
    }
    feed<DseMailOpt>("type: 14 ret: 0 mail { id: 9 type: 6 }");
    feed<DseMailPush>("mail { id: 10 type: 0 senderID: 'mute' }");
    EXPECT_EQ(box->mails.size(), 1u) << "an unknown report and a letter without lines are not stored";

    feed<DseMailPush>("mail { id: 5 type: 3 time: 1 monsterMail { content { grid: 1 } } }");
    feed<DseMailPush>("mail { id: 6 type: 3 time: 2 monsterMail { content { grid: 2 } } }");
    EXPECT_EQ(box->mails.size(), 2u) << "all hunts share one mail";
    // The second hunt is merged into mail 5, with the newest entry in front. The cast to a
    // reference throws if mail 5 is of another class.
    EXPECT_EQ(dynamic_cast<MailMonsterCellInfo&>(*box->find("5")).monsters->at<MailMonsterInfo>(0)->pointIndex, 2);
}

TEST_F(MailAnswers, ABegunConversationShowsThePartnersPortrait) {
    // The only line is the player's own, so the portrait has to come from frdPic.
    feed<DseMailOpt>("type: 1 ret: 0 mail { id: 4 type: 0 chatMail { frdID: 'bob' frdPic: 3 " + line("me", "a") + "} }");
    ASSERT_TRUE(box->find("4"));
    EXPECT_EQ(box->find("4")->pic, CCCommonUtils::getPicByIndex(3));
}

TEST_F(MailAnswers, OnlyAnOpeningConversationReplacesItsLines) {
    ASSERT_TRUE(logIn());
    feed<DseMailPush>("mail { id: 4 type: 0 senderID: 'bob' unRead: 1 chatMail { " + line("bob", "b") + "} }");
    // Both passes receive the same page. While eve's conversation is opening, bob's line "b" gets
    // the older "a" in front. While bob's own is opening, the page replaces "ab" and leaves "a".
    for (const auto& [opened, left] : {std::pair("eve", "ab"), {"bob", "a"}}) {
        MailInfo* talk = box->findConversation("bob", true);
        ASSERT_TRUE(talk);
        box->openMailDialogViewFirst(opened, opened);
        feed<DseMailOpt>("type: 14 ret: 0 mail { id: 4 type: 0 chatMail { " + line("bob", "a") + "} }");
        EXPECT_EQ(lines(*talk), left) << opened;
    }
}

TEST_F(MailAnswers, ReadingAMailCallsBackWithItsContents) {
    ASSERT_TRUE(logIn());
    EXPECT_EQ(ask<DseMailOpt>("type: 13 ret: 0"), "1");
    // Compares just the first 13 characters, the length of the expected text, so further fields do
    // not matter.
    EXPECT_EQ(ask<DseMailOpt>("type: 15 ret: 0 mail { id: 3 type: 8 detectedMail { name: 'Tom' } }").substr(0, 13), "{type=8 uid=3");
    EXPECT_EQ(ask<DseMailOpt>("type: 14 ret: 10000"), "no answer");
}

}
}
