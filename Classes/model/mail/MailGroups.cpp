/*
 * Parses mails that bundle several reports of one kind: fights against monsters, gathered
 * resources or deliveries of resources. MailGroupInfo does the shared work and leaves the list,
 * the creation of entries and the summary to its subclasses. A summary describes the entry at
 * index 0, so the list has to run from the newest to the oldest. addNewest() inserts at the front
 * and addOlder() appends at the end.
 */
#include "Classes/model/mail/MailGroups.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"

namespace game {

namespace {
// Sets the type that the caller passes and autoreleases the record, so it lasts only if something
// retains it, such as the array it is added to.
template <class Record>
Record* make(int type) {
    auto* record = new Record;
    record->type = type;
    record->autorelease();
    return record;
}
}

// Rewards come with short or long keys; if both are present, the short one wins here and in
// rewardValueOf().
int rewardTypeOf(const Dictionary* reward) { return reward->intForKey(reward->has("t") ? "t" : "type"); }
int rewardValueOf(const Dictionary* reward) { return reward->intForKey(reward->has("v") ? "v" : "value"); }

// Entries of grouped reports

MailMonsterInfo* MailMonsterInfo::create() { return make<MailMonsterInfo>(MailInfo::Announcement); }
MailResourceInfo* MailResourceInfo::create() { return make<MailResourceInfo>(MailInfo::Gathered); }
MailResourceHelpInfo* MailResourceHelpInfo::create() { return make<MailResourceHelpInfo>(MailInfo::Studio); }

void MailEntryInfo::parse(const Dictionary* entry) {
    uid = entry->stringForKey("uid");
    createTime = entry->intForKey("createTime");
    take(entry, "type", type);
}

void MailMonsterInfo::parse(const Dictionary* fight) {
    MailEntryInfo::parse(fight);
    const Dictionary* own = CCCommonUtils::castDict(fight->objectForKey("att"));
    const Dictionary* monster = CCCommonUtils::castDict(fight->objectForKey("def"));
    // The player's side is in "att" and the monster's in "def". Both use the keys "dead" and
    // "powerLost", so each side needs its own table of fields.
    const std::pair<const char*, int*> ownFigures[] = {{"exp", &exp},   {"hurt", &hurt},   {"survived", &survived},
                                                       {"dead", &dead}, {"total", &total}, {"powerLost", &atkPowerLost}};
    const std::pair<const char*, int*> monsterFigures[] = {{"mchp", &monsterCurHp},      {"mmhp", &monsterMaxHp}, {"dead", &monsterDead},
                                                           {"powerLost", &defPowerLost}, {"leftcnt", &leftCount}, {"maxcnt", &maxCount}};
    for (const auto& [key, figure] : ownFigures) *figure = own->intForKey(key);
    for (const auto& [key, figure] : monsterFigures) *figure = monster->intForKey(key);
    monsterId = monster->stringForKey("id");
    take(fight, "reportUid", reportUid);
    rateReward = fight->arrayForKey("rateReward");
    // Makes sure that `rateReward` is not null after parsing, so readers can loop over it
    // directly.
    if (!rateReward) rateReward = Array::create();

    pointIndex = fight->intForKey("xy");
    const Point tile = WorldController::getPointByIndex(pointIndex);
    x = static_cast<int>(tile.x);
    y = static_cast<int>(tile.y);

    // Here the presence of the key counts, whatever its value, whereas the two flags below need
    // the value 1.
    firstKill = fight->has("firstKill");
    killMonster = fight->intForKey("killmonster") == 1;
    firstBlood = fight->intForKey("firstblood") == 1;
    switch (fight->intForKey("win")) {
        // A victory is refined in this order: first blood, then a killed monster, then a plain
        // win. Both flags must therefore be read before the switch.
        case Killed: fightResult = firstBlood ? FirstBlood : killMonster ? Killed : Won; break;
        case Lost: fightResult = Lost; break;
        default: fightResult = Gone;
    }
}

void MailResourceInfo::parse(const Dictionary* load) {
    MailEntryInfo::parse(load);
    reward = load->arrayForKey("reward");
    drop = load->arrayForKey("drop");
    pointId = load->intForKey("pointId");
    level = load->intForKey("level");
}

void MailResourceHelpInfo::parse(const Dictionary* delivery) {
    MailEntryInfo::parse(delivery);
    pointId = delivery->intForKey("pointId");
    level = delivery->intForKey("level");
    alliance = delivery->stringForKey("alliance");
    fromName = delivery->stringForKey("fromName");
    pic = delivery->stringForKey("pic");
    traderAlliance = delivery->stringForKey("traderAlliance");
    const Array* goods = delivery->arrayForKey("reward");
    // `reward` stays null if the delivery has no list, but is an empty array if the list has only
    // negative values.
    reward = goods ? Array::create() : nullptr;
    for (long i = 0; goods && goods->dictAt(i); ++i)
        if (rewardValueOf(goods->dictAt(i)) >= 0) reward->addObject(goods->dictAt(i));
}

// Grouped reports

MailMonsterCellInfo* MailMonsterCellInfo::create() { return make<MailMonsterCellInfo>(Monsters); }
MailResourceCellInfo* MailResourceCellInfo::create() { return make<MailResourceCellInfo>(Gathered); }
MailResourceHelpCellInfo* MailResourceHelpCellInfo::create() { return make<MailResourceHelpCellInfo>(ResourceHelp); }

void MailGroupInfo::parse(const Dictionary* mail) {
    MailInfo::parse(mail);
    // Empties the list first, so that parsing a mail again does not double its entries.
    entries()->removeAllObjects();
    const Array* rows = entriesIn(mail);
    // The rows keep the order of the mail. addOlder() sums up after the first of them.
    for (long i = 0; rows && rows->dictAt(i); ++i) addOlder(rows->dictAt(i));
}

void MailGroupInfo::addNewest(const Dictionary* row) {
    MailEntryInfo* entry = createEntry();
    entry->parse(row);
    entries()->insertObject(entry, 0);
    // The group takes over the time of its newest entry, and the summary is made again because
    // index 0 has changed.
    createTime = entry->createTime;
    summarise();
}

void MailGroupInfo::addOlder(const Dictionary* row) {
    MailEntryInfo* entry = createEntry();
    entry->parse(row);
    entries()->addObject(entry);
    // Only the first entry affects the summary, so later ones need no new one. The count is tested
    // after the insertion, when it is 1 for the first entry.
    if (entries()->count() == 1) summarise();
}

// Needs at least one entry; both callers add theirs before they call it.
void MailMonsterCellInfo::summarise() { firstMonsterExp = monsters->at<MailMonsterInfo>(0)->exp; }

void MailResourceCellInfo::summarise() {
    const Array* rewards = collects->at<MailResourceInfo>(0)->reward;
    const Dictionary* first = CCCommonUtils::castDict(rewards ? rewards->firstObject() : nullptr);
    firstRewardType = rewardTypeOf(first);
    firstRewardValue = rewardValueOf(first);
    // Only a single reward with the value 0 counts as something other than a resource, and only
    // then is its name kept. Two rewards, or one with the value 500, leave the name empty.
    firstRewardIsResource = !rewards || rewards->count() != 1 || firstRewardValue != 0;
    firstRewardName = firstRewardIsResource ? "" : first->stringForKey("name");
}

// Compares all entries instead of relying on their order; an empty group gives 0.
int MailResourceCellInfo::getCreateTime() const {
    int newest = 0;
    for (unsigned i = 0; i < collects->count(); ++i) newest = std::max(newest, collects->at<MailResourceInfo>(i)->createTime);
    return newest;
}

}
