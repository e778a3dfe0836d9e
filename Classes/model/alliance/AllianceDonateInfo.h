#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A row of a ranking of donations to the alliance's research.
class AllianceDonateInfo : public Object {
public:
    static AllianceDonateInfo* create();
    /// Reads a row from the server. `nextRefresh` is the world time at which the ranking is next updated.
    void update(const Dictionary* row, double nextRefresh);

    std::string name, uid, pic;
    int donation = 0, allianceHonor = 0, x = 0, y = 0, rank = 0, picVer = 0;
    double refreshTime = 0;

private:
    using Object::update;
};

}
