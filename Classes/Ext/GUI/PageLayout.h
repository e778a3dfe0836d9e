#pragma once

// Functions for full-screen pages. Pages begin at the top of the window. In a taller window, they have more room at the bottom.

#include <initializer_list>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// The height in points for which the layouts of pages are made. The window is usually higher.
constexpr float layoutHeight = 852;

/// Fits a page with a layout of this height to the window. The `growing` nodes become taller, and their upper edge keeps
/// its place. The `lowered` nodes move down with the window's lower edge. Call this function once, before a list takes its size from one of
/// the nodes.
void stretchToWindow(std::initializer_list<Node*> growing, std::initializer_list<Node*> lowered = {});

/// Fills the background of a page with tiles of this image.
Node* addTiledBackground(Node* page, const std::string& frameName = "technology_09.png");

/// Disables the button of the chosen tab and enables the others.
void selectTab(const std::vector<CCSafeObject<Button>>& tabs, int chosen);

}
