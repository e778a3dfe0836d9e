#pragma once

#include <string>

namespace engine {

/// Certificate authorities for HTTPS. Set them before the first transfer.
namespace authorities {
/// Returns the path of the file with the certificates; "" for libcurl's default, which fits desktop machines.
const std::string& file();
void setFile(const std::string& path);
/// Joins the certificate files of a folder into one file at `path`, and uses that file from now on. Phones need this: they store each
/// authority in a separate file, under names that libcurl does not look for. Returns false, and keeps the current file in use, if the
/// folder contains no readable certificate or `path` cannot be written.
bool gather(const std::string& folder, const std::string& path);
}

}
