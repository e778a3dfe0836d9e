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

/// The inbox's tabs, which are also the groups that the server pages by.
enum MailPage { ConversationPage, ReportPage, NoticePage, SavedPage };
enum ReloadMailType { ReloadMailList, ReloadConversation };

/// The player's mails, as far as the server has told of them, and all that he can do with them. Each job has a source file.
class MailController : public Object {
public:
    static constexpr int pageSize = MailPages::size;

    static MailController* getInstance();
    static void purgeData();

    // The mailbox

    /// By id; a conversation without a line yet by its partner's id, a chat room by the room's.
    std::map<std::string, Ref<MailInfo>> mails;
    /// Null when it is not here.
    MailInfo* find(const std::string& uid) const;
    /// The first of this type.
    MailInfo* findByType(int type) const;
    /// The conversation with this partner: the private one, or else the one on behalf of an alliance.
    MailInfo* findConversation(const std::string& partnerUid, bool isPrivate) const;
    /// Forgets all mails and the client's counters.
    void clearMails();

    MailInfo* addMailToList(const Dictionary* mail, bool withContent);
    MailInfo* addMail(const Dictionary* mail, bool withContent, bool notify);
    void addMails(const Array* list, bool withContent);
    /// A page of a tab. The first one replaces all mails that are here; a tab that the player has left is of no use any more.
    void addPage(int tab, int page, const Array* rows);
    const MailPages& getPages() const { return m_pages; }
    MailResourceCellInfo* createResourceCellInfo(const Dictionary* mail);
    /// A grouped report with its entries, without telling anybody.
    MailGroupInfo* fileGroup(const Dictionary* mail);
    void pushMailResourceFirst(const Dictionary* mail) { pushGroup(mail); }
    void pushMailResourceHelpFirst(const Dictionary* mail) { pushGroup(mail); }
    void pushMailMonsterFirst(const Dictionary* mail) { pushGroup(mail); }
    // An older entry
    void addOneResourceToMail(const Dictionary* entry, MailResourceCellInfo* group);
    void addOneMonsterToMail(const Dictionary* entry, MailMonsterCellInfo* group);
    void addOneResourceHelpToMail(const Dictionary* entry, MailResourceHelpCellInfo* group);
    // The newest entry of a pushed mail
    void addOneResourceToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }
    void addOneMonsterToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }
    void addOneResourceHelpToMail(const Dictionary* mail, const std::string& groupUid) { addNewestEntry(mail, groupUid); }

    static MailPage getPageTypeByMailType(int type, int = 0);
    /// Whether a tab of the inbox lists it.
    static bool isListedIn(int page, const MailInfo& mail);
    enum CounterKind { PlayerCounter, SystemCounter, AnnounceCounter, StudioCounter, ModeratorCounter };
    static CounterKind getMailTabTypeByInfo(const MailInfo* mail);
    /// The client's two counters that a mail belongs to.
    struct Counters {
        int &all, &unread;
    };
    static Counters countersOf(const MailInfo& mail);
    int getCountByType(int tab) const;
    /// Sorts ids in place, the newest first.
    Array* getSortMailByTime(Array* uids) const;
    /// The ids of the mails that fit: unread ones first, of each the newest first.
    Array* listUnreadFirst(const std::function<bool(const MailInfo&)>& fits) const;
    /// Null for conversations and for an empty page.
    Array* getMailListByPageType(int page) const;
    /// Keeps the page of this type of mail for stepping through it.
    void copyMailListByPageType(int type);
    /// Puts those that have come since before the others, so that whoever steps through them keeps his place.
    void addNewsToBrowseList(int type);
    MailInfo* ifHasOtherEmail(const std::string& uid, bool previous) const;
    void setMailReadByUid(const std::string& uid);
    void showMailWarning();
    bool isMailFull(int /*kind*/) const { return false; }

    // Choosing and deleting

    /// The lists show boxes to choose the mails that are to go.
    bool delState = false;
    std::vector<std::string> opMailUids, opFromUids;
    std::vector<int> opMailTypes;
    /// Without an id, the whole tab.
    void addToOpMails(const std::string& uid, int tab);
    void removeFromOpMails(const std::string& uid, int tab);
    bool isInOpMails(const std::string& uid, int tab) const;
    void addFromUidsToOpMail(const std::string& fromUid);
    void removeFromUidFromOpMails(const std::string& fromUid);
    void clearOpMails();
    bool canOp() const { return !opMailUids.empty() || !opMailTypes.empty(); }
    /// Drops chosen mails that have nothing to take.
    bool canOpReward();

    /// What became of a mail that was to go.
    enum Removal { Removed, KeptSaved, KeptForReward };
    Removal updateMailCount(const std::string& uid);
    Removal updateMailCountByType(int tab);
    /// The server has deleted the chosen mails; `leftOver` tells by group what it kept.
    void endRemoveAllOpMails(const Dictionary* leftOver);
    void endRewardAllOpMails();

    /// Ids joined by ","; −1 for no row.
    void removeMail(const std::string& uids, const std::string& types, int rowIndex);
    /// On the client only; saved mails just lose their mark.
    void removeMail(const std::string& uids);
    void removeResourceMail(const std::string& uid, int rowIndex);
    void removeOneMailResource(const std::string& groupUid, const std::string& entryUid, const std::string& type = "");
    void removeMailDialog(const std::string& mailUid, const std::string& messageUid, const std::string& type = "");
    void removeDialogMail(const std::string& fromUid, const std::string& mailUid, int rowIndex);

    // Requests

    /// False, and the player is told, without a recipient or without words.
    bool sendMail(const std::string& name, const std::string& title, const std::string& contents, const std::string& allianceId = "",
                  const std::string& answeredMailUid = "", bool = false, int = 0, const std::string& targetUid = "", int = 0,
                  const std::string& = "", bool = false, const Outcome& outcome = {});
    void reloadMailMore(ReloadMailType kind, int page, int mailId, int group, const Outcome& outcome = {});
    void reloadMailDialogMore(int mailId, int page, const Outcome& outcome = {});
    int getNextPage() const;
    /// After a lost link, asks what has become of the mails that are here, and which are new.
    void renewMails();
    /// Ids joined by "|".
    void readMailFromServer(const std::string& uids, const std::string& types = "", const Outcome& outcome = {});
    /// To be called before the mail is marked as read: when the server refuses, it is unread again.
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
    /// By mail: how long a shared report cannot be shared again.
    std::map<std::string, int> sharePauseEnds;

    // Contents, decoded into a mail that is here

    /// A battle.
    void refreshMailContent(const std::string& uid, const Dictionary* report);
    /// A text, which may be coded.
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
    /// The text id for an effect's number; "" for one without.
    static std::string getAddDlgByNum(const std::string& number);
    /// Who led the attack on a world boss.
    static std::string leaderOfBossFight(const MailInfo& mail);

    // Conversations

    std::string dialogPartnerUid, dialogPartnerName;
    int dialogKind = MailInfo::Letter;
    /// Opens the conversation with another player.
    void writeTo(const std::string& name, const std::string& uid) {
        openMailDialogViewFirst(name, uid, "", MailInfo::AllianceConversation);
    }
    /// Asks for the conversation and opens it when it has come.
    void openMailDialogViewFirst(const std::string& partnerName, const std::string& partnerUid, const std::string& = "",
                                 int kind = MailInfo::AllianceConversation);
    bool isOpeningDialog() const { return m_isOpeningDialog; }
    /// Older lines of another conversation may come meanwhile.
    bool isOpening(const MailInfo& conversation) const { return m_isOpeningDialog && conversation.fromUid == dialogPartnerUid; }
    void getMailDialogDataBack(Object* = nullptr);
    /// A page of messages; without `clearFirst` it goes before those that are here.
    void refreshMailDialogContent(const std::string& uid, const Dictionary* page, bool clearFirst, bool notify);
    /// At the end for −1.
    void addOneDialogToMail(MailInfo* mail, const Dictionary* message, bool notify, int index);
    void addOneDialogToMail(const Dictionary* message, const std::string& uid);
    /// The empty conversation that the client made for this partner gives way to the server's, and hands on his name.
    void replaceEmptyConversation(MailInfo& begun);
    /// A message that was just sent or has just come; makes the conversation when it is the first.
    void addOneDialogToMailEnd(const Dictionary* message, const std::string& mailUid, int channel);
    void pushMailDialogFirst(const Dictionary* mail);
    /// The player has read it.
    void exitMailDialog(MailInfo* mail);

    // The shell's chat screen

    /// Messages that wait for it, by batch number.
    const Ref<Dictionary> nativeBatches = Dictionary::create();
    /// A message in the form that the screen takes.
    static Object* forNativeScreen(MailInfo* mail, MailDialogInfo* message, bool flag, int channel);
    void handleMailMessage(MailInfo* mail, MailDialogInfo* message, bool flag, int channel);
    /// Announces the conversation and stores its messages.
    void handOverConversation(MailInfo* mail);
    /// On the game's own page: the shell has none for a room.
    void openRoom(MailInfo* room);
    void notifyMailMsgToAndroid(Array* messages, const std::string& key);
    /// The screen has closed.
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
    /// With the pending name and members.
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
    /// Asks for the messages before the oldest that is here.
    void getChatRoomMsgRecord(bool flag, const std::string& roomId);
    static Dictionary* parseChatRoomJsonMsg(const Json& outer, const Json& body);
    /// Files a room's message. Null with `refreshOnly` for a room that is not here.
    MailDialogInfo* parseChatRoomDic(const Dictionary* message, bool updateMembers, bool refreshOnly, bool isNewMessage);
    void removeChatRoomDialog(const std::string& roomId, int rowIndex);
    void removeSlectChatRoom(const std::string& roomId);
    void deleteChatRoomById(const std::string& roomId);

