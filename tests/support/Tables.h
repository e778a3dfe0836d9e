#pragma once

#include <string>

/// Writes a table of game rules into the test's own folder and loads it: useTable("office", R"(<row id="1" …/>)").
void useTable(const std::string& name, const std::string& rows);
