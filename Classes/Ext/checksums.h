#pragma once

#include <functional>
#include <string>

/// A list of a downloaded folder's files with their checksums, kept in that folder. By it shows what was damaged since.
namespace game::checksums {

/// Writes the list of what the folder holds now. False when that cannot be read or written, or is no longer wanted.
bool note(const std::string& folder, const std::function<bool()>& isWanted = nullptr);
/// Removes the folder, after an error line, when a file on its list is not as it was. Who needs the folder fetches it anew.
void dropDamaged(const std::string& folder);
/// Where an update of a folder is made ready: the folder's name with this ending.
constexpr const char* unfinished = ".new";
/// The same, also when there is no list: older versions of the game wrote none, and did not wait for the disk. What a killed game has
/// left of an update goes, too.
void dropUnlessWhole(const std::string& folder);

}
