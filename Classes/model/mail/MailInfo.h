#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A mail: a conversation, a system notice, or a report.
class MailInfo : public Object {
public:
    enum Type {
        Letter = 0,
        AllianceLetter = 1,
        System = 2,
        Monsters = 3,
        Occupation = 4,
        Gathered = 5,
        Battle = 6,
        Scouting = 7,
        Scouted = 8,
        ResourceHelp = 9,
        AllianceConversation = 10,
        AllianceApplication = 12,
        TeleportInvitation = 13,
        AllianceKickOut = 14,
        AllianceInvitation = 15,
        GeneralTraining = 17,
        Announcement = 18,
        SystemGrant = 19,
        Underground = 20,
        Studio = 21,
        Exploration = 22,
        ServerNotice = 23,
        UpdateNotice = 24,
        Moderator = 26,
        Gift = 27,
        Purchase = 28,
        WorldBoss = 29,
        ChatRoom = 30
    };
    /// The values of `tabType`, which determines the mail's counters in `MailCountObj`.
    enum Tab { PersonalTab, SystemTab, AnnounceTab, StudioTab, ReportTab, ModeratorTab };
    /// The values of `pointType`: the place that a report is about, or `ScoutTurnedAway` if the scouting failed.
    enum Target { CityTarget = 1, CampTarget = 2, MineTarget = 3, ThroneTarget = 8, ScoutTurnedAway = 10000 };

    static MailInfo* create();
    /// Reads the mail's data for the inbox, and clears its report.
    virtual void parse(const Dictionary* mail);
    /// Reads a battle report that was opened from a link in the chat.
    void parseBattleMail(const Dictionary* report);
    /// Reads the data that battle reports from all sources have in common.
    void takeBattle(const Dictionary* report);
    void takeBossFigures(const Dictionary* report);
    /// Reads "pointType" if the report has it as text; otherwise `pointType` does not change.
    void takePointType(const Dictionary* report);
    /// Sets the sender's portrait. An empty name or "0" stands for the default portrait.
    void setPicOrDefault(const std::string& name);
    virtual int getCreateTime() const { return type == Gathered ? 0 : createTime; }

    bool isUnread() const { return status == 0; }
    /// Whether the mail has a reward that has not been collected.
    bool hasReward() const { return !rewardId.empty() && !rewardStatus; }
    bool isAnnouncement() const { return type == Announcement || type == ServerNotice || type == UpdateNotice; }
    /// Whether the mail is a conversation with a single player.
    bool isPrivateLetter() const { return type == Letter || type == Moderator; }
    /// Whether the mail's type is one that groups several reports in one mail.
    bool isGrouped() const { return type == Monsters || type == Gathered || type == ResourceHelp; }
    /// Returns "city", "camp" or "mine" in the player's language; "" for other targets.
    std::string scoutedTarget() const;
    /// For a mail about scouting: whether it consists only of a line of text.
    bool isScoutingWithoutReport() const { return type == Scouting ? pointType == ScoutTurnedAway : itemIdFlag == 1; }
    /// Whether the server has this mail. False for a chat room, and for a new conversation without messages: the client has created it,
    /// with the partner's id as its `uid`.
    bool isOnServer() const;
    /// Whether this is a conversation without messages, which the client has created to show its page. Its `uid` is the partner's id.
    bool isEmptyConversation() const { return type != ChatRoom && uid == fromUid && dialogs && !dialogs->count(); }
    /// The key under which the mailbox stores this mail.
    const std::string& key() const { return type == ChatRoom ? chatRoomId : uid; }

    // Data for the inbox
    std::string uid, fromUid, fromName, senderName, alliance, pic, modLanguage, version;
    std::string title, contents, showContent, rewardId;
    int type = Letter, tabType = PersonalTab, createTime = 0, picVer = 0;
    int status = 0, rewardStatus = 0, save = 0, reply = 0, like = 0;
    int itemIdFlag = 0;            // 1 if title, sender and contents are text ids, otherwise 0
    int unread = 0, totalNum = 0;  // how many messages or report entries are unread, and how many there are
    bool highlight = false, share = false;
    /// Whether the contents have been received; false for chat rooms.
    bool contentFetched = false;

    // Only for conversations
    Ref<Array> dialogs;  // `MailDialogInfo` objects, the oldest first; null for other mails
    std::string chatRoomId;

    // Only for system notices
    Ref<Dictionary> sysDict;

    // Only for mails about alliances
    int deal = -1, curMember = 0, maxMember = 0, fightPower = 0, applicantPower = 0;
    std::string leaderName, allianceName, allianceLang, allianceId, iconAlliance;
    std::string applicantName, applicantPic, applicantId;
    int teleportDeal = 0, targetPoint = 0;
    std::string inviteeUid, inviterUid, inviterName, inviteeName, inviteMessage;

    // Mainly for battle reports; other reports use some of these fields, too
    std::string reportUid, winner;
    Ref<Dictionary> atkUser, defUser, atkArmyTotal, defArmyTotal, atkAlliance, defAlliance;
    Ref<Array> atkHelpReport, defHelpReport, atkHelper, defHelper, atkReport, defReport;
    Ref<Array> atkGen, defGen;  // `GeneralInfo` objects
    Ref<Array> atkWarEffect, dfWarEffect, reward, defFortLost, defTowerKill, atkGenKill, defGenKill;
    Point warPoint;
    int pointType = 0, pointId = 0, level = 0, battleType = 0, atkPowerLost = 0, defPowerLost = 0;
    bool ifWin = false, ifAttack = false, situationTwo = false, isResourceShieldState = false, defProtectActivate = false;
    int userKill = 0, allKill = 0, msReport = 0, failTimes = 0, winPercent = 0, killRound = 0, userScore = 0, monsterLevel = 0;

    // Only for other reports
    Ref<Dictionary> detectReport, detectedReport, worldBossReport, occupyUser, exploreTrap;
    Ref<Array> occupyArms, exploreReward, trainExpAdd;
    Ref<Array> exploreList;    // `MonsterSearchResultInfo` objects
    Ref<Array> trainGenerals;  // `GeneralInfo` objects
    int occupyPointId = 0, exploredTime = 0, explorePoint = 0, firstMonsterExp = 0;

    // Sharing in chat
    bool battleParsed = false;  // whether a battle report was opened from a link in the chat
    bool fromChat = false;
    std::string shareSource;

private:
    void takeHeader(const Dictionary* mail);
    void localiseByType(const Dictionary* mail);
    void localiseGathering();
    void localiseScouting();
    void localiseScouted();
    void localiseBattle(const Dictionary* summary);
    void localisePurchase();
    void localiseTextIds();
    void localiseAllianceMail();
    void takeConversation(const Dictionary* mail);
    void forgetReport();
};

}
