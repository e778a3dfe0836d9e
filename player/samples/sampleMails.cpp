/*
 * Builds mails in memory and registers the screens that read or write them. `mailOf` makes the
 * common part, and the functions after it add what one kind of mail needs; group mails are built
 * separately or taken from `sampleReports`. Each entry calls its builder when it is opened, so a
 * screen gets a new mail with current times, and whatever it changes in that mail does not reach
 * the next opening.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/mail/groups/MailMonsterListView.h"
#include "Classes/view/popup/mail/groups/MailResourceHelpView.h"
#include "Classes/view/popup/mail/groups/MailResourcePopUpView.h"
#include "Classes/view/popup/mail/reading/MailAnnouncePopUp.h"
#include "Classes/view/popup/mail/reading/MailGiftReadPopUpView.h"
#include "Classes/view/popup/mail/reading/MailReadPopUpView.h"
#include "Classes/view/popup/mail/reading/MailRewardCells.h"
#include "Classes/view/popup/mail/reading/WorldBossMailView.h"
#include "Classes/view/popup/mail/reports/ResourceMailPopUpView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/writing/MailDialogView.h"
#include "Classes/view/popup/mail/writing/MailGiftView.h"
#include "Classes/view/popup/mail/writing/MailWritePopUpView.h"
#include "player/samples/SampleEntry.h"
#include "player/samples/sampleReports.h"

namespace game {

// View table entries for the screens that read and write mails. The sample mails are in no mailbox.

namespace {
// The reward strings below spell out the item's id again, so a change of `item` has to be repeated
// there.
constexpr int item = 200201, monster = 700001, tile = 120470;

// Makes an unlocked starting point for the other builders: a mail from Ragnar with a translated
// title and text. An omitted `rewardId` leaves the mail without a reward.
MailInfo* mailOf(int type, const char* titleId, const char* messageId, const std::string& rewardId = "") {
    MailInfo* mail = MailInfo::create();
    mail->parse(rowOf({{"type", type}, {"fromName", "Ragnar"}, {"fromUid", 2}, {"pic", "g026"}, {"createTime", now()}, {"status", 1}}));
    mail->title = lang(titleId);
    // Comes after `parse`, because the sender's name is read back from the mail to fill the
    // placeholder of the text.
    mail->showContent = lang(messageId, mail->senderName);
    mail->rewardId = rewardId;
    // The text was set right here, so the mail counts as fetched although no server has sent it.
    mail->contentFetched = true;
    return mail;
}

// Combines what a notice can carry: two rewards, a link, a like, a reply and sharing. A bar
// separates the rewards, and commas separate the three parts of each.
MailInfo* notice(int type) {
    MailInfo* mail = mailOf(type, texts::marketDays, texts::giftFromTraders, "5,0,100|7,200201,5");
    // Appended after `mailOf` has set the text; the link shows the mail's own title.
    mail->showContent += " <a href=\"https://example.org/market\">" + mail->title + "</a>";
    mail->like = mail->reply = 1;
    mail->share = true;
    return mail;
}

// Fills the fields for invitations, applications, calls to move and expulsions alike, so one
// builder serves all four. Callers choose only the type and the texts.
MailInfo* ofAlliance(int type, const char* titleId, const char* messageId) {
    MailInfo* mail = mailOf(type, titleId, messageId);
    mail->deal = 0;
    mail->allianceName = "Ravens of the North";
    // One person plays each role: Ragnar is leader, applicant and inviter. The names come from the
    // mail, so they agree with the one in its text.
    mail->leaderName = mail->applicantName = mail->inviterName = mail->senderName;
    mail->applicantPic = mail->pic;
    mail->curMember = 23;
    mail->maxMember = 50;
    mail->fightPower = mail->applicantPower = 184200;
    mail->targetPoint = tile;
    return mail;
}

// Writes the kind of reward as a word, such as `goods`, where `notice` uses a number.
MailInfo* announcement() {
    MailInfo* mail = mailOf(MailInfo::UpdateNotice, texts::newVersionIsHere, texts::marchesAreQuicker, "goods,200201,5|wood,0,1000");
    mail->version = "1.0.0";
    return mail;
}

// Gives both boss screens the same fight, in which the player took part under another leader.
MailInfo* bossFight() {
    MailInfo* mail = mailOf(MailInfo::WorldBoss, texts::slainGiantTitle, texts::allianceSlewGiant, "goods,200201,5|goods,200202,1");
    const PlayerInfo& player = data()->playerInfo;
    Array* attackers = Array::create();
    // The leader's row has no `att` part, so the list contains an attacker without figures as well
    // as one with them.
    attackers->addObject(rowOf({{"uid", 2}, {"name", "Ragnar"}, {"leader", 1}}));
    // Takes the uid and name from the player's data, so that the screen can recognise this row as
    // his own.
    attackers->addObject(rowOf({{"uid", player.uid}, {"name", player.name}, {"att", rowOf({{"kill", 900}, {"dead", 12}, {"hurt", 140}})}}));
    mail->worldBossReport =
        rowOf({{"xy", tile}, {"attList", attackers}, {"def", rowOf({{"id", monster}, {"mchp", 1234}, {"mmhp", 5000}})}});
    return mail;
}

// Builds a group of two gathering reports. It sets the common fields itself, because `mailOf`
// creates a plain `MailInfo` and the screens need the derived type.
MailResourceCellInfo* gathering() {
    MailResourceCellInfo* mail = MailResourceCellInfo::create();
    Array *load = Array::create(), *found = Array::create();
    load->addObject(rowOf({{"t", 1}, {"v", 4200}}));
    // A found item uses the keys `type` and `value`, with a nested row for the item, whereas the
    // load above uses `t` and `v`. The braces turn the enumerator into a plain int for the row.
    found->addObject(rowOf({{"type", int{REWARD_GOODS}}, {"value", rowOf({{"itemId", item}, {"count", 1}, {"rewardAdd", 1}})}}));
    mail->addOlder(rowOf({{"level", 3}, {"pointId", tile}, {"createTime", now()}, {"reward", load}, {"drop", found}}));
    // Has neither load nor find, so the list also shows a report with those parts absent.
    mail->addOlder(rowOf({{"level", 2}, {"pointId", tile}, {"createTime", now()}}));
    mail->fromName = mail->title = lang(texts::gatheringReport);
    mail->createTime = now();
    mail->status = 1;
    mail->contentFetched = true;
    return mail;
}

// Extends the single hunt of `sampleReports` to four reports, one for each outcome in the loop
// besides the original.
MailMonsterCellInfo* hunts() {
    // The cast holds because `hunt` creates a `MailMonsterCellInfo` and merely returns it as its
    // base.
    auto* mail = static_cast<MailMonsterCellInfo*>(sampleReports::hunt());
    Dictionary* beast = rowOf({{"id", monster}});
    // Index 0 exists, since `hunt` adds one report. Its prizes are used again for the new ones.
    Array* spoils = mail->monsters->at<MailMonsterInfo>(0)->rateReward;
    // The figures add up: 310 survivors and 190 hurt make 500. The loss of power is two for each
    // soldier hurt, 380.
    Dictionary* army = rowOf({{"total", 500}, {"survived", 310}, {"hurt", 190}, {"powerLost", 380}});
    // `addNewest` is called in this order, so the lost hunt is the newest. All three share the
    // same army, monster and spoils objects; a change to one would show in the others.
    for (const int outcome : {MailMonsterInfo::Gone, MailMonsterInfo::Killed, MailMonsterInfo::Lost})
        mail->addNewest(
            rowOf({{"win", outcome}, {"xy", tile}, {"def", beast}, {"att", army}, {"createTime", now()}, {"rateReward", spoils}}));
    return mail;
}

// Builds a letter with three lines: a neighbour writes, the player answers, and the neighbour
// invites him to an alliance.
MailInfo* conversation() {
    MailInfo* mail = mailOf(MailInfo::Letter, texts::mailTitle, texts::giftFromNeighbour);
    // Puts the alliance's id in the range of the player's own kingdom: on server 3 it is 300001.
    const int allianceOfOwnKingdom = data()->playerInfo.serverId * 100000 + 1;
    // Adds a line to the end of the conversation. The name is the same in each line, so `fromUid`
    // tells the writers apart. The alliance's data goes into every line, though only the last is
    // an invitation.
    const auto add = [&](const std::string& writer, int kind, const char* textId) {
        Dictionary* line = rowOf({{"fromUid", writer}, {"fromName", "Ragnar"}, {"subType", kind}, {"contents", lang(textId)}});
        fill(line, {{"alliancename", "Ravens"}, {"iconAlliance", "Allance_flay"}, {"curMember", 23}, {"maxMember", 50}});
        fill(line, {{"fightpower", 184200}, {"createTime", now()}, {"allianceId", allianceOfOwnKingdom}, {"deal", 0}});
        mail->dialogs->addObject(MailDialogInfo::create(line));
    };
    // The calls are in the order of the talk, oldest first.
    add(mail->fromUid, MailDialogInfo::Words, texts::giftFromNeighbour);
    add(data()->playerInfo.uid, MailDialogInfo::Words, texts::thanksForYourGift);
    add(mail->fromUid, MailDialogInfo::Invitation, texts::allianceInvitation);
    return mail;
}

/// Returns a sample conversation of this mail type: with a moderator or in a chat room.
MailInfo* talkOf(int type) {
    MailInfo* mail = mailOf(type, texts::mailTitle, texts::thanksForPlaying);
    mail->modLanguage = "de";
    // Both pairs must deduce the same type, here a string and a text id, or the braced list does
    // not compile. The mail's sender speaks first and the player replies.
    for (const auto& [writer, textId] :
         {std::pair(mail->fromUid, texts::thanksForPlaying), std::pair(data()->playerInfo.uid, texts::thankYou)})
        mail->dialogs->addObject(MailDialogInfo::create(rowOf({{"type", type},
                                                               {"fromUid", writer},
                                                               {"fromName", mail->senderName},
                                                               {"pic", mail->pic},
                                                               {"contents", lang(textId)},
                                                               {"createTime", now()}})));
    return mail;
}

// A suffix after the dot marks a variant: the same screen opened with different data. Names must
// differ, as each is the entry's own.
const SampleEntry s_readers[] = {
    {"MailReadPopUpView", [] { return MailReadPopUpView::create(notice(MailInfo::Studio)); }},
    {"MailReadPopUpView.guide", [] { return MailReadPopUpView::create(notice(MailInfo::Announcement)); }},
    {"MailReadPopUpView.invitation",
     [] {
         return MailReadPopUpView::create(
             ofAlliance(MailInfo::AllianceInvitation, texts::allianceInvitation, texts::playerInvitesToAlliance));
     }},
    {"MailReadPopUpView.application",
     [] {
         // The applicant is the sender, with the picture and power that `ofAlliance` copies to
         // him.
         return MailReadPopUpView::create(ofAlliance(MailInfo::AllianceApplication, texts::applications, texts::requestToJoinAlliance));
     }},
    {"MailReadPopUpView.move",
     [] {
         return MailReadPopUpView::create(ofAlliance(MailInfo::TeleportInvitation, texts::allianceCaption, texts::playerInvitesToMove));
     }},
    {"MailReadPopUpView.expelled",
     [] {
         // The sender's name fills the text's placeholder, so Ragnar appears as the one who
         // expelled the player.
         return MailReadPopUpView::create(ofAlliance(MailInfo::AllianceKickOut, texts::expelledFromAlliance, texts::playerExpelledYou));
     }},
    {"MailAnnouncePopUp", [] { return MailAnnouncePopUp::create(announcement()); }},
    {"MailGiftReadPopUpView",
     [] { return MailGiftReadPopUpView::create(mailOf(MailInfo::Gift, texts::giftForYou, texts::giftFromNeighbour, "7,200201,5")); }},
    {"WorldBossMailView", [] { return WorldBossMailView::create(bossFight()); }},
    {"WorldBossRewardMailView", [] { return WorldBossRewardMailView::create(bossFight()); }},
    {"ResourceMailPopUpView", [] { return ResourceMailPopUpView::create(gathering()); }},
    {"MailContentView.gathering", [] { return MailContentView::create(gathering()); }},
    {"MailMonsterListView", [] { return MailMonsterListView::create(hunts()); }},
    {"MailResourcePopUpView", [] { return MailResourcePopUpView::create(gathering()); }},
    {"MailResourceHelpView",
     [] { return MailResourceHelpView::create(static_cast<MailResourceHelpCellInfo*>(sampleReports::delivery())); }},
    {"MailDialogView", [] { return MailDialogView::create(conversation()); }},
    {"MailDialogView.moderator", [] { return MailDialogView::create(talkOf(MailInfo::Moderator)); }},
    {"MailDialogView.room", [] { return MailDialogView::create(talkOf(MailInfo::ChatRoom)); }},
    {"MailWritePopUpView", [] { return MailWritePopUpView::create(); }},
    {"MailWritePopUpView.gift", [] { return MailWritePopUpView::createWithGift("", item, itemIds::giftBox); }},
    {"MailGiftItemView",
     [] {
         // The view takes its size from here, and the `true` after it marks the entry as a dialog.
         return MailGiftItemView::create({620, 560}, itemIds::giftBox);
     },
     true},
    // Entries for list cells that no screen of the game contains
    {"DetailRewardCell", [] { return DetailRewardCell::create(REWARD_GOODS, item, 5, 0, false); }},
    {"ItemAndGeneralCell", [] { return ItemAndGeneralCell::create(REWARD_GOODS, item, 5); }},
};
}

}
