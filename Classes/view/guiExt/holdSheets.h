#pragma once

#include <vector>

#include "Classes/Ext/CCLoadSprite.h"

namespace game {

/// Keeps the common sprite sheets with these numbers loaded until the node is cleaned up. Replaces the node's clean-up function.
inline void holdSheets(Node* node, std::vector<int> numbers) {
    for (const int number : numbers) CCLoadSprite::doResourceByVekCommonIndex(number, true);
    node->setCleanFunction([numbers = std::move(numbers)] {
        for (const int number : numbers) CCLoadSprite::doResourceByVekCommonIndex(number, false);
    });
}

/// Like `holdSheets`, for the sprite sheets with the portraits of lords.
inline void holdPortraits(Node* node) {
    constexpr int sheets = 4;
    for (int sheet = 1; sheet <= sheets; ++sheet) CCLoadSprite::doResourceByVekGeneralIndex(sheet, true);
    node->setCleanFunction([] {
        for (int sheet = 1; sheet <= sheets; ++sheet) CCLoadSprite::doResourceByVekGeneralIndex(sheet, false);
    });
}

}
