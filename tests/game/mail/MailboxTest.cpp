#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/mail/ChatRoomCommands.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "engine/device/Json.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

struct Mailbox : Answers {
    Mailbox() { data()->playerInfo.uid = "me"; }
    static Dictionary* json(std::string text) {
        std::replace(text.begin(), text.end(), '\'', '"');
        return static_cast<Dictionary*>(Json::parse(text).toObject());
    }
    MailInfo* add(const std::string& fields) { return box->addMail(json("{" + fields + "}"), false, false); }
    MailController* box = MailController::getInstance();
};

TEST_F(Mailbox, EachKindGetsItsTabAndTitle) {
    const struct {
        std::string fields;
        int office, tab;
        std::string title;
    } cases[] = {
        {"'type':0,'contents':'Hi'", 4, MailInfo::PersonalTab, "Hi"},
        {"'type':0,'chats':[{'contents':'a'},{'type':1,'contents':'b'}]", 2, MailInfo::ModeratorTab, "[To all] b"},
        {"'type':5", 0, MailInfo::SystemTab, "Lv.1 " + CCCommonUtils::getResourceProductByType(1)},
        {"'type':6,'contents':{'atkName':'Bo','win':0}", 0, MailInfo::ReportTab, lang("160914", "Bo", lang("200119"))},
        {"'type':7,'contents':'160802'", 0, MailInfo::ReportTab, lang("114102")},
        {"'type':8,'title':'3'", 0, MailInfo::ReportTab, lang("105567")},
        {"'type':2,'itemIdFlag':1,'title':'137460'", 0, MailInfo::SystemTab, lang("137460")},
        {"'type':28,'contents':'105551|Bo|ABC|Axe|5'", 0, MailInfo::SystemTab, "A present from (ABC)Bo"},
    };
    for (const auto& each : cases) {
        data()->playerInfo.gmFlag = each.office;
        const MailInfo* mail = add("'uid':'1'," + each.fields);
        EXPECT_EQ(mail->tabType, each.tab) << each.fields;
        EXPECT_EQ(mail->title, each.title) << each.fields;
    }
}

TEST_F(Mailbox, CodedTextsBecomeReadable) {
    const std::pair<std::string, std::string> cases[] = {
        {"105719|86400000", lang("105719", CCCommonUtils::timeStampToDate(86400))},
        {"105548|133019|29", "Outcome: Wave XXIX"},
        {"105548|133019|30", "Outcome: Wave 30"},
        {"105551@0@64,5;7,1;8,-2;64,-5", lang("105551", "", "\nUpkeep -5%\nTroop attack -2%\nUpkeep +5%\n")},
        {"a|b|c|d", "a|b|c|d"},
        {"115336|Keep|Bo|0|105548|2", "Keep was attacked by Bo at (X:1 Y:1) and needs help. Send troops to Keep!"},
    };
    const MailInfo* mail = add("'uid':'1','type':18,'itemIdFlag':1");
    for (const auto& [coded, readable] : cases) {
        box->refreshMailContent("1", coded);
        EXPECT_EQ(mail->showContent, readable) << coded;
    }
}

TEST_F(Mailbox, AnUnknownIdDoesNotStopADeletion) {
    ASSERT_TRUE(logIn());
    add("'uid':'3','type':2");
    box->removeMail("777,3", "", -1);
    settle();
    EXPECT_FALSE(player().mails.count(3));
}

TEST_F(Mailbox, AnEmptyConversationGivesWayToTheServers) {
    ASSERT_TRUE(logIn());
    box->dialogPartnerUid = "bob";
    box->dialogPartnerName = "Bob";
    box->getMailDialogDataBack(Boolean::create(true));
    ASSERT_TRUE(box->find("bob"));
    box->addOneDialogToMailEnd(json("{'uid':'7','type':0,'fromUid':'me','fromName':'Ann','mailFromUid':'bob','status':1}"), "7", 2);
    ASSERT_EQ(box->mails.size(), 1u);
    EXPECT_EQ(box->find("7")->fromName, "Bob");
}

TEST_F(Mailbox, TheShellGetsMessagesInBatchesOfTwenty) {
    MailInfo* mail = add("'uid':'1','type':0");
    for (const auto& [lines, batches] : {std::pair(20u, 1u), {21u, 2u}, {45u, 3u}}) {
        while (mail->dialogs->count() < lines) box->addOneDialogToMail(mail, json("{}"), false, -1);
        box->nativeBatches->removeAllObjects();
        box->handOverConversation(mail);
        EXPECT_EQ(box->nativeBatches->count(), batches);
    }
}

TEST_F(Mailbox, ARoomFollowsItsNews) {
    const auto hear = [](const std::string& body) {
        ChatRoomMsgPush::handleResponse(
            json("{'params':{'roomId':'r','name':'Hall','senderUid':'b','senderName':'Bo','time':'1704110400','body':" + body + "}}"));
    };
    hear("{'type':1,'msg':[{'uid':'me','name':'Ann'},{'uid':'c','name':'Cy'},{'uid':'b','name':'Bo'}]}");
    const MailInfo* room = box->find("r");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->title, "Bo invited You、Cy to the room.");
    EXPECT_EQ(room->createTime, 1704110400);
    hear("{'type':5,'msg':'Keep'}");
    EXPECT_EQ(room->fromName, "Keep");
    EXPECT_EQ(room->unread, 2);

    const std::string rooms = "[{'id':'a','members':[1]},{'id':'b'},{'id':'c','members':[1]}]";
    EXPECT_FALSE(adopt(new GetChatRoomListCommand)->handleRecieve(json("{'cmd':'chat.room.user.rooms','params':{'rooms':" + rooms + "}}")));
    EXPECT_EQ(show(box->getChatRoomIdArray()), "[a b]");
}

TEST_F(Mailbox, ARefusedGiftLeavesNoLetter) {
    Heard heard{"mail_send_gift_success"};
    const Ref<MailGiftSendCommand> gift = adopt(new MailGiftSendCommand("Bo", "For you", 200201, 200202, "", 0));
    EXPECT_FALSE(gift->getMsgContent()->has("uids") || gift->getMsgContent()->has("gift_count"));
    gift->handleRecieve(json("{'cmd':'mail.gift.send','params':{'errorCode':'111'}}"));
    EXPECT_TRUE(box->mails.empty());
    gift->handleRecieve(json("{'cmd':'mail.gift.send','params':{'uid':'5','toUid':'b'}}"));
    EXPECT_EQ(heard.take(), "mail_send_gift_success0 mail_send_gift_success1");
    ASSERT_TRUE(box->find("5"));
    EXPECT_EQ(box->find("5")->title, "For you");
}

}
}
