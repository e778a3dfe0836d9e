#pragma once

#include <string>
#include <vector>

namespace game {

/// One of the bonuses of VIP levels, identified by its key in the table "vip".
struct VipBonus {
    enum Form { Percent, Count, Minutes };
    /// All bonuses, in the order in which screens show them.
    static const std::vector<VipBonus>& all();
    /// `nameOf` returns the bonus's name, `textOf` its value as a text. Both return "" if `key` is unknown.
    static std::string nameOf(const std::string& key);
    static std::string textOf(const std::string& key, int value, bool withMinutes);
    /// Returns the value of the bonus at this VIP level; 0 if the table does not have the level.
    static int valueAt(int level, const std::string& key);

    std::string key;
    const char* nameId;
    Form form;
};

}
