#pragma once

#include <climits>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/Outcome.h"

namespace engine {
class HttpClient;
class HttpResponse;
}

namespace game {

/// The chat's channels with their messages, the newest last, and the player's actions on messages and their senders.
class ChatController : public Object {
public:
    /// The item with which the player can pay for a notice to the whole kingdom, instead of gold.
    static constexpr int noticeItem = itemIds::herald;
    /// A message shows its time if it is at least this many seconds later than the previous one.
    static constexpr int timeRowGap = 600;

    static ChatController* getInstance();
    static void purgeData();

    // Channels
    std::vector<ChatInfo> countryChats, allianceChats, boardChats;
    std::vector<ChatInfo>& lines(int channel);
    /// Returns a message of a channel; null if the index is out of range. The pointer is valid until the list changes.
    ChatInfo* lineAt(int channel, long index);
    ChatInfo* findLine(unsigned serial);

    /// Sends a message. Shows a hint and returns false if the text is blank. The server sends the player's own messages back like all
    /// others.
    bool sendCountryChat(const std::string& text, int channel, int kind, const std::string& stamp = "", const Outcome& outcome = {});
    /// Requests the 20 messages before those on the client; the newest 20 if the channel is outdated. Returns false if a partial page has
    /// shown that there are no older ones.
    bool sendRequestChat(int channel, const Outcome& outcome = {});
    /// Like `sendRequestChat`, but sends the request even after such a page.
    int sendRequestChatFromAndroid(int channel, const Outcome& outcome = {});
    bool hasOlderLines(int channel) { return history(channel).hasMore || isOutdated(channel); }
    /// Called at each log-in: marks the channels as outdated, because they lack the messages sent while the connection was lost.
    void startAnew();
    bool isOutdated(int channel) { return history(channel).isOutdated; }
    /// Requests the newest page if it is missing.
    void catchUp(int channel) {
        if (isOutdated(channel)) sendRequestChat(channel);
    }

    void receiveChat(Dictionary* line);
    /// Adds a page of a channel's history: "msg" contains the messages, the newest first, and "type" their channel, if given. Messages of
    /// blocked players are counted but not stored.
    void retRequestChat(const Dictionary* page);
    void receiveNoMessage();
    /// Clears the alliance's channel after the membership has ended.
    void forgetAlliance();
    void showLatestMessage(int channel);

    int chatInterval = 1;    // minimum seconds between two messages of the player
    long selectedIndex = 0;  // index of the message in the kingdom's chat whose actions the player opened last

    // Paid notices
    bool getIsNoticeOpen() const { return m_isNoticeOpen; }
    /// Whether the game offers notices. Only servers that answer named commands accept them.
    bool mayProclaim() const;
    void setIsNoticeOpen(bool isOpen) { m_isNoticeOpen = isOpen; }
    int getNoticeShowTime() const { return m_noticeShowTime; }
    void setNoticeShowTime(int seconds) { m_noticeShowTime = seconds; }
    int getNoticeCharMax() const { return m_noticeCharMax; }
    void setNoticeCharMax(int characters) { m_noticeCharMax = characters; }
    int getNoticePrice() const { return m_noticePrice; }
    void setNoticePrice(int gold) { m_noticePrice = gold; }
    double getNoticeBanTime() const { return m_noticeBanTime; }
    void setNoticeBanTime(double endTime) { m_noticeBanTime = endTime; }
    int noticeBanSecondsLeft() const;
    static bool ownsNoticeItem();
    /// Shows a hint if there is no reply.
    void sendNotice(const std::string& text, int itemId, bool usePoint, const std::string& stamp, const Outcome& outcome = {});

    // Blocking and bans, in ChatControllerActions.cpp. If `uid` is empty, nothing is sent and the result is false.
    bool shieldPlayer(const std::string& uid);
    void unShieldPlayer(const std::string& uid, const std::string& name);
    bool banPlayer(const std::string& uid, int periodIndex);
    bool unBanPlayer(const std::string& uid);
    /// Returns the length in seconds of a ban period that moderators can choose; 0 for an unknown index.
    static int getBanTime(int periodIndex);
    /// A ban period in seconds. Unused in the game.
    int getBanTime() const { return m_banTime; }
    void setBanTime(int seconds) { m_banTime = seconds; }
    /// Sets the end of a sender's ban in all messages of that sender in this channel. An `endTime` of 0 means that the sender is not
    /// banned.
    void markBan(int channel, const std::string& uid, int endTime, const std::string& moderator);

