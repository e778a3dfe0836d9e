/*
 * Writes a checksum list into a downloaded folder, and later deletes the folder if its files no
 * longer match that list. `note` hashes the files and saves the list as its last step.
 * `dropDamaged` and `dropUnlessWhole` both leave the comparison and the deletion to `drop`, but
 * differ in how they treat a folder without a list.
 */
#include "Classes/Ext/checksums.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "Classes/Ext/MD5.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace game::checksums {

namespace fs = std::filesystem;
using engine::Files;

namespace {
constexpr const char* listName = "checksums";
constexpr std::size_t digits = 32;

std::string checksumOf(const fs::path& path, const std::function<bool()>& isWanted = nullptr) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return "";
    MD5 sum;
    sum.update(file, isWanted);
    return sum.toString();
}

/// Compares the folder's files with its checksum list. Returns the name of the first damaged file, or "" if there is none. The list begins
/// with a checksum of itself.
std::string firstDamaged(const fs::path& folder) {
    // The list is 32 digits and a line break, then a line of digits, space and name for each file,
    // so names start at position 33. `std::min` keeps `substr` from throwing if the text is
    // shorter.
    const std::string list = Files::shared()->getString(folder / listName), lines = list.substr(std::min(digits + 1, list.size()));
    if (list.substr(0, digits) != MD5(lines).toString()) return listName;
    std::istringstream rest(lines);
    // A listed file that cannot be opened has the checksum "" and so counts as damaged. Files that
    // are not in the list go unnoticed.
    for (std::string line; std::getline(rest, line);)
        if (const std::string name = line.substr(std::min(digits + 1, line.size())); checksumOf(folder / name) != line.substr(0, digits))
            return name;
    return "";
}

void drop(const std::string& folder) {
    Files::shared()->removeDrafts(fs::path(folder) / listName);
    const std::string damaged = firstDamaged(folder);
    if (damaged.empty()) return;
    engine::log::error("%s is damaged in %s, which will be fetched again", damaged.c_str(), folder.c_str());
    Files::shared()->removeDirectory(folder);
}
}

bool note(const std::string& folder, const std::function<bool()>& isWanted) {
    std::string lines;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().lexically_relative(folder);
        if (entry->is_regular_file(error) && name != listName) {
            const std::string checksum = checksumOf(entry->path(), isWanted);
            if (checksum.empty()) return false;
            lines += checksum + " " + name + "\n";
        }
        // `isWanted` may have ended the hashing in the middle of a file, so ask again here, before
        // a partial checksum can reach the list.
        if (isWanted && !isWanted()) return false;
    }
    return !error && Files::shared()->write(fs::path(folder) / listName, MD5(lines).toString() + "\n" + lines);
}

void dropDamaged(const std::string& folder) {
    // A folder without a list cannot be judged here and stays as it is.
    if (Files::shared()->isFileExist(fs::path(folder) / listName)) drop(folder);
}

void dropUnlessWhole(const std::string& folder) {
    // Adding "" and then taking the parent path removes a trailing slash, so both "a/b" and "a/b/"
    // lead to "a/b.new".
    const fs::path path = fs::path(folder) / "";
    Files::shared()->removeDirectory(path.parent_path().string() + unfinished);
    if (std::error_code error; fs::exists(path, error)) drop(folder);
}

}
