/*
 * Builds the requests about the player's lord and other players' profiles, and passes them to
 * `send`, with a callback where the function accepts one. Changes to the lord start from `change`,
 * which sets the operation code. A profile has its own message type, in which only the user id is
 * set.
 */
#include "Classes/net/request/player.h"

#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceGetUserInfo.pb.h"
#include "DcePlayerModify.pb.h"

namespace game::request {

namespace {
// These ids are sent as `itemid` when an item can pay for the change.
constexpr int renameItem = 200021;
constexpr int portraitItem = 200026;
constexpr int talentResetItem = 200040;

DcePlayerModify change(int code) {
    DcePlayerModify message;
    message.set_type(code);
    return message;
}

// The caller decides how the reset is paid: `resetTalentsWithItem` passes a price of 0 and then
// adds the item, and `resetTalentsForGold` passes only the price. `treeId` is sent in `talentid`.
DcePlayerModify resetTalents(const std::string& generalUuid, int treeId, int gold) {
    DcePlayerModify message = change(op::player::ResetTalents);
    message.set_taruid(generalUuid);
    message.set_talentid(treeId);
    message.set_gold(gold);
    return message;
}
}

void rename(const std::string& name, int gold, engine::Callback* callback) {
    DcePlayerModify message = change(op::player::Rename);
    message.set_nickname(name);
    message.set_gold(gold);
    // Set for both ways of paying. A `gold` of 0 means that the item pays.
    message.set_itemid(renameItem);
    send(message, callback);
}

void checkName(const std::string& name, engine::Callback* callback) {
    DcePlayerModify message = change(op::player::CheckName);
    message.set_nickname(name);
    send(message, callback);
}

void changePortraitWithItem(int portrait, engine::Callback* callback) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_itemid(portraitItem);
    message.set_pic(portrait);
    send(message, callback);
}

void changePortraitForGold(int portrait, int gold) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_gold(gold);
    message.set_pic(portrait);
    send(message);
}

// Sets both payment fields to 0, while the other two portrait functions each fill one of them and
// leave the other unset. All three use the same code.
void changeToOwnedPortrait(int portrait) {
    DcePlayerModify message = change(op::player::ChangePortrait);
    message.set_gold(0);
    message.set_itemid(0);
    message.set_pic(portrait);
    send(message);
}

// Takes the last collected level, not the wanted one: 4 asks for the reward of level 5.
void collectLevelReward(int collectedLevel) {
    DcePlayerModify message = change(op::player::TakeLevelReward);
    message.set_level(collectedLevel);
    send(message);
}

void saveTalent(const std::string& generalUuid, int talentId, int level, engine::Callback* callback) {
    DcePlayerModify message = change(op::player::SaveTalent);
    message.set_taruid(generalUuid);
    message.set_talentid(talentId);
    message.set_talentlv(level);
    send(message, callback);
}

void resetTalentsWithItem(const std::string& generalUuid, int treeId) {
    DcePlayerModify message = resetTalents(generalUuid, treeId, 0);
    message.set_itemid(talentResetItem);
    send(message);
}

void resetTalentsForGold(const std::string& generalUuid, int treeId, int gold) { send(resetTalents(generalUuid, treeId, gold)); }

void activeStatuses(engine::Callback* callback) { send(change(op::player::ListStatuses), callback); }

// `kind` selects the notice, and `on` is sent as 1 or 0. Both go into one nested setting, which
// the first `mutable_pushsetting` call creates.
void switchNotice(int kind, bool on) {
    DcePlayerModify message = change(op::player::SwitchNotice);
    message.mutable_pushsetting()->set_id(kind);
    message.mutable_pushsetting()->set_val(on ? 1 : 0);
    send(message);
}

void profile(const std::string& userId, engine::Callback* callback) {
    DceGetUserInfo message;
    message.set_userid(userId);
    send(message, callback);
}

}
