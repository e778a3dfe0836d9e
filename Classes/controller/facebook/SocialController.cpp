/*
 * Keeps the gold mine's values as numbers taken from a dictionary and derives its state by
 * comparing them with the current time. The log-in state's "mine" entry goes through `parse`,
 * which clears everything and then lets `parseCollect` fill in what is present.
 */
#include "Classes/controller/facebook/SocialController.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/InitSteps.h"

namespace game {

namespace {
const InitStepEntry s_mine(22, [](Dictionary* state) { SocialController::getInstance()->parse(state->dictForKey("mine")); });
}

FBFriendInfo* FBFriendInfo::create() { return initialised(new FBFriendInfo); }

bool FBFriendInfo::init() { return true; }

SocialController* SocialController::getInstance() {
    static auto* instance = new SocialController;
    return instance;
}

void SocialController::parse(const Dictionary* mine) {
    if (!mine) return;
    // Clearing first keeps old values from surviving where the dictionary lacks a key; a null
    // dictionary changes nothing.
    id = exp = miner = goldReward = level = xml_exp = xml_gold = xml_miner = 0;
    helpTime = mineTime = xml_weektime = 0;
    parseCollect(mine);
}

void SocialController::parseCollect(const Dictionary* mine) {
    if (!mine) return;
    take(mine, "id", id);
    take(mine, "exp", exp);
    take(mine, "miner", miner);
    take(mine, "helpTime", helpTime);
    take(mine, "mineTime", mineTime);
    take(mine, "goldReward", goldReward);
    take(mine, "level", level);
    take(mine, "xml_exp", xml_exp);
    take(mine, "xml_gold", xml_gold);
    take(mine, "xml_miner", xml_miner);
    take(mine, "xml_weektime", xml_weektime);
}

bool SocialController::isDigging() const { return mineTime > now(); }

// A `miner` of 0 never counts as full, even when `xml_miner` is 0 too, as before any data has
// arrived.
bool SocialController::isFull() const { return miner != 0 && miner == xml_miner && !isDigging(); }

bool SocialController::maySelfWork() const { return helpTime <= now(); }

}
