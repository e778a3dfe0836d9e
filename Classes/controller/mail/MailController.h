#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Classes/controller/mail/MailPages.h"
#include "Classes/engine.h"
#include "Classes/model/mail/MailDialogInfo.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/model/mail/MailInfo.h"
#include "Classes/net/Outcome.h"

namespace engine {
class HttpClient;
class HttpResponse;
class Json;
}

namespace game {

/// The tabs of the inbox. The server divides each of them into pages.
enum MailPage { ConversationPage, ReportPage, NoticePage, SavedPage };
enum ReloadMailType { ReloadMailList, ReloadConversation };

/// The player's mailbox: the mails on the client, and the operations on them.
class MailController : public Object {
public:
    static constexpr int pageSize = MailPages::size;
    /// The most mails whose contents may be requested at once. The contents of a conversation are its last ten letters, and the game closes
    /// the connection if a reply is longer than `frames::longestReply`.
    static constexpr int readAtOnce = 5;

    static MailController* getInstance();
    static void purgeData();

    // The mailbox

    /// The key is the mail's id. For a chat room, the key is the room's id; for a conversation without messages, the partner's id.
    std::map<std::string, Ref<MailInfo>> mails;
    /// Returns the mail with this id; null if the client does not have it.
    MailInfo* find(const std::string& uid) const;
    /// Returns the first mail of this type, or null.
    MailInfo* findByType(int type) const;
    /// Returns the private conversation with this partner or, without `isPrivate`, another mail in `PersonalTab` with this `fromUid`. Null
    /// if there is none.
    MailInfo* findConversation(const std::string& partnerUid, bool isPrivate) const;
    /// Removes all mails from the client and resets its counters, except the server's total.
    void clearMails();

