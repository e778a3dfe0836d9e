/*
 * Provides the steps that report pages share: loading a cell's layout, reading lists, formatting
 * numbers and tiles, fitting texts and placing nodes. A page is stacked from the top down: hangRow
 * and hangGrid put nodes below the height used so far and then add their own, so calls have to
 * come in the order of display. As y grows upwards, places further down have a negative y.
 */
#include "Classes/view/popup/mail/reports/reportParts.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/guiExt/shortened.h"

namespace game {

bool ReportCell::load(const std::string& layoutName) {
    const Node* layout = CCBLoadFile(layoutName, this, this);
    // The cell takes over the layout's size, because hangRow and the cells' own growth start from
    // the content size.
    if (layout) setContentSize(layout->getContentSize());
    return layout;
}

std::vector<Dictionary*> entriesOf(const Array* list) {
    std::vector<Dictionary*> entries;
    // The list is tested before each access, so a null list gives an empty vector.
    for (long i = 0; list && list->objectAtIndex(i); ++i)
        if (Dictionary* entry = list->dictAt(i)) entries.push_back(entry);
    return entries;
}

std::int64_t sumOf(const Array* numbers) {
    // The sum has 64 bits because a few large values can exceed an int: two of 1,500,000,000
    // already do. A null list gives 0.
    std::int64_t sum = 0;
    for (int i = 0; i < countOf(numbers); ++i) sum += numbers->intAt(i);
    return sum;
}

std::int64_t sumOf(const Array* entries, const std::string& key) {
    std::int64_t sum = 0;
    for (const Dictionary* entry : entriesOf(entries)) sum += entry->intForKey(key);
    return sum;
}

std::string countText(std::int64_t count, bool about) { return (about ? "~" : "") + CC_CMDITOA(count); }

std::string tileText(int tileIndex) {
    const Point tile = WorldController::getPointByIndex(tileIndex);
    return lang(texts::battleCoordinates, CC_ITOA(tile.x), CC_ITOA(tile.y));
}

std::string plainTileText(int tileIndex, const std::string& between) {
    const Point tile = WorldController::getPointByIndex(tileIndex);
    return "X:" + CC_ITOA(tile.x) + between + "Y:" + CC_ITOA(tile.y);
}

void showCut(Label* label, const std::string& text, float width, float height) {
    constexpr int longestLine = 80;
    // Line breaks become spaces before measuring, so a break in the text cannot add a line to the
    // label.
    const std::string line = CCCommonUtils::replaceString(text, "\n", " ");
    // Each round sets the text, measures the label and allows one character less, so a long text
    // in a narrow space takes many rounds. If nothing fits, the label keeps the text of the last
    // round.
    for (int characters = longestLine; characters > 0; --characters) {
        label->setString(shortened(line, characters));
        // The bounding box includes the label's scale, which the content size would leave out.
        const Size size = label->boundingBox().size;
        if (size.width <= width && (height == 0 || size.height <= height)) return;
    }
}

void showTileLink(const std::string& text, CCLabelZD* label, Node* underline) {
    label->setString(text);
    // Measure after setting the text, or the underline gets the width of the old one.
    setWidth(underline, drawnSize(label).width);
    underline->setVisible(true);
}

CCLabelZD* addLabelBelow(CCLabelZD* first, float way, const std::string& text, float anchorX) {
    // The new label joins the parent of `first`, since the position is only valid there.
    // Subtracting `way` moves it down.
    return addLabel(first->getParent(), text, first->getFontSize(), first->getColor(), first->getPosition() - Point(0, way),
                    {anchorX, 0.5f});
}

CCLabelZD* addLabel(Node* parent, const std::string& text, float fontSize, Color3 color, Point place, Point anchor) {
    CCLabelZD* label = CCLabelZD::create(text, fontSize);
    label->setColor(color);
    label->setAnchorPoint(anchor);
    // Only an anchor of exactly 1 aligns to the right; a centred anchor still aligns to the left.
    label->setAlignment(anchor.x == 1 ? TextAlign::Right : TextAlign::Left);
    label->setPosition(place);
    parent->addChild(label);
    return label;
}

Sprite* addPicture(Node* parent, const std::string& name, float side) {
    Sprite* sprite = CCLoadSprite::createSprite(name, true);
    if (side > 0) CCCommonUtils::setSpriteMaxSize(sprite, side);
    parent->addChild(sprite);
    return sprite;
}

void showHeadOf(const Dictionary* player, Node* slot, float side) {
    PlayerHead::showIn(slot, side, player->stringForKey("pic"), player->stringForKey("uid"), player->intForKey("picVer"));
}

std::string soldierHeadOf(const std::string& armyId) {
    const auto kind = data()->armyList.find(armyId);
    // An id that is not in the army list still gets a picture name: "107" gives
    // "ico107_small.png".
    return kind == data()->armyList.end() ? "ico" + armyId + "_small.png" : kind->second.getHeadIcon();
}

// For the id "107205" the remainder is 5, which gives "Roman_6.png".
std::string levelBadgeOf(const std::string& armyId) { return "Roman_" + CC_ITOA(text::toInt(armyId) % 100 + 1) + ".png"; }

Point gridPlace(int count, int index, Size cell, int columns) {
    const int row = index / columns;
    // Dividing by a float keeps half columns: three cells of width 100 start at -150. With six
    // cells in four columns, index 5 lies in row 1, column 1, so x is 100 * (1 - 2) = -100.
    return {cell.width * (index % columns - std::min(count, columns) / 2.0f), -cell.height * row};
}

void hangRow(Node* parent, Node* row, float& used) {
    // A null row is skipped and takes up no height.
    if (!row) return;
    row->setAnchorPoint(0.5f, 1);
    row->setPosition(0, -used);
    parent->addChild(row);
    // The height is read here, so the row needs its final size before the call. If it grew later,
    // the next row would not move.
    used += row->getContentSize().height;
}

void hangGrid(Node* parent, const std::vector<Node*>& cells, Size cell, int columns, float& used) {
    const int count = static_cast<int>(cells.size());
    for (int i = 0; i < count; ++i) {
        cells[i]->setAnchorPoint(0, 1);
        // gridPlace counts from 0, so the used height is subtracted to start below the earlier
        // rows.
        cells[i]->setPosition(gridPlace(count, i, cell, columns) - Point(0, used));
        parent->addChild(cells[i]);
    }
    // The height comes from `cell`, not from the nodes' own sizes. Five cells in two columns take
    // three rows, and an empty list adds nothing.
    used += cell.height * gridRows(count, columns);
}

void linkToTile(Node* area, int tileIndex, int touchPriority) {
    constexpr float tolerance = 10;
    // The handler holds its own copy of the index, so it does not depend on this call's variables
    // when the tap comes.
    TapArea::addTo(
        area, [tileIndex] { jumpToTile(tileIndex, true); }, tolerance, touchPriority, false);
}

void leaveForTile(int tileIndex) {
    // The return to the chat is called off before the jump. linkToTile does not do this.
    ChatServiceLumo::stopReturnToChat();
    jumpToTile(tileIndex, true);
}

}
