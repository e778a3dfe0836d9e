/*
 * Keeps the blocked players in one array that is searched from the start by uid. `addToList` is
 * the way in for single players and for the whole list, and it is what prevents duplicates.
 */
#include "Classes/model/chat/ChatShieldInfo.h"

namespace game {

ShieldInfo::ShieldInfo(Dictionary* data)
    : uid(data->stringForKey("uid")),
      name(data->stringForKey("name")),
      pic(data->stringForKey("pic")),
      abbr(data->stringForKey("abbr")),
      power(data->intForKey("power")),
      repLevel(data->intForKey("repLevel")),
      picVer(data->intForKey("picVer")) {}

ShieldInfo* ChatShieldInfo::getShieldInfo(const std::string& uid) const {
    for (Object* entry : *list)
        if (auto* player = static_cast<ShieldInfo*>(entry); player->uid == uid) return player;
    return nullptr;
}

std::string ChatShieldInfo::getUuid(const std::string& uid) const {
    const ShieldInfo* player = getShieldInfo(uid);
    return player ? player->uuid : "";
}

// If the uid is already listed, the old entry stays and the new data is ignored.
void ChatShieldInfo::addToList(Dictionary* data) {
    if (!isShield(data->stringForKey("uid"))) list->addObject(adopt(new ShieldInfo(data)));
}

// A null array leaves the list empty, and entries that are not dictionaries are skipped.
void ChatShieldInfo::parse(Array* players) {
    list->removeAllObjects();
    for (unsigned i = 0; players && i < players->count(); ++i)
        if (Dictionary* player = players->dictAt(i)) addToList(player);
}

}
