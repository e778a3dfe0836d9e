#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"

namespace game {

// Functions shared by the pages that show reports.

constexpr Color3 captionBrown{130, 99, 56}, figureRed{127, 35, 29};

/// Base class for parts of a report that are loaded from a layout.
class ReportCell : public Node, public LayoutOwner {
protected:
    bool load(const std::string& layoutName);
};

// Reading lists and dictionaries. The server may omit parts of a report, so these functions accept null.

inline Dictionary* orEmpty(Dictionary* dictionary) { return CCCommonUtils::castDict(dictionary); }
inline int countOf(const Array* list) { return list ? static_cast<int>(list->count()) : 0; }
/// Returns the dictionaries in a list, up to the first null. Other elements are skipped.
std::vector<Dictionary*> entriesOf(const Array* list);
std::int64_t sumOf(const Array* numbers);
std::int64_t sumOf(const Array* entries, const std::string& key);

// Formatting and showing texts

/// Formats a number as "12,500" or, if it is an estimate, as "~12,500".
std::string countText(std::int64_t count, bool about);
/// Formats a tile's coordinates as "X:12 Y:34", in the player's language.
std::string tileText(int tileIndex);
/// Formats a tile's coordinates as "X:12 Y:34" in every language. `between` separates the two numbers.
std::string plainTileText(int tileIndex, const std::string& between = " ");
/// Shows up to 80 characters of the text, as many as fit into this width and, if `height` is not 0, into this height.
void showCut(Label* label, const std::string& text, float width, float height = 0);
void showTileLink(const std::string& text, CCLabelZD* label, Node* underline);
/// Adds a label with the style of `first`, at the distance `way` below it.
CCLabelZD* addLabelBelow(CCLabelZD* first, float way, const std::string& text, float anchorX);
CCLabelZD* addLabel(Node* parent, const std::string& text, float fontSize, Color3 color, Point place, Point anchor = {0, 0.5f});
inline Size drawnSize(const CCLabelZD* label) { return label->boundingBox().size; }

// Adding pictures

/// Adds a picture. If `side` is not 0, a larger picture is scaled down to this size. An unknown name shows the "no icon" picture.
Sprite* addPicture(Node* parent, const std::string& name, float side = 0);
/// Shows a player's portrait, from the keys "pic", "uid" and "picVer".
void showHeadOf(const Dictionary* player, Node* slot, float side);
std::string soldierHeadOf(const std::string& armyId);
/// Returns the picture for a soldier's level. The last two digits of the id are the level, counted from 0.
std::string levelBadgeOf(const std::string& armyId);

// Sizes and positions of nodes

inline void setWidth(Node* node, float width) { node->setContentSize(width, node->getContentSize().height); }
inline void setHeight(Node* node, float height) { node->setContentSize(node->getContentSize().width, height); }
inline void growBy(Node* node, float height) { setHeight(node, node->getContentSize().height + height); }
inline void raiseBy(Node* node, float way) { node->setPositionY(node->getPositionY() + way); }
/// Returns the upper left corner of a cell in a grid. The grid extends downwards from the origin and is centred horizontally; a single
/// incomplete row is centred by itself.
Point gridPlace(int count, int index, Size cell, int columns);
inline int gridRows(int count, int columns) { return (count + columns - 1) / columns; }
/// Adds a centred row below the existing ones. `used` is the total height of the rows, and grows by the new row's height.
void hangRow(Node* parent, Node* row, float& used);
/// Adds cells in a centred grid below the existing rows. `used` is the total height of the rows, and grows by the grid's height.
void hangGrid(Node* parent, const std::vector<Node*>& cells, Size cell, int columns, float& used);

// Opening the world map

/// Makes a tap on the area open the map at this tile.
void linkToTile(Node* area, int tileIndex, int touchPriority = 2);
/// Opens the map at this tile. If the report was opened from the shell's chat screen, that screen does not open again.
void leaveForTile(int tileIndex);

}
