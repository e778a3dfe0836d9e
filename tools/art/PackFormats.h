#pragma once

#include <string>

#include "tools/art/Picture.h"

namespace art {

/// As downloaded packs hold their sheets: ETC1 in `path`.pkm, and the opacity, which it lacks, in `path`_alpha.pkm.
void savePkm(const Picture& picture, const std::string& path);
/// As script packages hold theirs: the pixels of a PVR file, packed with zlib, in `path`.pvr.ccz.
void saveCcz(const Picture& picture, const std::string& path);

}
