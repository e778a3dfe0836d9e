#pragma once

// Grouped reports: mails that contain several reports of one type. Each type has a class for an entry and one for the mail.

#include <string>

#include "Classes/model/mail/MailInfo.h"

namespace game {

/// Base class of the entries in grouped reports.
class MailEntryInfo : public Object {
public:
    virtual void parse(const Dictionary* entry);

    std::string uid;
    int type = 0, createTime = 0;
};

/// One fight against a monster.
class MailMonsterInfo : public MailEntryInfo {
public:
    enum Result { Killed = 1, Lost = 2, Won = 3, Gone = 4, FirstBlood = 5 };

    static MailMonsterInfo* create();
    void parse(const Dictionary* fight) override;

    std::string reportUid, monsterId;
    Ref<Array> rateReward;
    int fightResult = Gone, pointIndex = 0, x = 0, y = 0;
    bool firstKill = false, killMonster = false, firstBlood = false;
    int exp = 0, hurt = 0, survived = 0, dead = 0, total = 0, atkPowerLost = 0;
    int monsterCurHp = 0, monsterMaxHp = 0, monsterDead = 0, defPowerLost = 0, leftCount = 0, maxCount = 0;
};

/// The resources that one gathering march brought home.
class MailResourceInfo : public MailEntryInfo {
public:
    static MailResourceInfo* create();
    void parse(const Dictionary* load) override;

    Ref<Array> reward, drop;
    int pointId = 0, level = 0;
};

/// One delivery of resources by an ally.
class MailResourceHelpInfo : public MailEntryInfo {
public:
    static MailResourceHelpInfo* create();
    void parse(const Dictionary* delivery) override;

    Ref<Array> reward;
    int pointId = 0, level = 0;
    std::string alliance, fromName, pic, traderAlliance;
};

/// Base class of the grouped reports. The newest entry is the first.
class MailGroupInfo : public MailInfo {
public:
    void parse(const Dictionary* mail) override;
    virtual Array* entries() const = 0;
    /// Returns the entries in the server's data for a mail of this type; null if the data has none.
    const Array* entriesIn(const Dictionary* mail) const { return mail->arrayForKey(type == Monsters ? "monster" : "collect"); }
    void addNewest(const Dictionary* entry);
    void addOlder(const Dictionary* entry);

protected:
    virtual MailEntryInfo* createEntry() const = 0;
    /// Updates what the inbox shows of this mail, from the newest entry.
    virtual void summarise() {}
};

/// Grouped report on the player's fights against monsters.
class MailMonsterCellInfo : public MailGroupInfo {
public:
    static MailMonsterCellInfo* create();
    Array* entries() const override { return monsters; }

    const Ref<Array> monsters = Array::create();

private:
    MailEntryInfo* createEntry() const override { return MailMonsterInfo::create(); }
    void summarise() override;
};

/// Grouped report on the resources that the player's gathering marches brought home.
class MailResourceCellInfo : public MailGroupInfo {
public:
    static MailResourceCellInfo* create();
    Array* entries() const override { return collects; }
    int getCreateTime() const override;

    const Ref<Array> collects = Array::create();
    int firstRewardType = 0, firstRewardValue = 0;
    /// False if the newest march was driven away: then `firstRewardName` is the name of the player who did it.
    bool firstRewardIsResource = true;
    std::string firstRewardName;

private:
    MailEntryInfo* createEntry() const override { return MailResourceInfo::create(); }
    void summarise() override;
};

/// Grouped report on the resources that allies have sent.
class MailResourceHelpCellInfo : public MailGroupInfo {
public:
    static MailResourceHelpCellInfo* create();
    Array* entries() const override { return helps; }

    const Ref<Array> helps = Array::create();

private:
    MailEntryInfo* createEntry() const override { return MailResourceHelpInfo::create(); }
};

/// Return the type and the amount of a reward, from the keys "type" and "value" or "t" and "v".
int rewardTypeOf(const Dictionary* reward);
int rewardValueOf(const Dictionary* reward);

}
