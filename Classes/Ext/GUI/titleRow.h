#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include "Classes/engine.h"

namespace game {

/// Sets the titles of buttons that are side by side. All get the font size that the longest title needs.
void setRowOfTitles(std::initializer_list<std::pair<Button*, std::string>> row);

}
