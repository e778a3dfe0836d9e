#pragma once

// Functions shared by the screens of the lord, the skills and the research.

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

namespace colours {
constexpr Color3 unavailable{166, 166, 166}, complete{255, 255, 0};
}

/// Replaces the content of `holder` with the icon of the skill, research or item whose id is `rowId`.
Sprite* showIcon(Node* holder, const std::string& rowId, float largest, bool gray = false);
void showFrame(Sprite* sprite, const std::string& frameName);
/// Adds the particle systems whose names consist of `prefix` and a number from 1 to `count`.
void addParticles(Node* holder, const std::string& prefix, int count);

}
