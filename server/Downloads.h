#pragma once

#include <string>

class DseVersion;

namespace engine {
class Dictionary;
}

/// The sample archives, which tools/archives.cmake makes from data/downloads.
namespace server::downloads {

/// From now on clients hear of newer data at this host; "" ends that.
void offerAt(const std::string& host);
bool areOffered();
void announceData(DseVersion& reply);
/// What the answer to a log-in tells of the script package and the picture packs.
engine::Dictionary* packs();
/// The archive at this path of the web services; false when there is none.
bool read(const std::string& path, std::string& archive);

}
