#pragma once

#include <string>

namespace game {

/// Makes another player act at the server's next tick: a letter, a gift, a raid, or an action of the alliance. Returns a description of the
/// event.
std::string letOthersAct(unsigned choice);

}
