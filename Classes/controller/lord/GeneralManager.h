#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// What the player's generals can do.
class GeneralManager : public Object {
public:
    static GeneralManager* getInstance();
    /// What learned skills add to an effect.
    float getValueByEffect(int effect) const;

    void addHeadPicId(int id);
    /// Portraits that the player owns.
    std::vector<int> headPicIds;
    std::map<int, float> effectValues;
    /// The uuid of the general in each post; "" while he is away on a march.
    std::map<int, std::string> generalSlots;
};

}
