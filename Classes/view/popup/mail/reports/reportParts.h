#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"

namespace game {

// What the screens of reports do alike. Reports come from outside, so all of these bear missing parts.

constexpr Color3 captionBrown{130, 99, 56}, figureRed{127, 35, 29};

/// A part of a report that is drawn from a layout and as large as that.
class ReportCell : public Node, public LayoutOwner {
protected:
    bool load(const std::string& layoutName);
};

// Reading

inline Dictionary* orEmpty(Dictionary* dictionary) { return CCCommonUtils::castDict(dictionary); }
inline int countOf(const Array* list) { return list ? static_cast<int>(list->count()) : 0; }
/// The dictionaries of a list, up to its first gap.
std::vector<Dictionary*> entriesOf(const Array* list);
std::int64_t sumOf(const Array* numbers);
std::int64_t sumOf(const Array* entries, const std::string& key);

// Words

/// "12,500", or "~12,500" for an estimate.
std::string countText(std::int64_t count, bool about);
/// "X:12 Y:34" in the player's language.
std::string tileText(int tileIndex);
/// The same in every language.
std::string plainTileText(int tileIndex, const std::string& between = " ");
/// Shows as much of the text as fits into this width and, for a label that wraps, this height.
void showCut(Label* label, const std::string& text, float width, float height = 0);
void showTileLink(const std::string& text, CCLabelZD* label, Node* underline);
/// One more label in the look of the first, this far below it.
CCLabelZD* addLabelBelow(CCLabelZD* first, float way, const std::string& text, float anchorX);
CCLabelZD* addLabel(Node* parent, const std::string& text, float fontSize, Color3 color, Point place, Point anchor = {0, 0.5f});
inline Size drawnSize(const CCLabelZD* label) { return label->boundingBox().size; }

// Pictures

/// Shrunk to the side, unless that is 0. An unknown name shows the "no icon" sign.
Sprite* addPicture(Node* parent, const std::string& name, float side = 0);
/// From "pic", "uid" and "picVer".
void showHeadOf(const Dictionary* player, Node* slot, float side);
std::string soldierHeadOf(const std::string& armyId);
/// The last two digits of a soldier's id are his level, from 0.
std::string levelBadgeOf(const std::string& armyId);

// Places

inline void setWidth(Node* node, float width) { node->setContentSize(width, node->getContentSize().height); }
inline void setHeight(Node* node, float height) { node->setContentSize(node->getContentSize().width, height); }
inline void growBy(Node* node, float height) { setHeight(node, node->getContentSize().height + height); }
inline void raiseBy(Node* node, float way) { node->setPositionY(node->getPositionY() + way); }
/// The upper left corner of a cell in a grid that hangs from the origin, centred; less than a row is centred by itself.
Point gridPlace(int count, int index, Size cell, int columns);
inline int gridRows(int count, int columns) { return (count + columns - 1) / columns; }
/// Hangs a row by the middle of its upper edge below what is there, and adds its height to `used`.
void hangRow(Node* parent, Node* row, float& used);
/// The same for cells of this size in a centred grid.
void hangGrid(Node* parent, const std::vector<Node*>& cells, Size cell, int columns, float& used);

// The world map

/// A steady tap on the area leaves for this tile.
void linkToTile(Node* area, int tileIndex, int touchPriority = 2);
/// Leaves for the tile without going back to the chat that the report was opened from.
void leaveForTile(int tileIndex);

}
