#pragma once

#include "Classes/engine.h"

namespace game {

class ScienceItemInfo;

/// The lower left corner of a cell, measured from the top of the research tree.
Point scienceCellPlace(const ScienceItemInfo& science);
/// The connectors from a research to those that it leads to, measured likewise.
void addScienceLines(Node* layer, const ScienceItemInfo& science);

}
