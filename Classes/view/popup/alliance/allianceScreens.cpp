/*
 * Opens the alliance's screens and prepares the texts, icons and lists that several of them show.
 * The functions keep no state of their own: they read the player's data, the player's own
 * alliance, the alliance manager and the mailbox at the time of the call. Pages go through the
 * popup controller, and the home page and the browser clear all other popups first. The functions
 * that show something write straight into the nodes they are given.
 */
#include "Classes/view/popup/alliance/allianceScreens.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/JoinAllianceView.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/chat/ChatView.h"

namespace game::allianceScreens {

namespace {
// The name and the flag of the language both use this code, so an alliance without a language gets
// English for both.
std::string codeOfLanguage(const AllianceInfo& alliance) { return alliance.language.empty() ? "en" : alliance.language; }
}

void open(PopupBaseView* page) { popups()->openPage(page); }

// The other views close even if the player has no alliance; then no page follows.
void openHome() {
    popups()->removeAllPopupView();
    if (data()->playerInfo.isInAlliance()) open(AllianceInfoPopupView::create(&ownAlliance()));
}

void openBrowser() {
    popups()->removeAllPopupView();
    open(JoinAllianceView::create(11));
}

// The second argument is true for an alliance other than the player's own.
void openMembers(const std::string& allianceId) {
    open(AllianceInfoMembersView::create(allianceId, !isOwn(allianceId), AllianceInfoMembersView::Browse));
}

void openBoard(const std::string& allianceId) { popups()->openPage(ChatView::create(ChatInfo::Board, allianceId)); }

// The player's own board opens at once, without asking the server or blocking the button.
void openBoard(const AllianceInfo& alliance, PopupBaseView* asker, Button* button) {
    if (alliance.isOwn()) return openBoard(alliance.uid);
    // The id is copied, because the answer comes later and the caller's alliance need not exist by
    // then.
    const auto checked = [asker, id = alliance.uid](Object* object) {
        if (!popups()->isOnTop(asker)) return;
        const auto* answer = dynamic_cast<Dictionary*>(object);
        // Only an answer that is a dictionary with `enable` false refuses the player. An answer of
        // another type opens the board.
        if (answer && !answer->boolForKey("enable")) return CCCommonUtils::flyText(lang(texts::cannotPostOnBoard));
        openBoard(id);
    };
    request::checkBoard(alliance.uid, Outcome(asker).blocking(button).granted(checked));
}

void openMail() { mailbox()->openMailDialogViewFirst(lang(texts::mailToAllTitle), data()->playerInfo.uid, "", MailInfo::AllianceLetter); }

// Collects the ids in one request, each followed by a bar: the mails 7 and 9 give "7|9|". Mails
// that already have dialogs are skipped, and nothing is sent if none is left.
void fetchOwnMails() {
    std::string uids;
    for (const auto& [key, mail] : mailbox()->mails) {
        const bool isOwn = mail->type == MailInfo::AllianceConversation && mail->fromUid == data()->playerInfo.uid;
        if (isOwn && (!mail->dialogs || !mail->dialogs->count())) uids += mail->uid + "|";
    }
    if (!uids.empty()) mailbox()->readMailFromServer(uids, "0");
}

void publishAnnouncement() {
    AllianceManager* manager = alliances();
    // The log is updated only if it already holds an entry for the announcement. The chat gets the
    // notice in either case.
    if (manager->events.count(AllianceManager::announcementKey)) manager->addAnnounceEvent();
    AllianceManager::sendNotice(ownAlliance().announce, ChatInfo::Announcement);
}

// Without an alliance the result is false, whatever id the player's data still holds.
bool isOwn(const std::string& allianceId) { return data()->playerInfo.isInAlliance() && allianceId == data()->playerInfo.getAllianceId(); }

// Turns the manager's applicants into member records by way of a row, the form that
// `AllianceInfoMember::listed` reads.
std::vector<AllianceInfoMember> applicants() {
    std::vector<AllianceInfoMember> list;
    for (const auto& [uid, player] : alliances()->applicants) {
        list.push_back(AllianceInfoMember::listed(rowOf({{"uid", uid},
                                                         {"name", player->name},
                                                         {"pic", player->pic},
                                                         {"power", largeNumber(player->power)},
                                                         {"pointId", player->pointId},
                                                         {"mainCityLv", player->mainCityLv}})));
        list.back().isManager = true;
    }
    return list;
}

// `rank` must be from 1 to 5, because `rank - 1` is the index into both lists, even for another
// alliance. Rank 5 gives the leader's title.
std::string rankTitle(int rank, bool ofOwnAlliance) {
    constexpr const char* usual[] = {texts::recruits, texts::soldiers, texts::knights, texts::officers, texts::leader};
    const std::string& own = ownAlliance().rankNames[rank - 1];
    return ofOwnAlliance && !own.empty() ? own : lang(usual[rank - 1]);
}

// Rank 3 gives "icon_lianmeng_r3.png". Unlike `rankTitle`, this also accepts 0.
std::string rankBadge(int rank) { return rank > 0 ? "icon_lianmeng_r" + std::to_string(rank) + ".png" : "icon_lianmeng_new.png"; }

int flagPrice() { return data()->allianceCost[allianceCost::Flag]; }

std::string titleOf(const AllianceInfo& alliance) { return lang(alliance.isOwn() ? texts::myAlliance : texts::allianceTitle); }

std::string headCount(const AllianceInfo& alliance) {
    return std::to_string(alliance.curMember) + "/" + std::to_string(alliance.getSelfAllianceNum());
}

std::string languageOf(const AllianceInfo& alliance) { return CCCommonUtils::getLanguageFNByLocalSN(codeOfLanguage(alliance)); }

void showName(CCLabelZD* label, const AllianceInfo& alliance, float fontSize, float room) {
    label->setFittingString(nameWithAlliance(alliance.name, alliance.abbr, " "), fontSize, {room, 0});
}

void showLeader(CCLabelZD* title, CCLabelZD* name, const AllianceInfo& alliance) {
    constexpr float gap = 10, fontSize = 22;
    // The title must be set before its drawn width is measured below. With the title at 100 and
    // 120 wide, and the name at 400, the name gets 400 - 100 - 120 - 10 = 170.
    title->setString(rankTitle(RANK_LEADER, alliance.isOwn()));
    // The title is left-aligned and the name right-aligned, so the name gets the space that the title leaves between their positions.
    const float room = name->getPositionX() - title->getPositionX() - drawnWidth(title) - gap;
    name->setFittingString(alliance.leaderName, fontSize, {room, 0});
}

void showLanguageFlag(Sprite* sprite, const AllianceInfo& alliance) {
    SpriteFrame* flag = CCLoadSprite::getSF(CCCommonUtils::getLanguageIconByLocalSN(codeOfLanguage(alliance)));
    // Without an icon for the language the sprite is hidden, so it cannot go on showing the flag
    // of another alliance. Finding one makes it visible again.
    sprite->setVisible(flag != nullptr);
    if (flag) sprite->setDisplayFrame(flag);
}

void showBadge(Node* badge, TextNode* number, int count) {
    badge->setVisible(count > 0);
    number->setString(std::to_string(count));
}

}
