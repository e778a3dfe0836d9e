#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include "Classes/engine.h"

namespace game {

/// Sets the titles of several buttons that are side by side. All titles get the same font size, at which the longest one fits.
void setRowOfTitles(std::initializer_list<std::pair<Button*, std::string>> row);

}
