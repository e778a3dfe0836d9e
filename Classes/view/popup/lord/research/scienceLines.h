#pragma once

#include "Classes/engine.h"

namespace game {

class ScienceItemInfo;

/// Returns the lower left corner of a cell, relative to the top of the research tree.
Point scienceCellPlace(const ScienceItemInfo& science);
/// Draws the connectors from a research to those that it leads to, also relative to the top of the tree.
void addScienceLines(Node* layer, const ScienceItemInfo& science);

}
