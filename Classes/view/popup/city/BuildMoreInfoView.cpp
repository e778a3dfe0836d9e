/*
 * Lays out a text of rows, fields and lines as a table with wrapped labels, picture backgrounds
 * and column lines, under a title and a description. init loads the layout and creates an empty
 * list; onEnter fills it through updateInfo, which runs again when the building's level has
 * changed. For the table, analyzeInfo takes the text row by row: addFields creates the labels and
 * reports their height, and addRowGround puts a background of that height behind them.
 */
#include "Classes/view/popup/city/BuildMoreInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float firstColumn = 100, margin = 5, barHeight = 54, descriptionHeight = 100, textWidth = 500;
/// Gap before the level in the title bar, and the right edge of the room that the close button leaves for it.
constexpr float titleGap = 30, titleEdge = 556;
/// Left edge of the watchtower's third column, which may hold sentences. The present table has only two columns.
constexpr float sentencesEdge = 200;
/// Width of the frame at the end of the headings' row.
constexpr float headerFrame = 8;
constexpr float headerSize = 24, smallestHeaderSize = 15, rowSize = 20;
constexpr int evenRowOpacity = 45, lineOpacity = 102;
constexpr Color3 headerColor{174, 228, 226}, rowColor{36, 24, 10}, captionColor{245, 211, 177};

const ViewEntry<BuildMoreInfoView> s_entry(
    "BuildMoreInfoView", [] { return BuildMoreInfoView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_WALL)); }, true);

// A line "400991,60" becomes the text 400991 with 60 in its placeholder. A line with more than two
// numbers gives an empty text.
std::string textOfLine(const std::string& line) {
    const std::vector<std::string> parts = CCCommonUtils::splitString(line, ",");
    const auto number = [&parts](int index) { return CC_CMDITOA(text::toInt(parts[index])); };
    switch (parts.size()) {
        case 1: return lang(parts[0]);
        case 2: return lang(parts[0], number(1));
        case 3: return lang(parts[0], number(1), number(2));
        default: return "";
    }
}

/// Returns the font size at which the longest word of a heading fits into `room`. The heading then wraps between its words.
float sizeOfHeading(const std::string& heading, float room) {
    // Starting from `room` keeps the quotient below from exceeding 1, so short words do not
    // enlarge the heading.
    float widest = room;
    for (const std::string& word : CCCommonUtils::splitString(heading, " "))
        widest = std::max(widest, CCLabelZD::create(word, headerSize)->getTextSize().width);
    // With a room of 90 and a longest word of 120, 24 * 90 / 120 = 18, less 1 gives 17. A word of
    // 240 would need 8, but the size stops at 15, so such a word can still be wider than the room.
    return std::max(smallestHeaderSize, std::floor(headerSize * room / widest) - (widest > room ? 1 : 0));
}

// `corner` is the lower left one. The z-order of −1 draws the picture behind the labels of the
// same parent, even if those were added earlier.
NineSlice* addGround(Node* parent, const char* picture, Point corner, Size size) {
    NineSlice* ground = CCLoadSprite::createScale9Sprite(picture);
    ground->setAnchorPoint(0, 0);
    ground->setPosition(corner);
    ground->setPreferredSize(size);
    parent->addChild(ground, -1);
    return ground;
}

/// Creates a strip with a text. The strip is at least as high as `size`, and grows with the text.
Node* strip(const char* picture, Size size, const std::string& text, float fontSize, TextAlign align) {
    CCLabelZD* label = CCLabelZD::create(text, fontSize, Size(textWidth, 0), align, VerticalAlign::Center);
    // The padding is 20 in all: a text 110 high stretches a strip of 100 to 130, while one 60 high
    // leaves it at 100. The label and the background below use the final height, so it has to be
    // settled first.
    size.height = std::max(size.height, label->getTextSize().height + 4 * margin);
    label->setColor(captionColor);
    label->setAnchorPoint(0.5f, 0.5f);
    label->setPosition(size.width / 2, size.height / 2);
    Node* node = Node::create();
    node->setContentSize(size);
    node->addChild(label);
    addGround(node, picture, {}, size);
    return node;
}
}

