#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One value or bonus of a lord, as shown in profiles and reports.
class AttributeInfo : public Object {
public:
    AttributeInfo() = default;
    explicit AttributeInfo(Dictionary* row);

    int id = 0;
    std::string dialog;
    int area = 0;  // the group in which the attribute is shown
    int type = 0;  // the position within the group; 0 for the group's heading
    std::string effect;
    int show = 0;
    std::string name, icon, description;
    std::string where;  // the screens that show the attribute: "a|b"
    bool inMail = false;
    int mailOrder = 0;
    bool attack = false, defend = false;
};

}