    MailInfo* addMailToList(const Dictionary* mail, bool withContent);
    MailInfo* addMail(const Dictionary* mail, bool withContent, bool notify);
    void addMails(const Array* list, bool withContent);
    /// Adds a page of a tab. The first page replaces all mails on the client, unless it is empty or `askForNews` requested it. Ignores the
    /// page if another tab has been requested since.
    void addPage(int tab, int page, const Array* rows);
    const MailPages& getPages() const { return m_pages; }
    MailResourceCellInfo* createResourceCellInfo(const Dictionary* mail);
    /// Stores a grouped report: one mail that contains several reports as entries. Posts no notification.
    MailGroupInfo* fileGroup(const Dictionary* mail);
    void pushMailResourceFirst(const Dictionary* mail) { pushGroup(mail); }
    void pushMailResourceHelpFirst(const Dictionary* mail) { pushGroup(mail); }
    void pushMailMonsterFirst(const Dictionary* mail) { pushGroup(mail); }
    // Functions that append an older entry to a grouped report
    void addOneResourceToMail(const Dictionary* entry, MailResourceCellInfo* group);
    void addOneMonsterToMail(const Dictionary* entry, MailMonsterCellInfo* group);
    void addOneResourceHelpToMail(const Dictionary* entry, MailResourceHelpCellInfo* group);
    // Functions that insert the newest entry of a pushed mail at the front of a grouped report
    void addOneResourceToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }
    void addOneMonsterToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }
    void addOneResourceHelpToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }

    static MailPage getPageTypeByMailType(int type, int = 0);
    /// Whether this tab of the inbox lists the mail.
    static bool isListedIn(int page, const MailInfo& mail);
    enum CounterKind { PlayerCounter, SystemCounter, AnnounceCounter, StudioCounter, ModeratorCounter };
    static CounterKind getMailTabTypeByInfo(const MailInfo* mail);
    /// The client's counters for one kind of mail.
    struct Counters {
        int &all, &unread;
    };
    static Counters countersOf(const MailInfo& mail);
    int getCountByType(int tab) const;
    /// Sorts the mail ids in place, the newest mail first, and returns them.
    Array* getSortMailByTime(Array* uids) const;
    /// Returns the ids of all mails that `fits` accepts: first the unread ones, then the read ones, each from newest to oldest.
    Array* listUnreadFirst(const std::function<bool(const MailInfo&)>& fits) const;
    /// Returns the ids of the mails in the report or notice tab, unread ones first. Null for other tabs and for an empty tab.
    Array* getMailListByPageType(int page) const;
    /// Saves the current list of this mail type's tab, for the previous and next buttons of an open mail.
    void copyMailListByPageType(int type);
    /// Adds the mails that have arrived since `copyMailListByPageType` to the front of the saved list. The older mails keep their order,
    /// even if the tab now sorts them differently.
    void addNewsToBrowseList(int type);
    MailInfo* ifHasOtherEmail(const std::string& uid, bool previous) const;
    void setMailReadByUid(const std::string& uid);
    void showMailWarning();
    bool isMailFull(int /*kind*/) const { return false; }

    // Choosing and deleting

    /// True while the lists show check boxes for choosing the mails to delete.
    bool delState = false;
    std::vector<std::string> opMailUids, opFromUids;
    std::vector<int> opMailTypes;
    /// Chooses the mail or, if `uid` is empty, the whole tab: a `MailInfo::Tab` from `AnnounceTab` on. The game never chooses a whole tab.
    void addToOpMails(const std::string& uid, int tab);
    void removeFromOpMails(const std::string& uid, int tab);
    bool isInOpMails(const std::string& uid, int tab) const;
    void addFromUidsToOpMail(const std::string& fromUid);
    void removeFromUidFromOpMails(const std::string& fromUid);
    void clearOpMails();
    bool canOp() const { return !opMailUids.empty() || !opMailTypes.empty(); }
    /// Deselects mails that have no reward to collect. Unused in the game.
    bool canOpReward();

    /// The result of trying to delete a mail.
    enum Removal { Removed, KeptSaved, KeptForReward };
    Removal updateMailCount(const std::string& uid);
    Removal updateMailCountByType(int tab);
    /// Removes the chosen mails after the server has deleted them. `leftOver` has the new counters of the groups that were deleted as a
    /// whole; the game passes null.
    void endRemoveAllOpMails(const Dictionary* leftOver);
    void endRewardAllOpMails();

    /// Deletes the mails on the client and on the server. `uids` are joined by ","; `rowIndex` is −1 if no list shows the mail.
    void removeMail(const std::string& uids, const std::string& types, int rowIndex);
    /// Removes the mails on the client only. Unused in the game.
    void removeMail(const std::string& uids);
    void removeResourceMail(const std::string& uid, int rowIndex);
    void removeOneMailResource(const std::string& groupUid, const std::string& entryUid, const std::string& type = "");
    void removeMailDialog(const std::string& mailUid, const std::string& messageUid, const std::string& type = "");
    void removeDialogMail(const std::string& fromUid, const std::string& mailUid, int rowIndex);

    // Requests

    /// Sends a mail. Shows a hint and returns false if the recipient or the text is missing.
    bool sendMail(const std::string& name, const std::string& title, const std::string& contents, const std::string& allianceId = "",
                  const std::string& answeredMailUid = "", bool = false, int = 0, const std::string& targetUid = "", int = 0,
                  const std::string& = "", bool = false, const Outcome& outcome = {});
    void reloadMailMore(ReloadMailType kind, int page, int mailId, int group, const Outcome& outcome = {});
    void reloadMailDialogMore(int mailId, int page, const Outcome& outcome = {});
    int getNextPage() const;
    /// After a log-in, updates the mails if a popup is open, and finds out which unconfirmed letters have arrived.
    void renewMails();
    /// Requests the contents of these mails. `uids` are joined by "|".
    void readMailFromServer(const std::string& uids, const std::string& types = "", const Outcome& outcome = {});
    /// Reports to the server that the player has read the mail. Call this before marking the mail as read: if the request fails, the state
    /// at the time of the call is restored.
    void notyfyReadMail(const std::string& uid, int type = 0);
    void notifyReadAllMailByType(int group, Outcome outcome = {});
    void removeMailFromServer(const std::string& uid, int type = 0, const Outcome& outcome = {});
    void removeBrantchMailFromServer();
    void removeAllOpMails();
    void deleteAllMailByType(int group, Outcome outcome = {});
    void sendSaveMailRequest(bool save, const std::string& uid, const Outcome& outcome = {});
    void getMailReward(int mailId, const Outcome& outcome = {});
    void rewardAllOpMails();
    void removeAllMailFromServer();
    void requestMoreMail(const std::string& fromUser, const std::string& mailUid, int count);
    std::string lastUnsavedUid;
    /// Mail id → server time, in seconds, until which the report cannot be shared again.
    std::map<std::string, int> sharePauseEnds;

    // Decoding received contents into a mail on the client

    /// Decodes a battle report.
    void refreshMailContent(const std::string& uid, const Dictionary* report);
    /// Decodes a text, which may consist of a text id and its arguments.
    void refreshMailContent(const std::string& uid, const std::string& contents);
    void refreshOcupyContnet(const std::string& uid, const Dictionary* report);
    void refreshDetectContent(const std::string& uid, Dictionary* report);
    void refreshDetectedContent(const std::string& uid, Dictionary* report);
    void refreshInviteTeleportContent(const std::string& uid, const Dictionary* invitation);
    void refreshExploreContnet(const std::string& uid, const Dictionary* report);
    void refreshDiGongContnet(const std::string& uid, const Dictionary* report);
    void refreshSysNoticeContent(const std::string& uid, const Dictionary* notice);
    void refreshGeneralTrainConten(const std::string& uid, const Dictionary* report);
    void refreshWorldBossConten(const std::string& uid, Dictionary* report);
    void refreshAllianceInviteContnet(const std::string& uid, const Dictionary* invitation);
    void refreshAllianceApplyContnet(const std::string& uid, const Dictionary* application);
    void refreshAllianceKickOutContent(const std::string& uid, const Dictionary* notice);
    /// Returns the id of the text that describes this effect, or "" if there is none.
    static std::string getAddDlgByNum(const std::string& number);
    /// Returns the name of the player who led the attack on a world boss.
    static std::string leaderOfBossFight(const MailInfo& mail);

    // Conversations

    std::string dialogPartnerUid, dialogPartnerName;
    int dialogKind = MailInfo::Letter;
    /// Opens the conversation with another player. The type `AllianceConversation` also finds a letter from that player to the whole
    /// alliance; `Letter` would find private letters only.
    void openConversationWith(const std::string& name, const std::string& uid) {
        openMailDialogViewFirst(name, uid, "", MailInfo::AllianceConversation);
    }
    /// Requests the conversation from the server, and opens it when the reply arrives, unless the player has gone elsewhere by then.
    void openMailDialogViewFirst(const std::string& partnerName, const std::string& partnerUid, const std::string& = "",
                                 int kind = MailInfo::AllianceConversation);
    bool isOpeningDialog() const { return m_isOpeningDialog; }
    /// Whether a conversation with this one's partner is being opened. Replies for other conversations may arrive meanwhile.
    bool isOpening(const MailInfo& conversation) const { return m_isOpeningDialog && conversation.fromUid == dialogPartnerUid; }
    void getMailDialogDataBack(Object* = nullptr);
    /// Adds a page of messages to the present ones, or replaces these if `clearFirst` is set.
    void refreshMailDialogContent(const std::string& uid, const Dictionary* page, bool clearFirst, bool notify);
    /// Inserts the message at `index`; −1 appends it.
    void addOneDialogToMail(MailInfo* mail, const Dictionary* message, bool notify, int index);
    void addOneDialogToMail(const Dictionary* message, const std::string& uid);
    /// Removes the empty conversation that the client created for this partner, and copies the partner's name from it to `begun`.
    void replaceEmptyConversation(MailInfo& begun);
    /// Stores the empty conversation with this letter's sender, if there is one, under the letter's id. The record stays the same, because
    /// a page may be showing it.
    void beginEmptyConversation(const Dictionary* letter);
    /// Appends a message that was just sent or received. Creates the conversation if it does not exist yet.
    void addOneDialogToMailEnd(const Dictionary* message, const std::string& mailUid, int channel);
    void pushMailDialogFirst(const Dictionary* mail);
    /// Marks the conversation as read, on the client and on the server.
    void exitMailDialog(MailInfo* mail);

    // The shell's chat screen

    /// Messages that the shell has yet to fetch, by batch number.
    const Ref<Dictionary> nativeBatches = Dictionary::create();
    /// Converts the message into the form that the shell reads.
    static Object* forNativeScreen(MailInfo* mail, MailDialogInfo* message, bool flag, int channel);
    void handleMailMessage(MailInfo* mail, MailDialogInfo* message, bool flag, int channel);
    /// Opens the chat room on the game's own page.
    void openRoom(MailInfo* room);
    void notifyMailMsgToAndroid(Array* messages, const std::string& key);
    /// Marks the room that `openRoom` opened last as read, and lets the lists update.
    void updateMailList();
    MailInfo* getOldOpenMailInfo() const { return m_oldOpenMail; }
    void setOldOpenMailInfo(MailInfo* mail) { m_oldOpenMail = mail; }

    // Translation

    void initTranslateMails();
    void backInitTranslateMails(const Array* translations, const std::string& mailUids);
    void addLocalTranslate(MailDialogInfo* message);

    // Chat rooms

    std::string pendingRoomName, pendingMemberNames, pendingMemberUids;
    const Ref<Array> allianceMemberList = Array::create();
    Array* getChatRoomIdArray() const { return m_chatRoomIds; }
    void setChatRoomIdArray(Array* ids) { m_chatRoomIds = ids; }
    Dictionary* getTempChatRoomMsgDic() const { return m_tempChatRoomMessages; }
    void setTempChatRoomMsgDic(Dictionary* messages) { m_tempChatRoomMessages = messages; }
    bool getChatRoomEnable() const { return m_chatRoomEnable; }
    void setChatRoomEnable(bool enable) { m_chatRoomEnable = enable; }

    void setChatRoomInfo(const std::string& roomName, const std::string& memberNames, const std::string& memberUids);
    /// Creates a room with the pending name and members.
    void createChatRoom(const std::string& firstMessage);
    void createChatRoom(const std::string& memberNames, Array* memberUids, const std::string& name, const std::string& firstMessage);
    void inviteChatRoomMembers(const std::string& names, Array* uids, const std::string& roomId);
    void kickChatRoomMembers(const std::string& names, Array* uids, const std::string& roomId);
    void modifyChatRoomName(const std::string& name, const std::string& roomId);
    void quitChatRoom(const std::string& roomId);
    void quitAllChatRoom();
    void getChatRoomMember(const std::string& roomId);
    void initChatRoomList();
    void getAllianceMember();
    void sendChatRoomMsg(const std::string& message, const std::string& roomId, const Outcome& outcome = {});
    void requestChatRoomMsgRecord(bool flag, int sequenceId, int count, const std::string& roomId);
    /// Requests older messages of the room, up to about 20 in all. Does nothing if the client has no message yet.
    void getChatRoomMsgRecord(bool flag, const std::string& roomId);
    static Dictionary* parseChatRoomJsonMsg(const Json& outer, const Json& body);
    /// Handles a message of a chat room. With `refreshOnly`, returns null for a room that the client does not have.
    MailDialogInfo* parseChatRoomDic(const Dictionary* message, bool updateMembers, bool refreshOnly, bool isNewMessage);
    void removeChatRoomDialog(const std::string& roomId, int rowIndex);
    void removeSlectChatRoom(const std::string& roomId);
    void deleteChatRoomById(const std::string& roomId);