BuildMoreInfoView* BuildMoreInfoView::create(int id, bool, int mode) { return initialised(new BuildMoreInfoView, id, mode); }

bool BuildMoreInfoView::init(int id, int mode) {
    if (!initWithLayout("BuildMoreInfoViewNew")) return false;
    m_id = id;
    m_mode = mode;
    // A building's id contains its type in front of the last three digits: 123000004 belongs to
    // type 123000.
    m_type = mode < 0 ? id / 1000 : id;
    onTapBeside(m_touchNode);
    m_list = RowList::create(m_infoList->getContentSize(), true);
    m_infoList->addChild(m_list);
    return true;
}

void BuildMoreInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_touchNode, m_titleText, m_titleLvText);
    layout.selector("onCloseClick", this, &BuildMoreInfoView::onCloseClick);
}

void BuildMoreInfoView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &BuildMoreInfoView::onCityGrown, "msg_collect_soldier_add_power");
    updateInfo();
}

// The message does not say which building has changed, so the level now is compared with the one
// that updateInfo stored. Without a difference the table stays and is not built again.
void BuildMoreInfoView::onCityGrown(Object*) {
    // If the building has been demolished, leave the table as it is.
    const FunBuildInfo* building = findBuilding(m_id);
    if (building && building->level != m_level) updateInfo();
}

void BuildMoreInfoView::updateInfo() {
    const FunBuildInfo& building = buildings()->getFunbuildById(m_id);
    const bool isOfType = m_mode >= 0;
    const std::string type = std::to_string(m_type);
    const std::string name = isOfType ? CCCommonUtils::getNameById(type) : lang(building.name);
    // addRowGround compares the row numbers with this level, so it must be stored before
    // analyzeInfo runs.
    m_level = building.level;
    m_titleText->setString(name);
    m_titleLvText->setString(isOfType ? "" : levelTitle(building));
    // Half the title's width is added because the title is centred on its position. A title at 300
    // that is 160 wide puts the level at 410, and 146 remain for it up to the edge at 556.
    m_titleLvText->setPositionX(m_titleText->getPositionX() + m_titleText->getTextSize().width / 2 + titleGap);
    m_titleLvText->setMaxWidth(titleEdge - m_titleLvText->getPositionX());

    std::vector<Node*> rows;
    if (!building.description.empty())
        rows.push_back(
            strip("tongyong_shangcheng.png", {width(), descriptionHeight}, lang(building.description), rowSize, TextAlign::Left));
    rows.push_back(
        strip("tongyong_bg06.png", {width(), barHeight}, name + " " + lang(texts::valuesByLevel), headerSize, TextAlign::Center));
    // Only a college opened by its type gets this sentence in place of the table. Opened by its
    // id, it shows its table like other buildings.
    if (isOfType && m_type == FUN_BUILD_COLLEGE) {
        rows.push_back(
            strip("tongyong_shangcheng.png", {width(), descriptionHeight}, lang(texts::whyUpgradeCollege), headerSize, TextAlign::Center));
    } else {
        analyzeInfo(isOfType ? CCCommonUtils::getPropById(type, "information") : building.information);
        rows.push_back(m_table);
    }
    m_list->setRows(rows, 0);
}

// Building the table

float BuildMoreInfoView::width() const { return m_infoList->getContentSize().width; }

// With a width of 600 and 4 columns, the edges are 0, 100, 266, 432 and 600: the last column also
// takes what the rounding leaves over. The test for the right end must come before the other two
// results. It keeps a single column from causing a division by zero, and a watchtower table of two
// columns from ending at 200.
float BuildMoreInfoView::edgeOf(int column, int columns) const {
    if (column == 0) return 0;
    if (column == columns) return width();
    if (column == 2 && m_type == FUN_BUILD_WATCHTOWER) return sentencesEdge;
    return firstColumn + static_cast<float>(column - 1) * std::floor((width() - firstColumn) / static_cast<float>(columns - 1));
}

