/*
 * Shows the rows of the "howtoPlay" group as a scrolling table while a timer unrolls the panel.
 * The view is the table's data source: it gives the height of a row from an estimate of its text,
 * and fills new or reused cells through HowToPlayCell::setData. The cell then lays out the actual
 * text and picture, so the margins in heightOf and showParagraph have to be changed together.
 * Cells find their neighbours through the shared row dictionary, not through each other.
 */
#include "Classes/view/popup/chat/HowToPlayView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/CCRapidXMLParser.h"

namespace game {

namespace {
enum Level { Heading = 1, Paragraph = 2 };
// Table index 0 is the row with id 9300, index 5 is 9305. The ids must follow each other without
// gaps, because the table asks for indices below the row count: with 9300, 9301, 9303 and 9304,
// index 2 would be empty and 9304 would not appear.
constexpr int firstRow = 9300, pictureTag = 0;
constexpr float width = 640, freeBelow = 140, besideList = 400, listRest = -120;
constexpr float rolledUp = 240, unrollStep = 100, unrolled = 850;

/// Returns the row at this index, or an empty dictionary if its id is missing.
const Dictionary* rowAt(const Dictionary* rows, long index) { return CCCommonUtils::castDict(rows->objectForKey(firstRow + index)); }

Sprite* pictureOf(const Dictionary* row) {
    const std::string name = row->stringForKey("image");
    return name.empty() ? nullptr : CCLoadSprite::createSprite(name + ".png");
}

// Estimates the height before a cell exists, from the length of the translated text in bytes. 100
// bytes make 2.6, so 3 lines: 3 * 28.5 + 40 gives 125, or 375 with a picture 200 high. Levels
// other than the two known ones take no room.
float heightOf(const Dictionary* row) {
    constexpr float heading = 90, bytesInLine = 38.3f, line = 28.5f, aroundPicture = 90, aroundText = 40;
    if (row->intForKey("level") != Paragraph) return row->intForKey("level") == Heading ? heading : 0;
    const Sprite* picture = pictureOf(row);
    const float lines = std::ceil(lang(row->stringForKey("content")).size() / bytesInLine);
    return std::floor(lines * line + (picture ? picture->getContentSize().height + aroundPicture : aroundText));
}

const ViewEntry<HowToPlayView> s_entry("HowToPlayView", &HowToPlayView::create, true);
}

HowToPlayView* HowToPlayView::create() { return initialised(new HowToPlayView); }

bool HowToPlayView::init() {
    if (!initWithLayout("TIPS_how_to_play")) return false;
    // Must be set before the table is added, since the data source methods read it.
    m_rows = CCRapidXMLParser::getInstance()->getGroupByKey("howtoPlay");
    m_titleLabel->setString(lang(texts::helpPages));
    m_list->setContentSize(width, windowSize().height - besideList);
    m_list->setPositionY(m_list->getContentSize().height + listRest);
    m_bg->setContentSize(width, rolledUp);

    addTable(m_list, this);
    // Repeats without limit; HTPAnim itself ends it.
    schedule(&HowToPlayView::HTPAnim, 0.1f, Scheduler::forever, 0.5f);
    return true;
}

void HowToPlayView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_list, m_bg, m_bottom, m_titleLabel); }

void HowToPlayView::onEnter() {
    PopupBaseView::onEnter();
    // The last argument leaves the touch unswallowed, so the table below can still scroll with it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 0, false);
}

void HowToPlayView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

// Six steps take the background from 240 to 840, moving the list and the bottom along. The seventh
// would reach 940, past the limit, so it sets the final places from the window height instead: for
// a window of 960 the background becomes 820 high and the bottom goes to -680.
void HowToPlayView::HTPAnim(float) {
    const float height = m_bg->getContentSize().height + unrollStep, window = getContentSize().height;
    if (height < unrolled) {
        m_bg->setContentSize(width, height);
        for (Node* node : {m_list.get(), m_bottom.get()}) node->setPositionY(node->getPositionY() - unrollStep);
        return;
    }
    m_bg->setContentSize(width, window - freeBelow);
    m_list->setPositionY(listRest);
    m_bottom->setPositionY(2 * freeBelow - window);
    unschedule(&HowToPlayView::HTPAnim);
}

void HowToPlayView::ccTouchEnded(Touch* touch) {
    if (touch->getLocation().y < freeBelow) closeSelf();
}

Size HowToPlayView::tableCellSizeForIndex(TableView*, long index) { return {width, heightOf(rowAt(m_rows, index))}; }

TableViewCell* HowToPlayView::tableCellAtIndex(TableView* table, long index) {
    const long count = m_rows->count();
    if (index >= count) return nullptr;
    // The bottom is hidden once the last row has been requested, and comes back when scrolling up
    // requests an earlier one.
    m_bottom->setVisible(index != count - 1);
    auto* cell = static_cast<HowToPlayCell*>(table->dequeueCell());
    if (!cell) return HowToPlayCell::create(index, m_rows);
    cell->setData(index);
    return cell;
}

HowToPlayCell* HowToPlayCell::create(long index, Dictionary* rows) { return initialised(new HowToPlayCell, index, rows); }

bool HowToPlayCell::init(long index, Dictionary* rows) {
    Node* layout = TableViewCell::init() ? CCBLoadFile("TIPS_how_to_play_cell", this, this) : nullptr;
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    // setData looks up its row in here, so this has to come first.
    m_rows = rows;
    setData(index);
    return true;
}

void HowToPlayCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleNode, m_titleText, m_contextNode, m_contextText, m_bg); }

void HowToPlayCell::setData(long index) {
    const Dictionary* row = rowAt(m_rows, index);
    const int level = row->intForKey("level");
    m_titleNode->setVisible(level == Heading);
    m_contextNode->setVisible(level == Paragraph);
    if (level == Heading) m_titleText->setString(lang(row->stringForKey("content")));
    if (level == Paragraph) showParagraph(row, index);
}

void HowToPlayCell::showParagraph(const Dictionary* row, long index) {
    // Backgrounds alternate within a section, starting without one. With a heading at index 4,
    // paragraph 5 is plain, 6 has a background and 7 is plain. This is worked out from the index
    // because reused cells arrive in no fixed order.
    long first = index;
    while (first > 0 && rowAt(m_rows, first - 1)->intForKey("level") != Heading) --first;
    m_bg->setVisible((index - first) % 2 == 1);

    m_contextText->setString(lang(row->stringForKey("content")));
    // A reused cell may still hold the picture of its former row.
    m_contextNode->removeChildByTag(pictureTag);
    float below = 20, above = 20;
    if (Sprite* picture = pictureOf(row)) {
        picture->setAnchorPoint(0.5f, 0);
        picture->setPosition(width / 2, 35);
        m_contextNode->addChild(picture, 0, pictureTag);
        // A picture 200 high stands from 35 to 235, and the text is placed at 255, which leaves a
        // gap of 20.
        below = picture->getContentSize().height + 55;
        above = 5;
    }
    m_contextText->setPositionY(below);
    m_bg->setContentSize(m_bg->getContentSize().width, below + m_contextText->getContentSize().height + above);
}

}
