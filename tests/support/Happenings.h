#pragma once

#include <string>

namespace game {

/// With the next tick of the server's clock others do something, such as a letter, a gift, a raid or what allies do. Gives what.
std::string letOthersAct(unsigned choice);

}
