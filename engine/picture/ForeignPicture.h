#pragma once

#include <functional>
#include <string>

#include "engine/picture/Texture.h"

/// Functions for images from untrusted sources, such as uploads of other users.
namespace engine::foreignPicture {

/// Returns the size that an image's header states; (0, 0) if there is no valid header.
Size sizeOf(const std::string& bytes);
/// Decodes an image on a worker thread. `done` runs on the main thread, with null if the image is damaged.
void decode(const std::string& bytes, const std::string& name, std::function<void(const Ref<Image>&)> done);

}
