#pragma once

#include <string>

class DseVersion;

namespace engine {
class Dictionary;
}

/// Sample archives that clients can download. tools/archives.cmake builds them from data/downloads.
namespace server::downloads {

/// From now on, offers clients newer data at this host; "" ends the offer.
void offerAt(const std::string& host);
bool areOffered();
void announceData(DseVersion& reply);
/// Returns the versions and checksums of the script package and the picture packs, as in the answer to a log-in.
engine::Dictionary* packs();
/// Reads the archive at this path of the web services; false if there is none.
bool read(const std::string& path, std::string& archive);

}
