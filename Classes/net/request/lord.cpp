/*
 * Builds and sends the requests about the lord, research and player profiles. Changes to the lord
 * start from `change`, a `DcePlayerModify` with an operation code. Starting and finishing research
 * are city operations instead, so they use `cityOperation` and the `send` overload that checks the
 * price. That check exists only for `DceBaseModify`, which is why the portrait and talent
 * functions for gold call `sendPaying` themselves.
 */
#include "Classes/net/request/lord.h"

#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/paidGold.h"
#include "Classes/net/request/send.h"
#include "DceGetUserInfo.pb.h"
#include "DcePlayerModify.pb.h"
#include "DceScienceLst.pb.h"

namespace game::request {

namespace {
DcePlayerModify change(int code) {
    DcePlayerModify message;
    message.set_type(code);
    return message;
}

// Common part of both ways to reset talents. `treeId` goes into `talentid`, the field in which
// `saveTalent` sends a single talent. The item variant passes a price of 0 and adds the item
// afterwards.
DcePlayerModify resetTalents(const std::string& generalUuid, int treeId, int gold) {
    DcePlayerModify message = change(op::player::ResetTalents);
    message.set_taruid(generalUuid);
    message.set_talentid(treeId);
    message.set_gold(gold);
    return message;
}
}

// The item id is set even if the player pays gold, so only `gold` tells the two cases apart.
void rename(const std::string& name, int gold, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::Rename);
    message.set_nickname(name);
    message.set_gold(gold);
    message.set_itemid(itemIds::rename);
    send(message, onlyOnce(outcome));
}

void checkName(const std::string& name, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::CheckName);
    message.set_nickname(name);
    send(message, outcome);
}

// The three portrait functions share one code, and the payment fields show which case applies:
// only the item is set here, only the price in the gold variant, and both are 0 for an owned
// portrait.
void changePortraitWithItem(int portrait, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_itemid(itemIds::portrait);
    message.set_pic(portrait);
    send(message, onlyOnce(outcome));
}

void changePortraitForGold(int portrait, int gold, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_gold(gold);
    message.set_pic(portrait);
    sendPaying(message, onlyOnce(outcome));
}

void changeToOwnedPortrait(int portrait, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_gold(0);
    message.set_itemid(0);
    message.set_pic(portrait);
    send(message, outcome);
}

// The argument is the level before the wanted one: to collect the reward for level 7, pass 6.
void collectLevelReward(int collectedLevel, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::TakeLevelReward);
    message.set_level(collectedLevel);
    send(message, outcome);
}

void saveTalent(const std::string& generalUuid, int talentId, int level, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::SaveTalent);
    message.set_taruid(generalUuid);
    message.set_talentid(talentId);
    message.set_talentlv(level);
    send(message, onlyOnce(outcome));
}

void resetTalentsWithItem(const std::string& generalUuid, int treeId, const Outcome& outcome) {
    DcePlayerModify message = resetTalents(generalUuid, treeId, 0);
    message.set_itemid(itemIds::skillReset);
    send(message, onlyOnce(outcome));
}

void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold, const Outcome& outcome) {
    sendPaying(resetTalents(generalUuid, treeId, gold), onlyOnce(outcome));
}

void activeStatuses(const Outcome& outcome) { send(change(op::player::ListStatuses), outcome); }

void switchNotice(int kind, bool on, const Outcome& outcome) {
    DcePlayerModify message = change(op::player::SwitchNotice);
    // The first call creates the nested setting, and the second one returns the same object, so
    // both values end up together.
    message.mutable_pushsetting()->set_id(kind);
    message.mutable_pushsetting()->set_val(on ? 1 : 0);
    send(message, outcome);
}

void profile(const std::string& userId, const Outcome& outcome) {
    DceGetUserInfo message;
    message.set_userid(userId);
    send(message, outcome);
}

// The message has no fields set. Its type alone identifies the request.
void researchStates(const Outcome& outcome) { send(DceScienceLst(), outcome); }

// `send` records the research as paying if `gold` is above 0. `queueid` stays 0, unlike in
// `reportResearched`, which names the queue.
void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome) {
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? op::city::ResearchAtOnce : op::city::Research);
    message.set_scienceid(researchId);
    message.set_gold(gold);
    send(message, onlyOnce(outcome));
}

void reportResearched(int researchId, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::Researched);
    message.set_scienceid(researchId);
    message.set_queueid(queueId);
    send(message, outcome);
}

}
