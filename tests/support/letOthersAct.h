#pragma once

#include <string>

namespace game {

/// Lets something happen at the server's next tick. `choice`, modulo 4, selects a letter, a gift, a raid, or actions in alliances. Returns
/// a description of the event.
std::string letOthersAct(unsigned choice);

}