private:
    MailInfo* file(const Dictionary* mail);
    void pushGroup(const Dictionary* mail);
    void addNewestEntry(const Dictionary* mail, const std::string& groupUid);
    /// One of the present tab's mails, as the server counts them.
    bool isHere(const MailInfo& mail) const;
    /// How many of the present tab's mails are here.
    int countHere() const;
    /// Takes it out of the mailbox, and this many out of its unread counter. It comes back when the deletion fails.
    void drop(const std::string& key, int unread, Outcome* deletion = nullptr);
    void markAllRead(int page);
    void askForPage(int tab, int page, Outcome outcome);
    void renewHeldMails();
    /// Asks for the newest page of a tab. The present tab keeps the mails that are here.
    void askForNews(int tab);
    /// The server has told of some of those that it was asked for. What it no longer has goes.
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
    /// The tab that was asked for last.
    std::optional<int> m_askedTab;
    /// Pages that are on their way, and the mails that have left since: they may still stand on one.
    int m_pagesOut = 0;
    std::set<std::string> m_goneSince;
    /// The next first page was asked for its news, and replaces nothing.
    bool m_awaitsNews = false;
    bool translationsRequested = false, m_isOpeningDialog = false, m_chatRoomEnable = true;
    Ref<MailInfo> m_oldOpenMail;
    std::deque<Ref<MailDialogInfo>> translationQueue;
    Ref<Array> m_chatRoomIds = Array::create();
    Ref<Dictionary> m_tempChatRoomMessages = Dictionary::create();
};

inline MailController* mailbox() { return MailController::getInstance(); }

}
