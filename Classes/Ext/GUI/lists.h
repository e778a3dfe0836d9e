#pragma once

// Functions for lists that fill an area of a layout and scroll vertically.

#include <functional>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;
class CCMultiColTableViewDataSource;

/// Adds an empty scroll view to the area. After adding nodes to the scroll view, set its content size and call `showTop`.
ScrollView* addScrollView(Node* area);
/// Adds a scroll view that contains the node `content`, and shows the top of this node.
ScrollView* scrollInside(Node* area, Node* content);
/// Adds a scroll view that contains the node `content`. The view scrolls only if the node is higher than the area.
ScrollView* scrollIfTaller(Node* area, Node* content);
/// Sets the height of the scroll view's contents, and shows their top. The node `content` moves to the top, so its children need negative y
/// positions.
void showFromTop(ScrollView* list, Node* content, float height);
/// Replaces the contents of the scroll view by these rows, and shows the top. The first row is at the bottom. `step` is the distance
/// between the rows in points; 0 means that each row takes its own height.
void stackRows(ScrollView* list, const std::vector<Node*>& rows, float step = 0);

/// Adds a table to the area. The first row is at the top. The table creates only the rows in view.
TableView* addTable(Node* area, TableViewDataSource* source);
/// Adds a table with several cells side by side in each row to the area.
CCMultiColTableView* addGrid(Node* area, CCMultiColTableViewDataSource* source);
/// Name of a notification. It is posted when the place of a touch target has changed, so that a second tap at the same place could hit
/// something else. Examples are a list with a new row, and a button that has replaced another one.
inline constexpr const char* targetsMoved = "touch_targets_moved";
/// Decides what a second quick tap does if the first one has changed the height of the list's contents, so that another row could be hit.
/// `TheSame` handles it like any other tap.
enum class QuickTap { Nothing, TheSame };
/// Calls `refill`, which replaces the list's contents, and then restores the scroll position, measured from the top.
void refillInPlace(ScrollView* list, const std::function<void()>& refill, QuickTap quickTap = QuickTap::Nothing);
void reloadInPlace(TableView* list, QuickTap quickTap = QuickTap::Nothing);

}
