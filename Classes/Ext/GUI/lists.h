#pragma once

// Lists that fill an area of a layout and scroll up and down.

#include <functional>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCMultiColTableView;
class CCMultiColTableViewDataSource;

/// Empty. Who places its contents by hand gives it their size and calls `showTop`.
ScrollView* addScrollView(Node* area);
/// Shows one tall node, from its top.
ScrollView* scrollInside(Node* area, Node* content);
/// The same, and a node that fits holds still.
ScrollView* scrollIfTaller(Node* area, Node* content);
/// Sizes a list whose content hangs below its origin, and shows its top.
void showFromTop(ScrollView* list, Node* content, float height);
/// In place of what the list held, the first row lowest, and shows the top. A step of 0 is each row's own height.
void stackRows(ScrollView* list, const std::vector<Node*>& rows, float step = 0);

/// The first row on top. Builds only the rows in view.
TableView* addTable(Node* area, TableViewDataSource* source);
/// The same with several cells side by side in each row.
CCMultiColTableView* addGrid(Node* area, CCMultiColTableViewDataSource* source);
/// Told when something else may lie under the finger: a list has more or fewer rows, or a button has taken another's place.
inline constexpr const char* targetsMoved = "touch_targets_moved";
/// What the second half of a double tap does to a row that has moved under the finger.
enum class QuickTap { Nothing, TheSame };
/// Fills a list anew and leaves its rows where they were, counted from the top.
void refillInPlace(ScrollView* list, const std::function<void()>& refill, QuickTap quickTap = QuickTap::Nothing);
void reloadInPlace(TableView* list, QuickTap quickTap = QuickTap::Nothing);

}
