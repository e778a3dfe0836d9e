#pragma once

// What full-screen pages do alike. They hang from the window's top, so a taller window adds room below.

#include <initializer_list>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Fits a page laid out for 852 points to the window. Those that grow keep their upper edge, whatever their anchor;
/// the others go down with the window's lower edge. Call it once, before a list takes its size from a node.
void stretchToWindow(std::initializer_list<Node*> growing, std::initializer_list<Node*> lowered = {});

/// Covers the window behind a page with tiles of the picture. They lie over its dimmed layer and under its layout.
Node* addTiledBackground(Node* page, const std::string& frameName = "technology_09.png");

/// The chosen tab is the disabled one.
void selectTab(const std::vector<CCSafeObject<Button>>& tabs, int chosen);

}
