/*
 * Fills the dictionary of one mail from its protobuf message. The entry point is parseMailInfo: it
 * writes the header, adds short contents for some types and, if the contents are wanted, finds the
 * function for the mail's type in a table. These functions add to the same row, and some read or
 * set header keys again, so the header must come first. Conversations go line by line through
 * parseMailLine, which also reads the player's own data.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/model/mail/notices.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/mail/MailReports.h"
#include "ExMailData.pb.h"

// Decodes mails: conversations, system notices and reports. Battle and scouting reports are in MailReports.cpp.

namespace game {

namespace {
std::string portrait(int index) { return CCCommonUtils::getPicByIndex(index); }
// Used for alliance icons, which need the second argument that portrait leaves at its default.
std::string flag(int index) { return CCCommonUtils::getPicByIndex(index, true); }

/// Returns a reward in the form "type,item,amount|…".
std::string rewardText(const ExReward& reward) {
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfo(reward, rewards);
    std::string text;
    // An item of type 7 with id 200 and number 3, followed by 500 of type 0, gives
    // "7,200,3|0,0,500". A reward without rows gives an empty text.
    for (unsigned i = 0; i < rewards->count(); ++i) {
        const Dictionary* row = rewards->dictAt(i);
        // The "value" of an item is a dictionary with its id and number. For other rewards there
        // is no such dictionary, so "value" is read as text and 0 takes the item's place.
        const Dictionary* item = row->dictForKey("value");
        text += (i ? "|" : "") + row->stringForKey("type") + ",";
        text += item ? item->stringForKey("itemId") + "," + item->stringForKey("num") : "0," + row->stringForKey("value");
    }
    return text;
}

// Uses a different parser from rewardText, so don't assume that the rows of the two have the same
// form.
Array* rewardsOf(const ExReward& reward) {
    Array* rewards = Array::create();
    ReceiveUtil::parseRewardInfoEx(reward, rewards);
    return rewards;
}

// Needs no submessage for the mail's contents, so it works for every type, also for those without
// a function in the table of parseMailInfo. "status" is true for a mail that has been read: an
// unread count of 3 gives false, 0 gives true. The title gets its arguments filled in, the message
// does not.
void fillHeader(const ExMail& mail, Dictionary* row) {
    // Alliance letters are stored as alliance conversations, so readers of the row see one type
    // for both. The message itself keeps its type, and parseMailInfo goes by that.
    fill(row, {{"type", mail.type() == MailInfo::AllianceLetter ? static_cast<int>(MailInfo::AllianceConversation) : mail.type()},
               {"uid", mail.id()},
               {"fromUid", mail.senderid()},
               {"fromName", mail.sendername()},
               {"createTime", mail.time()},
               {"save", mail.haslock()},
               {"unread", mail.unread()},
               {"status", mail.unread() <= 0},
               {"totalNum", mail.totalchatcnt()},
               {"pic", portrait(mail.senderpic())},
               {"rewardStatus", mail.rewardstatus()},
               {"rewardId", rewardText(mail.reward())},
               {"title", notices::filledText(std::to_string(mail.titleid()), numbersOf(mail.title_args()))},
               {"message", lang(std::to_string(mail.messageid()))},
               {"picVer", 1}});
}

// Contents of mails

void fillConversation(const ExMail& mail, Dictionary* row) {
    // Captures the mail because a line alone is not enough: the other party's name and portrait
    // are stored once for the whole conversation.
    const auto decode = [&mail](const ExMail4ChatData& line, Dictionary* each) { ReceiveUtil::parseMailLine(mail, line, each); };
    fill(row, {{"chats", listOf(mail.chatmail().content(), decode)}});
}

/// Adds a moderator's message, whose text is in the mail's header.
void fillModeratorsLine(const ExMail&, Dictionary* row) {
    // Takes the text from the row and not from the mail, so fillHeader must have run before.
    Dictionary* line = rowOf({{"contents", row->stringForKey("message")}});
    // The single line gets the same sender, time and portrait as the header, under the same keys.
    for (const char* key : {"type", "uid", "fromUid", "fromName", "createTime", "pic"}) fill(line, {{key, row->objectForKey(key)}});
    // The header's count of lines is set to 1, to match the one line made here.
    fill(row, {{"chats", arrayOf({line})}, {"totalNum", 1}});
}

/// Returns the text id of the offer's name, or the offer's id if the store no longer has it.
std::string offerOf(const ExMail& mail) {
    // The store's offers are keyed by text, so offer 42 is looked up as "42", and "42" is also the
    // result if it isn't found.
    const std::string id = std::to_string(mail.payid());
    const auto& offers = data()->exchangeItems;
    const auto offer = offers.find(id);
    return offer == offers.end() ? id : offer->second->nameId;
}

// Collects everything in a dictionary of its own, stored as "sysDict". The first keys are set for
// every notice; the subtype then decides which others are added.
void fillNotice(const ExMail& mail, Dictionary* row) {
    Dictionary* notice = rowOf({{"sendid", mail.senderid()},
                                {"pic", portrait(mail.senderpic())},
                                {"titleId", mail.titleid()},
                                {"titleName", offerOf(mail)},
                                {"messageId", mail.messageid()},
                                {"citylv", mail.citylv()},
                                {"subtype", mail.subtype()},
                                {"rewardState", mail.rewardstatus()},
                                {"rewardList", rewardsOf(mail.reward())}});
    // These notices carry their own title and text, while the ids set above refer to stored texts.
    if (mail.subtype() == notices::FromGameMaster)
        fill(notice, {{"gmtitle", mail.title()}, {"gmcontent", CCCommonUtils::dealGMMailMsgChangeLine(mail.msg())}});
    // Without arguments the keys are absent, not empty lists.
    if (mail.subtype() == notices::WithArguments) {
        if (mail.title_args_size()) fill(notice, {{"titleargs", numbersOf(mail.title_args())}});
        if (mail.msg_args_size()) fill(notice, {{"msgargs", numbersOf(mail.msg_args())}});
    }
    // An unset submessage reads as its default instance, so the reference can be taken before the
    // subtype is checked.
    const ExMail4Trigger& king = mail.triggermail();
    if (mail.subtype() == notices::NewKing)
        fill(notice, {{"throneKingData", rowOf({{"allianceName", king.aln().name()},
                                                {"allianceIcon", flag(king.aln().icon())},
                                                {"kingIcon", portrait(king.userpic())},
                                                {"kingName", king.username()}})}});
    fill(row, {{"sysDict", notice}});
}

void fillMonsters(const ExMail& mail, Dictionary* row) {
    // One mail can hold several fights. Each becomes a row with the mail's id and type, but with
    // its own time, place and reward.
    const auto decode = [&mail](const ExMail4MonsterContent& fight, Dictionary* each) {
        const ExFightResult4Monster& monster = fight.monrst();
        // The total sent is not read from the message but added up: 10 wounded, 80 left and 5 dead
        // give 95.
        const ExFightResult4User& own = fight.atkrst();
        fill(each, {{"uid", mail.id()},
                    {"type", mail.type()},
                    {"createTime", fight.time()},
                    {"xy", fight.grid()},
                    {"win", fight.win()},
                    {"def", rowOf({{"mmhp", monster.maxhp()},
                                   {"mchp", monster.lefthp()},
                                   {"id", monster.monsterid()},
                                   {"powerLost", monster.powerlost()},
                                   {"leftcnt", monster.lifecnt()},
                                   {"maxcnt", monster.maxlifecnt()}})},
                    {"att", rowOf({{"exp", fight.reward().exp()},
                                   {"hurt", own.woundedcnt()},
                                   {"survived", own.leftcnt()},
                                   {"dead", own.deadcnt()},
                                   {"total", plus(plus(own.woundedcnt(), own.leftcnt()), own.deadcnt())},
                                   {"powerLost", own.powerlost()}})},
                    {"firstblood", monster.firstkill()},
                    {"reportUid", 100},
                    {"rateReward", rewardsOf(fight.reward())}});
        // Set only if the message has the field, so a reader can tell a missing value from 0.
        if (fight.has_killmonster()) fill(each, {{"killmonster", fight.killmonster()}});
    };
    fill(row, {{"monster", listOf(mail.monstermail().content(), decode)}});
}

void fillCamp(const ExMail& mail, Dictionary* row) {
    // The type of the tile is fixed here, not read from the mail.
    constexpr int campTile = 2;
    const ExMail4Encamp& camp = mail.encampmail();
    const auto decode = [](const ExFightArmy& kind, Dictionary* each) {
        fill(each, {{"armyId", kind.armyid()}, {"armyNum", kind.leftcnt()}});
    };
    // The outcome is stored within "user", next to the name and level, and not on the row itself.
    fill(row, {{"arms", listOf(camp.army(), decode)},
               {"pointId", camp.grid()},
               {"pointType", campTile},
               {"user", rowOf({{"name", camp.name()}, {"lv", camp.level()}, {"pic", portrait(camp.pic())}, {"result", camp.succ()}})}});
}

void fillGathered(const ExMail& mail, Dictionary* row) {
    const auto decode = [&mail](const ExMail4ResourceContent& load, Dictionary* each) {
        // A march brings one kind of resource, so the list has one row. Its type and amount are
        // stored twice, under long and short keys; keep both pairs equal.
        Array* rewards = Array::create();
        rewards->addObject(rowOf(
            {{"type", load.minetype()}, {"value", load.count()}, {"t", load.minetype()}, {"v", load.count()}, {"name", load.username()}}));
        fill(each, {{"uid", mail.id()},
                    {"level", load.minelv()},
                    {"pointId", load.grid()},
                    {"createTime", load.time()},
                    {"reward", rewards},
                    {"drop", Array::create()}});
    };
    // listOf keeps the order of the message, so the reversal below is what puts the last march
    // first.
    Array* loads = listOf(mail.resourcemail().content(), decode);
    // The server sends the newest gathering march last, but the mailbox lists it first.
    loads->reverseObjects();
    fill(row, {{"collect", loads}});
}

void fillDeliveries(const ExMail& mail, Dictionary* row) {
    const auto decode = [&mail](const ExMail4AlnTradeMailContent& gift, Dictionary* each) {
        Array* rewards = Array::create();
        // The index is the resource's type. Amounts of 100, 0 and 50 give two rows, type 0 with
        // 100 and type 2 with 50; the limit of 3 ignores any further amounts.
        for (int type = 0; type < std::min(3, gift.rescnt_size()); ++type)
            if (gift.rescnt(type) > 0) rewards->addObject(rowOf({{"type", type}, {"value", gift.rescnt(type)}}));
        // Stored under "collect", like the gathering marches, with the same keys for level, place,
        // time and reward. The sender's alliance is in "traderAlliance", while "alliance" stays
        // empty.
        fill(each, {{"uid", mail.id()},
                    {"fromName", gift.name()},
                    {"pic", portrait(gift.pic())},
                    {"alliance", ""},
                    {"traderAlliance", gift.aln().abbrname()},
                    {"level", 1},
                    {"pointId", gift.grid()},
                    {"createTime", gift.time()},
                    {"reward", rewards}});
    };
    fill(row, {{"collect", listOf(mail.alntrademail().content(), decode)}});
}
}

void ReceiveUtil::parseMailLine(const ExMail& mail, const ExMail4ChatData& line, Dictionary* row) {
    const PlayerInfo& self = data()->playerInfo;
    // Lines without an alliance still get all the alliance keys, with the defaults of the unset
    // message.
    const ExAlliance& alliance = line.aln();
    // In a letter the type comes from the line itself, so it can differ from line to line. In
    // other mails each line counts as part of an alliance conversation.
    const int type = mail.type() == MailInfo::Letter ? line.chat().sendtoall() : static_cast<int>(MailInfo::AllianceConversation);
    // The player's own lines are recognised by the user id and show the current portrait from the
    // player's data. "fromName" is the other party's name on every line, so use "fromUid" to find
    // out who wrote one.
    fill(row, {{"type", type},
               {"pic", line.userid() == self.uid ? self.pic : portrait(mail.chatmail().frdpic())},
               {"uid", mail.id()},
               {"toUid", line.userid()},
               {"fromUid", line.userid()},
               {"fromName", mail.chatmail().frdname()},
               {"contents", line.chat().content()},
               {"createTime", line.time()},
               {"picVer", 1},
               {"deal", line.hasdone()},
               {"subType", line.mail4chattype()},
               {"power", line.apply().power()},
               {"pos", line.mv().pos()},
               {"curMember", alliance.uesrcnt()},
               {"maxMember", alliance.maxusercnt()},
               {"fightpower", alliance.power()},
               {"learderName", alliance.leadername()},
               {"alliancename", alliance.base().name()},
               {"allianceId", alliance.id()},
               {"iconAlliance", flag(alliance.base().icon())},
               {"allianceLang", CCCommonUtils::getLangeuageByMark(alliance.base().language())}});
}

void ReceiveUtil::parseMailInfo(const ExMail& mail, Dictionary* row, bool withContents) {
    // Looked up by the type in the message, so both alliance letters and alliance conversations
    // need an entry. A type that isn't listed gets only the header.
    static const std::map<int, void (*)(const ExMail&, Dictionary*)> bodies = {
        {MailInfo::Letter, &fillConversation},
        {MailInfo::AllianceLetter, &fillConversation},
        {MailInfo::System, &fillNotice},
        {MailInfo::Monsters, &fillMonsters},
        {MailInfo::Occupation, &fillCamp},
        {MailInfo::Gathered, &fillGathered},
        {MailInfo::Battle, &mailReports::fillBattle},
        {MailInfo::Scouting, &mailReports::fillScouting},
        {MailInfo::Scouted, &mailReports::fillScouted},
        {MailInfo::ResourceHelp, &fillDeliveries},
        {MailInfo::AllianceConversation, &fillConversation},
        {MailInfo::Moderator, &fillModeratorsLine},
    };
    // Must stay first: the moderator's steps below read "message" back from the row.
    fillHeader(mail, row);
    // The summary is added even without the contents, so a battle mail has its names and result
    // before it is opened.
    if (mail.type() == MailInfo::Battle) mailReports::fillBattleSummary(mail, row);
    // Gives scouting mails an empty text in place of a summary; their functions in the table set
    // "contents" themselves.
    if (mail.type() == MailInfo::Scouting || mail.type() == MailInfo::Scouted) fill(row, {{"contents", ""}});
    if (mail.type() == MailInfo::Moderator) fill(row, {{"contents", row->stringForKey("message")}});
    const auto body = bodies.find(mail.type());
    // Without the contents, the row ends with the header and the short contents set above.
    if (withContents && body != bodies.end()) body->second(mail, row);
}

}
