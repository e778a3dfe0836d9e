#pragma once

#include <string>
#include <vector>

namespace game {

/// One of the things that VIP levels bring, by its key in the table "vip".
struct VipBonus {
    enum Form { Percent, Count, Minutes };
    /// In the order in which screens show them.
    static const std::vector<VipBonus>& all();
    /// "" for an unknown key, both.
    static std::string nameOf(const std::string& key);
    static std::string textOf(const std::string& key, int value, bool withMinutes);
    /// 0 for a level that the table does not have.
    static int valueAt(int level, const std::string& key);

    std::string key;
    const char* nameId;
    Form form;
};

}