    // Links in messages, and actions for their senders, in ChatControllerActions.cpp
    void joinAnnounceInvitation(const std::string& allianceId);
    /// Requests this player's alliance, and opens its page unless the player has gone elsewhere by then.
    void joinAlliance(const std::string& uid);
    void joinAllianceBtnClick();
    void inviteJoinAlliance(const std::string& uid, const std::string& name);
    /// Requests a shared report, and opens it unless the player has gone elsewhere by then. A report about monsters contains several
    /// fights: the shared one is the newest up to `sharedAt`.
    void viewBattleReport(const std::string& senderUid, int mailId, int sharedAt = INT_MAX);
    void viewDetectReport(const std::string& senderUid, int mailId);
    void showPlayerInfo(const std::string& uid);
    void sendMail(const std::string& name, const std::string& uid);
    /// True while the list of alliances is being opened from the chat. Nothing reads this flag.
    bool isJoiningFromChat = false;
    /// The alliance in the answer to `ChatIsInAllanceCommand`. Unused in the game.
    std::string checkedAllianceId;

    // Translation, in ChatControllerTranslation.cpp
    void addLocalTranslate(const ChatInfo* line);
    /// Reads the original language and the translation from a response. Both are empty if the response contains no translation.
    static void getTranslateInfo(const std::string& answer, std::string& language, std::string& translation);
    static bool checkSameLangBySystem(const std::string& language);
    /// Does nothing, because the game has no tracking service for translations.
    void callXCApiForGoogleTranslate() {}

    // The shell's chat screen, in ChatControllerNative.cpp
    /// Data for the shell to fetch, by batch number: messages in `nativeBatches`, users in `nativeUserBatches`.
    const Ref<Dictionary> nativeBatches = Dictionary::create(), nativeUserBatches = Dictionary::create();
    const Ref<Dictionary> nativeUsers = Dictionary::create();  // users whose data the server has sent for the shell's chat screen, by uid
    void notifyChatMsgToAndroid(Array* messages);
    /// Passes messages to the shell in batches of 20. `screenChannel` is a `ChatServiceLumo::Channel`.
    void notifyMsgToAndroid(Array* messages, int screenChannel, const std::string& id);
    /// Requests newer messages. Unused in the game.
    void getNewMsg(const std::string& rooms);
    void getMultiUserInfo(const std::vector<std::string>& uids);
    void getMultiUserInfoCallback(const Dictionary* answer);

private:
    /// How much of a channel's history the server has sent.
    struct History {
        /// At least this many messages were received, including those of blocked players.
        int held = 0;
        /// The latest request for a page skipped this many messages, counted from the newest one.
        int askedFrom = 0;
        bool hasMore = true;
        bool isOutdated = false;
        /// True while a page is requested.
        bool isAsked = false;
        /// The number of pages requested by `searchUnanswered` since the log-in.
        int pagesSearched = 0;
    };

    History& history(int channel) { return channel == ChatInfo::Alliance ? m_alliance : m_country; }
    void takeNewestPage(int channel, std::vector<ChatInfo> page, bool isLast);
    void searchUnanswered(int channel);
    static void showOnHud(int channel);

    static void joinAnnounceInvitationSuccess();
    void joinAllianceCallback(Object* profile);
    void inviteFunc(Object*);
    static void viewBattleReportSuccess(Object* answer, const std::string& senderUid, int mailId, int sharedAt);
    static void viewDetectReportSuccess(Object* answer, const std::string& senderUid, int mailId);

    void localTranslate();
    void onLocalTranslate(HttpClient* client, HttpResponse* response);

    History m_country, m_alliance;
    int m_requested = ChatInfo::Country;
    bool m_isNoticeOpen = false;
    int m_noticeShowTime = 2, m_noticeCharMax = 140, m_noticePrice = 0, m_banTime = 0;
    double m_noticeBanTime = 0;
    std::string m_invitedName;
    /// The serials of the messages to translate. The first one is being translated.
    std::deque<unsigned> m_translations;
};

inline ChatController* chat() { return ChatController::getInstance(); }

}
