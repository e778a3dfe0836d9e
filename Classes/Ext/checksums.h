#pragma once

#include <functional>
#include <string>

/// Checksum lists of downloaded folders. Each folder contains a list of its files with their checksums, by which files are found that have
/// been damaged since the download.
namespace game::checksums {

/// Writes the list for the folder's current contents. False if a file cannot be read or written, or once `isWanted` returns false.
bool note(const std::string& folder, const std::function<bool()>& isWanted = nullptr);
/// Deletes the folder and logs an error if a file differs from the folder's list. The code that needs the folder downloads it again.
void dropDamaged(const std::string& folder);
/// Suffix for the name of the folder in which an update is prepared.
constexpr const char* unfinished = ".new";
/// Like `dropDamaged`, but also deletes a folder without a list, since older versions of the game wrote none and may have left the folder
/// incomplete. Also deletes a half-prepared update.
void dropUnlessWhole(const std::string& folder);

}
