#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One message of a conversation or chat room.
class MailDialogInfo : public Object {
public:
    /// The values of `subType`.
    enum Kind { Words = 0, Invitation = 1, Application = 2, MoveInvitation = 3, KickOut = 4 };

    static MailDialogInfo* create();
    /// Creates a message and fills it from `message`.
    static MailDialogInfo* create(const Dictionary* message);
    void parse(const Dictionary* message);

    std::string uid, fromUid, toUid, fromName, pic, title, contents, sendLocalTime;
    int type = 0, subType = -1, createTime = 0, picVer = 0;
    bool showTime = true;

    std::string translationMsg, originalLang;
    bool showUntranslated = true, isTranslating = false;

    // Only for chat rooms
    int sequenceId = 0, lastUpdateTime = 0, tipFlag = -1;

    // Only for invitations and applications
    int deal = -1, power = 0, pos = 0, curMember = 0, maxMember = 0, fightPower = 0, allianceId = 0;
    std::string leaderName, allianceName, iconAlliance, allianceLang;

private:
    void wordQuestion();
};

}
