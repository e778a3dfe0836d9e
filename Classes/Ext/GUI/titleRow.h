#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include "Classes/engine.h"

namespace game {

/// Titles of buttons that stand side by side: all as small as the longest needs.
void setRowOfTitles(std::initializer_list<std::pair<Button*, std::string>> row);

}