private:
    MailInfo* file(const Dictionary* mail);
    void pushGroup(const Dictionary* mail);
    void addNewestEntry(const Dictionary* mail, const std::string& groupUid);
    /// Whether the current tab lists the mail and the server has it.
    bool isHere(const MailInfo& mail) const;
    int countHere() const;
    /// Removes the mail from the mailbox and from the counters of its tab: `unread` from the unread counter. If `deletion` fails, the mail
    /// is restored.
    void drop(const std::string& key, int unread, Outcome* deletion = nullptr);
    void markAllRead(int page);
    void askForPage(int tab, int page, Outcome outcome);
    void renewHeldMails();
    /// Requests the first page of a tab again, to add new mails to those on the client. If another tab is current, no mails are added, but
    /// the reply still shows which sent letters have arrived.
    void askForNews(int tab);
    /// Removes the mails that the server no longer has. `asked` has the ids of the requested mails, `told` those of the received ones.
    void dropMissing(const std::vector<std::string>& asked, const Array* told);
    void dropChatRoom(const std::string& roomId);
    void endBatchDelete(const std::vector<std::string>& deleted);
    MailInfo* findOpenedConversation() const;
    MailInfo* addEmptyConversation();
    MailInfo* startConversation(const Dictionary* message, const std::string& mailUid);
    static void takeLatest(MailInfo& mail, MailDialogInfo* message);
    static void tellConversationChanged();
    void localTranslate();
    void onMailLocalTranslate(HttpClient* client, HttpResponse* response);

    Ref<Array> browseList;
    MailPages m_pages;
    /// The current tab of the inbox: the one whose mails `reloadMailMore` last requested.
    std::optional<int> m_askedTab;
    /// The number of open requests for pages.
    int m_pagesOut = 0;
    /// Ids of the mails that were deleted since these pages were requested. The pages may still contain them.
    std::set<std::string> m_goneSince;
    /// True while a first page is requested only for its new mails. That page must not replace the mails on the client.
    bool m_awaitsNews = false;
    bool translationsRequested = false, m_isOpeningDialog = false, m_chatRoomEnable = true;
    Ref<MailInfo> m_oldOpenMail;
    std::deque<Ref<MailDialogInfo>> translationQueue;
    Ref<Array> m_chatRoomIds = Array::create();
    Ref<Dictionary> m_tempChatRoomMessages = Dictionary::create();
};

inline MailController* mailbox() { return MailController::getInstance(); }

}
