/*
 * Keeps one process-wide path of a certificate bundle, which the HTTP client passes to libcurl,
 * and can build that bundle from a folder of PEM files.
 */
#include "engine/device/Authorities.h"

#include <filesystem>

#include "engine/device/Files.h"

namespace engine::authorities {

namespace {
std::string& current() {
    static auto* path = new std::string;
    return *path;
}
}

const std::string& file() { return current(); }
void setFile(const std::string& path) { current() = path; }

bool gather(const std::string& folder, const std::string& path) {
    Files::shared()->removeDrafts(path);
    std::string all;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        const std::string contents = Files::shared()->getString(entry->path());
        // The added line break keeps one file's END line apart from the next file's BEGIN line.
        if (contents.find("-----BEGIN ") != std::string::npos) all += contents + "\n";
    }
    if (all.empty() || !Files::shared()->write(path, all)) return false;
    setFile(path);
    return true;
}

}
