#pragma once

#include <functional>
#include <string>

/// Detects damaged files in downloaded folders. Each folder contains a list of its files with their checksums, which is written after the
/// download.
namespace game::checksums {

/// Writes the checksum list for the folder's current files. Returns false if a file cannot be read or written, or if `isWanted` returns
/// false meanwhile.
bool note(const std::string& folder, const std::function<bool()>& isWanted = nullptr);
/// Deletes the folder and logs an error if any of its files is damaged, that is, differs from the checksum list. The game then downloads
/// the folder again when it needs it.
void dropDamaged(const std::string& folder);
/// While an update of a folder is being prepared, its files are in a second folder, whose name ends with this suffix.
constexpr const char* unfinished = ".new";
/// Deletes the folder if a file is damaged or if the checksum list is missing. Older versions of the game wrote no list, and may have left
/// the folder incomplete. Also deletes an update of the folder that was not finished.
void dropUnlessWhole(const std::string& folder);

}
