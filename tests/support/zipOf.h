#pragma once

#include <minizip/zip.h>

#include <map>
#include <string>

#include "engine/device/Files.h"

/// Returns a ZIP archive with these file names and contents. With method 0, the files are stored uncompressed; with 8, they are compressed.
inline std::string zipOf(const std::map<std::string, std::string>& entries, int method = 0) {
    const std::string path = engine::Files::shared()->getWritablePath() + "made.zip";
    zipFile zip = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    for (const auto& [name, contents] : entries) {
        zipOpenNewFileInZip(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, method, method ? Z_BEST_SPEED : 0);
        zipWriteInFileInZip(zip, contents.data(), static_cast<unsigned>(contents.size()));
        zipCloseFileInZip(zip);
    }
    zipClose(zip, nullptr);
    return engine::Files::shared()->getString(path);
}
