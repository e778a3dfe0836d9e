#pragma once

#include <string>

#include "tools/art/Picture.h"

namespace art {

/// Saves an image in the format of downloaded packs: ETC1 in `path`.pkm, and its opacity, which ETC1 lacks, in `path`_alpha.pkm.
void savePkm(const Picture& picture, const std::string& path);
/// Saves an image in the format of script packages: a PVR file, compressed with zlib, in `path`.pvr.ccz.
void saveCcz(const Picture& picture, const std::string& path);

}
