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

/// The chat's channels, newest line last, and all that the player can do from a line. Each job has a source file.
class ChatController : public Object {
public:
    /// The item that pays for a notice to the whole kingdom.
    static constexpr int noticeItem = itemIds::herald;
    /// Seconds between two lines from which on the later one shows its time.
    static constexpr int timeRowGap = 600;

    static ChatController* getInstance();
    static void purgeData();

    // Channels
    std::vector<ChatInfo> countryChats, allianceChats, boardChats;
    std::vector<ChatInfo>& lines(int channel);
    /// Null past the end. Good until the list changes.
    ChatInfo* lineAt(int channel, long index);
    ChatInfo* findLine(unsigned serial);

    /// False, and the player is told, for a line without a letter. What was sent comes back like every other line.
    bool sendCountryChat(const std::string& text, int channel, int kind, const std::string& stamp = "", const Outcome& outcome = {});
    /// Asks for the 20 lines before those that are here; false when there are no older ones.
    bool sendRequestChat(int channel, const Outcome& outcome = {});
    /// Asks even when the last page was short.
    int sendRequestChatFromAndroid(int channel, const Outcome& outcome = {});
    bool hasOlderLines(int channel) { return history(channel).hasMore || isOutdated(channel); }
    /// At a log-in: what was said while the link was down is missing, until the newest page has come.
    void startAnew();
    bool isOutdated(int channel) { return history(channel).isOutdated; }
    /// Asks for the newest page if it is missing.
    void catchUp(int channel) {
        if (isOutdated(channel)) sendRequestChat(channel);
    }

    void receiveChat(Dictionary* line);
    /// A page of older lines under "msg", the newest first, and perhaps their channel under "type". Lines of blocked players
    /// count, but are not kept.
    void retRequestChat(const Dictionary* page);
    void receiveNoMessage();
    /// The player's alliance is another one now, or none.
    void forgetAlliance();
    void showLatestMessage(int channel);

    // What the window keeps while it is closed
    int chatInterval = 1;  // seconds between two of the player's lines
    long selectedIndex = 0;

    // Paid notices
    bool getIsNoticeOpen() const { return m_isNoticeOpen; }
    /// Whether the player's own notices find somebody who takes them.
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
    /// The player is told when nobody has taken it.
    void sendNotice(const std::string& text, int itemId, bool usePoint, const std::string& stamp, const Outcome& outcome = {});

    // Blocking and bans, in ChatControllerActions.cpp; false when there is nobody to name
    bool shieldPlayer(const std::string& uid);
    void unShieldPlayer(const std::string& uid, const std::string& name);
    bool banPlayer(const std::string& uid, int periodIndex);
    bool unBanPlayer(const std::string& uid);
    /// The seconds of a period that moderators can choose; 0 for an unknown one.
    static int getBanTime(int periodIndex);
    /// The period that was chosen last.
    int getBanTime() const { return m_banTime; }
    void setBanTime(int seconds) { m_banTime = seconds; }
    /// Notes a ban, or its end, on a sender's lines.
    void markBan(int channel, const std::string& uid, int endTime, const std::string& moderator);

    // Where a line leads
    void joinAnnounceInvitation(const std::string& allianceId);
    /// Shows the alliance of this player.
    void joinAlliance(const std::string& uid);
    void joinAllianceBtnClick();
    void inviteJoinAlliance(const std::string& uid, const std::string& name);
    /// A mail holds all hunts: the one that was shared is the newest of that time.
    void viewBattleReport(const std::string& senderUid, int mailId, int sharedAt = INT_MAX);
    void viewDetectReport(const std::string& senderUid, int mailId);
    void showPlayerInfo(const std::string& uid);
    void sendMail(const std::string& name, const std::string& uid);
    /// The list of alliances is being opened from the chat.
    bool isJoiningFromChat = false;
    /// Of the player whom the server was last asked about.
    std::string checkedAllianceId;

    // Translation, in ChatControllerTranslation.cpp
    void addLocalTranslate(const ChatInfo* line);
    /// Both texts are empty for an answer that holds none.
    static void getTranslateInfo(const std::string& answer, std::string& language, std::string& translation);
    static bool checkSameLangBySystem(const std::string& language);
    /// The query would go to a tracking service that the game does not have.
    void callXCApiForGoogleTranslate() {}

    // The shell's chat screen, in ChatControllerNative.cpp
    /// Messages and users that wait for it, by batch number.
    const Ref<Dictionary> nativeBatches = Dictionary::create(), nativeUserBatches = Dictionary::create();
    const Ref<Dictionary> nativeUsers = Dictionary::create();  // by uid
    void notifyChatMsgToAndroid(Array* messages);
    /// In batches of 20, for one of the screen's own channels.
    void notifyMsgToAndroid(Array* messages, int screenChannel, const std::string& id);
    /// Asks for what is newer than "id|seqid|type", of which several are joined by ",".
    void getNewMsg(const std::string& rooms);
    void getMultiUserInfo(const std::vector<std::string>& uids);
    void getMultiUserInfoCallback(const Dictionary* answer);

private:
    /// How many lines of the channel the server has sent, and whether it may have older ones.
    struct History {
        int held = 0;
        /// Where the page that was asked for last begins.
        int askedFrom = 0;
        bool hasMore = true;
        bool isOutdated = false;
        /// A page is on its way.
        bool isAsked = false;
    };

    History& history(int channel) { return channel == ChatInfo::Alliance ? m_alliance : m_country; }
    void takeNewestPage(int channel, std::vector<ChatInfo> page, bool isLast);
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
    /// Serials of lines; the first is on its way.
    std::deque<unsigned> m_translations;
};

inline ChatController* chat() { return ChatController::getInstance(); }

}
