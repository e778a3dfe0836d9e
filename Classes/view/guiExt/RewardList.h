#pragma once

#include <string>
#include "Classes/engine.h"

namespace game {

/// A row of reward icons, placed by its middle.
class RewardList : public Node {
public:
    /// From a table's list "type;id;amount|…"; what has another form is skipped.
    static RewardList* create(const std::string& list);
    bool init(const std::string& list);

private:
    using Node::init;
};

}
