#pragma once

#include <functional>
#include <string>

#include "engine/picture/Texture.h"

/// For pictures that anybody may have made.
namespace engine::foreignPicture {

/// What the header tells, nothing when there is none.
Size sizeOf(const std::string& bytes);
/// Decodes on a worker; `done` runs on the main thread, with null for a damaged picture.
void decode(const std::string& bytes, const std::string& name, std::function<void(const Ref<Image>&)> done);

}