int BuildMoreInfoView::analyzeInfo(const std::string& information) {
    m_table = Node::create();
    float top = 0;
    int row = 0, columns = 0;
    for (const std::string& line : CCCommonUtils::splitString(information, "|")) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(line, ";");
        // addFields already counts a margin of 5 below each line. A text 24 high therefore returns
        // 29 and makes a row of 39, with 7.5 free above the text and 7.5 below it.
        const float height = addFields(fields, row == 0, top - 1.5f * margin) + 2 * margin;
        // Row 0 contains the headings, so the number of each later row is also the level it
        // describes.
        addRowGround(row++, top, height);
        columns = static_cast<int>(fields.size());
        top -= height;
    }
    // The lines must be in the table before the loop below, which moves the children up together.
    // Their number follows the last row.
    addColumnLines(columns, -top);
    // The rows were placed from y = 0 downwards: move them up into the table.
    for (Node* child : m_table->getChildren()) child->setPositionY(child->getPositionY() - top);
    m_table->setContentSize(width(), -top);
    return static_cast<int>(-top);
}

float BuildMoreInfoView::addFields(const std::vector<std::string>& fields, bool isHeader, float top) {
    const int columns = static_cast<int>(fields.size());
    const auto roomOf = [&](int column) {
        const float frame = isHeader && column == columns - 1 ? headerFrame : 0;
        return edgeOf(column + 1, columns) - edgeOf(column, columns) - 2 * margin - frame;
    };
    // All headings use the font size of the one that needs the smallest.
    float fontSize = isHeader ? headerSize : rowSize;
    // For rows other than the header the condition fails at once, and they keep `rowSize`.
    for (int column = 0; isHeader && column < columns; ++column)
        for (const std::string& line : CCCommonUtils::splitString(fields[column], "*"))
            fontSize = std::min(fontSize, sizeOfHeading(textOfLine(line), roomOf(column)));
    float highest = 0;
    for (int column = 0; column < columns; ++column) {
        const float left = edgeOf(column, columns) + margin, room = roomOf(column);
        float height = 0;
        for (const std::string& line : CCCommonUtils::splitString(fields[column], "*")) {
            const std::string text = textOfLine(line);
            CCLabelZD* label =
                CCLabelZD::create(text, fontSize, Size(room, 0), column == 0 ? TextAlign::Center : TextAlign::Left, VerticalAlign::Center);
            label->setColor(isHeader ? headerColor : rowColor);
            label->setAnchorPoint(column == 0 ? 0.5f : 0, 1);
            // The anchor is at the label's upper edge, so subtracting the height used so far
            // stacks the lines downwards. Two lines of 20 start at `top` and at 25 below it.
            label->setPosition(column == 0 ? left + room / 2 : left, top - height);
            m_table->addChild(label);
            height += std::floor(label->getTextSize().height) + margin;
        }
        highest = std::max(highest, height);
    }
    return highest;
}

// The order of the tests matters: the header keeps its own picture even at level 0, and an even
// current level gets the yellow picture instead of the faint one. Other odd rows have no
// background.
void BuildMoreInfoView::addRowGround(int row, float top, float height) {
    const Point corner(0, top - height);
    const Size size(width(), height);
    if (row == 0)
        addGround(m_table, "xiangqing_biaotidi.png", corner, size);
    else if (row == m_level)
        addGround(m_table, "xiangqing_di_yellow.png", corner, size);
    else if (row % 2 == 0)
        addGround(m_table, "mail_yidu_di.png", corner, size)->setOpacity(evenRowOpacity);
}

// Each line is 2 wide and centred on the edge between two columns, so an edge at 266 is covered
// from 265 to 267. The table's outer edges get none.
void BuildMoreInfoView::addColumnLines(int columns, float height) {
    for (int column = 1; column < columns; ++column)
        addGround(m_table, "xiangqing_line.png", {edgeOf(column, columns) - 1, -height}, {2, height})->setOpacity(lineOpacity);
}

}
