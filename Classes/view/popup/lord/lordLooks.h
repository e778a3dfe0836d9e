#pragma once

// What the screens of the lord, his skills and his research do alike.

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

namespace colours {
constexpr Color3 unavailable{166, 166, 166}, complete{255, 255, 0};
}

/// The icon of a table's row, in place of what the holder has.
Sprite* showIcon(Node* holder, const std::string& rowId, float largest, bool gray = false);
void showFrame(Sprite* sprite, const std::string& frameName);
/// The particle systems named by the prefix and 1 to `count`.
void addParticles(Node* holder, const std::string& prefix, int count);

}
