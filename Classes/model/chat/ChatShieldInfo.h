#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A player whose chat messages are blocked.
class ShieldInfo : public Object {
public:
    explicit ShieldInfo(Dictionary* data);
    std::string uid, uuid, name, pic, abbr;
    int power = 0, repLevel = 0, picVer = 0;
};

/// The list of blocked players, without duplicates.
class ChatShieldInfo : public Object {
public:
    bool isShield(const std::string& uid) const { return getShieldInfo(uid) != nullptr; }
    std::string getUuid(const std::string& uid) const;
    ShieldInfo* getShieldInfo(const std::string& uid) const;
    bool isReachLimit() const { return static_cast<int>(list->count()) >= maxCount; }
    void addToList(Dictionary* data);
    void removeFromList(const std::string& uid) { list->removeObject(getShieldInfo(uid)); }
    /// Replaces the list with the players that the server has sent.
    void parse(Array* players);

    bool loaded = false;
    Ref<Array> list = Array::create();
    int maxCount = 0;
};

}
