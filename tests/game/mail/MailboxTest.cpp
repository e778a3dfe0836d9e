/*
 * Feeds hand-written server answers to the mail controller and the mail commands, then checks the
 * mailbox state they leave behind. Answers are written as JSON with single quotes, turned into
 * dictionaries, and passed either straight to the controller or through a new command's answer
 * handler. The mails found afterwards in the shared controller show whether an answer was stored,
 * merged into an existing mail or ignored. Order matters in many tests, because a later answer
 * works on the mails that earlier ones left.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/command/mail/ChatRoomCommands.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/MonsterSearchResultInfo.h"
#include "engine/device/Json.h"
#include "tests/support/Answers.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

struct Mailbox : Answers {
    // Answers and rooms below use the uid "me" for the player, so it has to be set before a test
    // adds a mail.
    Mailbox() { data()->playerInfo.uid = "me"; }
    // Each apostrophe becomes a double quote, so a value cannot contain one. The text must be a
    // JSON object at the top level, because the cast is unchecked.
    static Dictionary* json(std::string text) {
        std::replace(text.begin(), text.end(), '\'', '"');
        return static_cast<Dictionary*>(Json::parse(text).toObject());
    }
    /// Passes an answer to a new command; false if the command does not accept it.
    static bool answer(CommandBase* command, const std::string& name, const std::string& params) {
        return adopt(command)->handleRecieve(json("{'cmd':'" + name + "','params':" + params + "}"));
    }
    // The braces are added here, so callers pass bare pairs such as 'uid':'1','type':5.
    MailInfo* add(const std::string& fields) { return box->addMail(json("{" + fields + "}"), false, false); }
    MailController* box = mailbox();
};

TEST_F(Mailbox, EachKindGetsItsTabAndTitle) {
    // Titles come from different places. With chats 'a' and 'b' the second one gives "[To all] b",
    // and the gift text 105551|Bo|ABC|Axe|5 uses its second and third fields for "(ABC)Bo".
    const struct {
        std::string fields;
        int office, tab;
        std::string title;
    } cases[] = {
        {"'type':0,'contents':'Hi'", 4, MailInfo::PersonalTab, "Hi"},
        {"'type':0,'chats':[{'contents':'a'},{'type':1,'contents':'b'}]", 2, MailInfo::ModeratorTab, "[To all] b"},
        {"'type':5", 0, MailInfo::SystemTab, "Lv.1 " + CCCommonUtils::getResourceProductByType(1)},
        {"'type':6,'contents':{'atkName':'Bo','win':0}", 0, MailInfo::ReportTab,
         lang(texts::attackerVersusDefender, "Bo", lang(texts::myCity))},
        {"'type':7,'contents':'160802'", 0, MailInfo::ReportTab, lang(texts::scoutingFailedTitle)},
        {"'type':8,'title':'3'", 0, MailInfo::ReportTab, lang(texts::yourTroopsWereScouted)},
        {"'type':2,'itemIdFlag':1,'title':'137460'", 0, MailInfo::SystemTab, lang(texts::spoilsOfGiant)},
        {"'type':28,'contents':'105551|Bo|ABC|Axe|5'", 0, MailInfo::SystemTab, "A gift from (ABC)Bo"},
    };
    for (const auto& each : cases) {
        // Set before the mail is added, so that the office already holds while the tab and title
        // are worked out.
        data()->playerInfo.gmFlag = each.office;
        // All cases share uid 1, so a title or tab left from the previous case would show up as a
        // failure here.
        const MailInfo* mail = add("'uid':'1'," + each.fields);
        EXPECT_EQ(mail->tabType, each.tab) << each.fields;
        EXPECT_EQ(mail->title, each.title) << each.fields;
    }
}

TEST_F(Mailbox, CodedTextsBecomeReadable) {
    // The first field picks the text and the others fill it. 86400000 milliseconds become 86400
    // seconds, and wave 29 is the last one here in Roman numerals, as 30 stays in digits. Of the
    // effects 64,5;7,1;8,-2;64,-5 the last is printed first, and 7,1 yields no line. Text with an
    // unknown first field comes back unchanged.
    const std::pair<std::string, std::string> cases[] = {
        {"105719|86400000", lang(texts::lastsUntil, CCCommonUtils::timeStampToDate(86400))},
        {"105548|133019|29", "Outcome: Wave XXIX"},
        {"105548|133019|30", "Outcome: Wave 30"},
        {"105551@0@64,5;7,1;8,-2;64,-5", lang(texts::youWereGranted, "", "\nUpkeep -5%\nTroop attack -2%\nUpkeep +5%\n")},
        {"a|b|c|d", "a|b|c|d"},
        {"115336|Keep|Bo|0|105548|2", "Keep was attacked by Bo at (X:1 Y:1) and needs help. Send troops to Keep!"},
    };
    const MailInfo* mail = add("'uid':'1','type':18,'itemIdFlag':1");
    for (const auto& [coded, readable] : cases) {
        // The mail is looked up by its uid and changed in place, which is why the pointer taken
        // before the loop sees each new text.
        box->refreshMailContent("1", coded);
        EXPECT_EQ(mail->showContent, readable) << coded;
    }
}

TEST_F(Mailbox, AnUnknownIdDoesNotStopADeletion) {
    ASSERT_TRUE(logIn());
    add("'uid':'3','type':2");
    // The unknown id stands first, so a deletion that gave up on it would not get to mail 3.
    box->removeMail("777,3", "", -1);
    settle();
    EXPECT_FALSE(player().mails.count(3));
}

TEST_F(Mailbox, TheServersConversationReplacesAnEmptyOne) {
    ASSERT_TRUE(logIn());
    // The partner is set beforehand because the call below passes only a flag; the empty
    // conversation is then filed under "bob".
    box->dialogPartnerUid = "bob";
    box->dialogPartnerName = "Bob";
    box->getMailDialogDataBack(Boolean::create(true));
    ASSERT_TRUE(box->find("bob"));
    // The message is the player's own, so its fromName is Ann, yet the conversation must keep the
    // partner's name. mailFromUid links it to the empty conversation, which uid 7 replaces instead
    // of standing beside it.
    box->addOneDialogToMailEnd(json("{'uid':'7','type':0,'fromUid':'me','fromName':'Ann','mailFromUid':'bob','status':1}"), "7", 2);
    ASSERT_EQ(box->mails.size(), 1u);
    EXPECT_EQ(box->find("7")->fromName, "Bob");
}

TEST_F(Mailbox, AChatRoomFollowsItsPushes) {
    const auto hear = [](const std::string& body) {
        ChatRoomMsgPush::handleResponse(
            json("{'params':{'roomId':'r','name':'Hall','senderUid':'b','senderName':'Bo','time':'1704110400','body':" + body + "}}"));
    };
    // The title leaves out the sender b from the member list and turns "me" into "You".
    hear("{'type':1,'msg':[{'uid':'me','name':'Ann'},{'uid':'c','name':'Cy'},{'uid':'b','name':'Bo'}]}");
    const MailInfo* room = box->find("r");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->title, "Bo invited You、Cy to the room.");
    EXPECT_EQ(room->createTime, 1704110400);
    hear("{'type':5,'msg':'Keep'}");
    EXPECT_EQ(room->fromName, "Keep");
    EXPECT_EQ(room->unread, 2);

    // Room b has no members: its id is still taken, but c after it is not, although c looks just
    // like a.
    const std::string rooms = "[{'id':'a','members':[1]},{'id':'b'},{'id':'c','members':[1]}]";
    // False does not mean that the answer was ignored, since the ids are stored all the same.
    EXPECT_FALSE(adopt(new GetChatRoomListCommand)->handleRecieve(json("{'cmd':'chat.room.user.rooms','params':{'rooms':" + rooms + "}}")));
    EXPECT_EQ(show(box->getChatRoomIdArray()), "[a b]");
}

TEST_F(Mailbox, ARoomsOlderMessagesAreInsertedFirst) {
    ChatRoomMsgPush::handleResponse(json("{'params':{'roomId':'r','senderUid':'b','body':{'type':4,'msg':'c'}}}"));
    const auto older = [](const std::string& words) {
        // Each message is itself JSON inside a string. The raw literal keeps the backslashes, so
        // json() turns \' into \" and the inner quotes stay escaped.
        return R"('{\'roomId\':\'r\',\'body\':{\'type\':4,\'msg\':\')" + words + R"(\'}}')";
    };
    const std::string page = "{'msg':[" + older("a") + "," + older("b") + "]}";
    // The messages belong to room r, so a command for another room must refuse them; a stray
    // insert would also spoil the "abc" below.
    EXPECT_FALSE(answer(new GetChatRoomMsgCommand(1, 2, "other"), "chat.room.msg", page));
    EXPECT_FALSE(answer(new GetChatRoomMsgCommand(1, 2, "r"), "chat.room.msg", "{'msg':[]}"));
    EXPECT_TRUE(answer(new GetChatRoomMsgCommand(1, 2, "r"), "chat.room.msg", page));
    const Array* lines = box->find("r")->dialogs;
    std::string words;
    for (unsigned i = 0; i < lines->count(); ++i) words += lines->at<MailDialogInfo>(i)->contents;
    // The page goes in front of the pushed c as a block and keeps its own order, a before b.
    EXPECT_EQ(words, "abc");
}

TEST_F(Mailbox, ASentLetterBringsTheServersConversationId) {
    add("'uid':'bob','fromUid':'bob','type':0");
    const MailSendCommand::Letter letter{"Bob", "", "Hello", "", "", false, MailInfo::Letter};
    RecordedNotifications recorded{"mail_send_success"};
    answer(new MailSendCommand(letter), "mail.send", "{'errorCode':'111'}");
    EXPECT_EQ(recorded.take(), "");
    // toUid leads to the local conversation "bob", which is then found under the server's uid 7,
    // with no second mail.
    answer(new MailSendCommand(letter), "mail.send", "{'uid':'7','toUid':'bob'}");
    EXPECT_EQ(recorded.take(), "mail_send_success");
    ASSERT_EQ(box->mails.size(), 1u);
    ASSERT_TRUE(box->find("7"));
    EXPECT_EQ(box->find("7")->title, "Hello");
}

TEST_F(Mailbox, ReadContentsReachTheirMailsByKind) {
    const MailInfo *application = add("'uid':'1','type':12"), *boss = add("'uid':'2','type':29"), *ruins = add("'uid':'3','type':20");
    // The entries carry no type, so the stored mail with the same uid decides which fields are
    // read. The last entry matches no mail and must not create one.
    const std::string results =
        "{'result':[{'u':'1','applicantName':'Cy'},{'u':'2','attList':[{'name':'Bo','leader':1}]},"
        "{'u':'3','explore':[{'t':1,'itemId':'7'},{'t':2}]},{'u':'unknown'}]}";
    auto* forChat = new MailReadCommand;
    // This answer goes first, while no content has been fetched; after the normal read the check
    // could not tell the two apart.
    forChat->setFromChat();
    answer(forChat, "mail.read", results);
    EXPECT_FALSE(application->contentFetched);

    answer(new MailReadCommand, "mail.read", results);
    EXPECT_EQ(application->applicantName, "Cy");
    EXPECT_EQ(boss->showContent, lang(texts::playerLedGiantAttack, "Bo"));
    ASSERT_TRUE(ruins->exploreList);
    ASSERT_EQ(ruins->exploreList->count(), 2u);
    EXPECT_EQ(ruins->exploreList->at<MonsterSearchResultInfo>(0)->itemId, "7");
    EXPECT_EQ(box->mails.size(), 3u);
}

TEST_F(Mailbox, ABatchKeepsAMailUntilItsRewardIsTaken) {
    // The three mails differ in what protects them: an untaken reward, the save mark, and nothing.
    add("'uid':'1','type':18,'rewardId':'5,0,1'");
    add("'uid':'2','type':18,'save':1");
    add("'uid':'3','type':18");
    const auto deleteTab = [] { answer(new MailBatchDelCommand, "mail.delete.batch", "{'RetObj':{'1':'0'}}"); };
    deleteTab();
    EXPECT_FALSE(box->find("3"));
    ASSERT_TRUE(box->find("1"));

    // The reward answer below is empty and names no mail, so the mails concerned have to be noted
    // on this side first.
    box->addToOpMails("", MailInfo::AnnounceTab);
    answer(new MailBatchRewardCommand("", "1"), "mail.reward.batch", "{}");
    deleteTab();
    EXPECT_FALSE(box->find("1"));
    EXPECT_TRUE(box->find("2"));
}

TEST_F(Mailbox, ARefusedGiftLeavesNoLetter) {
    RecordedNotifications recorded{"mail_send_gift_success"};
    const Ref<MailGiftSendCommand> gift = adopt(new MailGiftSendCommand("Bo", 200201, 200202, "For you", "", 0));
    // The empty string and the zero given above must leave their keys out of the request
    // altogether.
    EXPECT_FALSE(gift->getMsgContent()->has("uids") || gift->getMsgContent()->has("gift_count"));
    bool hasReason = false;
    gift->setFailCallback(Callback::create([&](Object* reason) { hasReason = reason; }));
    gift->handleRecieve(json("{'cmd':'mail.gift.send','params':{'errorCode':'111'}}"));
    EXPECT_TRUE(hasReason) << "without a reason, the letter counts as one that may have arrived";
    EXPECT_TRUE(box->mails.empty());
    // The same command is answered again, now with success. Both outcomes post the same
    // notification, told apart by the value 0 or 1.
    gift->handleRecieve(json("{'cmd':'mail.gift.send','params':{'uid':'5','toUid':'b'}}"));
    EXPECT_EQ(recorded.take(), "mail_send_gift_success0 mail_send_gift_success1");
    ASSERT_TRUE(box->find("5"));
    EXPECT_EQ(box->find("5")->title, "For you");
}

TEST_F(Mailbox, AFailedTranslationBlocksNoLaterOne) {
    Settings::set("web", servers.web().address());
    MailInfo* mail = add("'uid':'1','type':0,'chats':[{'contents':'Eins'},{'contents':'Zwei'},{'contents':'a&b=c'}]");
    const auto translation = [mail](int number) { return mail->dialogs->at<MailDialogInfo>(number)->translationMsg; };
    // The first request gets an error status and the second a body that breaks off, so both kinds
    // of failure come before the good answer.
    servers.web().answerNext("/translate_a/single", "", 500);
    servers.web().answerNext("/translate_a/single", "[[");
    for (int number = 0; number < 3; ++number) box->addLocalTranslate(mail->dialogs->at<MailDialogInfo>(number));
    ASSERT_TRUE(eventually([&] { return !translation(2).empty(); }));
    // The first two stay empty, so the joined text is the third alone. Its & and = check that the
    // text reaches the server whole and is not cut at a separator.
    EXPECT_EQ(translation(0) + translation(1) + translation(2), "(en) a&b=c");
    EXPECT_TRUE(findText(scene(), lang("client.notTranslated")));
}

}
}
