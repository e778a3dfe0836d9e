#pragma once

#include <string>

/// Writes a table of the game's rules where the test may write, and loads it: useTable("office", R"(<row id="1" …/>)").
void useTable(const std::string& name, const std::string& rows);
