#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// One figure or bonus of a lord, as profiles and reports list it.
class AttributeInfo : public Object {
public:
    AttributeInfo() = default;
    explicit AttributeInfo(Dictionary* row);

    int id = 0;
    std::string dialog;
    int area = 0;  // the group that it is shown in
    int type = 0;  // its place there
    std::string effect;
    int show = 0;
    std::string name, icon, description;
    std::string where;  // the screens that show it: "a|b"
    bool inMail = false;
    int mailOrder = 0;
    bool attack = false, defend = false;
};

}
