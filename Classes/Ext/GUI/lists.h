#pragma once

// Lists that fill an area of a layout and scroll up and down.

#include <functional>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;
class CCMultiColTableViewDataSource;

/// Adds an empty scroll view. After adding contents to it, set its content size and call `showTop`.
ScrollView* addScrollView(Node* area);
/// Adds a scroll view with one tall node, and shows the top of this node.
ScrollView* scrollInside(Node* area, Node* content);
/// Like `scrollInside`, but the view does not scroll if the node fits.
ScrollView* scrollIfTaller(Node* area, Node* content);
/// Sets the list's content height and shows the top of `content`, whose parts are below its origin.
void showFromTop(ScrollView* list, Node* content, float height);
/// Replaces the list's contents by these rows, the first one at the bottom, and shows the top. `step` is the distance between the rows in
/// points; 0 means the height of each row.
void stackRows(ScrollView* list, const std::vector<Node*>& rows, float step = 0);

/// Adds a table with the first row at the top. The table creates only the rows in view.
TableView* addTable(Node* area, TableViewDataSource* source);
/// Adds a table with several cells side by side in each row.
CCMultiColTableView* addGrid(Node* area, CCMultiColTableViewDataSource* source);
/// Notification that is posted when a touch at the same place may now hit something else: a list has more or fewer rows, or a button has
/// replaced another one.
inline constexpr const char* targetsMoved = "touch_targets_moved";
/// How to handle the second tap of a double tap if the list has changed after the first tap, so that the second one may hit another row.
/// `Nothing` ignores the second tap, `TheSame` handles it like any other tap.
enum class QuickTap { Nothing, TheSame };
/// Calls `refill` and then restores the scroll position, measured from the top.
void refillInPlace(ScrollView* list, const std::function<void()>& refill, QuickTap quickTap = QuickTap::Nothing);
void reloadInPlace(TableView* list, QuickTap quickTap = QuickTap::Nothing);

}
