/*
 * Builds the menus that lead to the leaderboards. An entry number ties the parts together: it
 * selects the caption and icon in ways, and after a tap openBoard uses it to choose between the
 * player page and the alliance page. AllRankListPopUpView scrolls the buttons at full size in two
 * blocks, while AllRankListCell packs them, scaled down, into a panel that shrinks around them.
 * Buttons are stacked from the bottom up, so the entry lists are written in reverse of the order
 * seen on screen.
 */
#include "Classes/view/popup/kingdom/rankings/AllRankListPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/kingdom/rankings/AllianceRankView.h"
#include "Classes/view/popup/kingdom/rankings/PlayerRankListView.h"
#include "Classes/view/popup/kingdom/rankings/RankListView.h"
#include "Classes/view/popup/kingdom/rankings/RankRow.h"

namespace game {

namespace {
const ViewEntry<AllRankListPopUpView> s_entry("AllRankListPopUpView", [] { return AllRankListPopUpView::create(); });
const ViewEntry<AllRankListCell> s_groupEntry(
    "AllRankListCell", [] { return AllRankListCell::create(AllRankListCell::Both); }, true);

// Entries above this number are for alliances, and subtracting it gives the number passed to
// AllianceRankView: 20 becomes 1 and 21 becomes 2. Player entries are passed on unchanged.
constexpr int beforeAlliances = 19;
// The ratio of these heights is also the scale of the compact list, 70 / 127 or about 0.55.
constexpr float entryHeight = 127, compactHeight = 70;

struct Way {
    const char *name, *icon;
};
// An entry needs a row here to get a button, since AllRankListSmallCell::init fails for a number
// it can't find.
const std::map<int, Way> ways = {
    {1, {texts::rankedByPower, "paihangbang_icon_2.png"}},  {2, {texts::rankedByKills, "paihangbang_icon_3.png"}},
    {3, {texts::rankedByCastle, "paihangbang_icon_4.png"}}, {4, {texts::rankedByLevel, "paihangbang_icon_2.png"}},
    {20, {texts::rankedByPower, "paihangbang_icon_1.png"}}, {21, {texts::rankedByKills, "paihangbang_icon_1.png"}}};

void openBoard(int entry) {
    if (entry > beforeAlliances)
        popups()->openPage(AllianceRankView::create(entry - beforeAlliances));
    else
        popups()->openPage(PlayerRankListView::create(entry));
}

/// Places the entries one above the other, starting at the bottom.
void stack(Node* parent, const std::vector<int>& entries, float step) {
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Node* cell = AllRankListSmallCell::create(entries[i]);
        // For {4, 3, 2, 1} and a step of 127, entry 4 sits at 0 and entry 1 at 381, which puts
        // entry 1 on top.
        cell->setPositionY(step * i);
        parent->addChild(cell);
    }
}
}

AllRankListSmallCell* AllRankListSmallCell::create(int entry) { return initialised(new AllRankListSmallCell, entry); }

bool AllRankListSmallCell::init(int entry) {
    const auto found = ways.find(entry);
    if (found == ways.end() || !Node::init() || !CCBLoadFile("AllRankListSmallCellNew", this, this)) return false;
    m_nameLabel->setString(lang(entry > beforeAlliances ? texts::alliances : texts::lords) + " " + lang(found->second.name));
    m_icon->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(found->second.icon), 83));
    // The entry is captured by value because the tap comes long after init has returned.
    TapArea::addTo(
        m_cellBG, [entry] { openBoard(entry); }, rankTapTolerance);
    return true;
}

void AllRankListSmallCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_cellBG, m_icon, m_nameLabel); }

AllRankList* AllRankList::create() { return initialised(new AllRankList); }

bool AllRankList::init() {
    const Node* root = Node::init() ? CCBLoadFile("AllRankList", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_playerTitle->setString(lang(texts::lords));
    m_allianceTitle->setString(lang(texts::allianceCaption));
    stack(m_playerListNode, {4, 3, 2, 1}, entryHeight);
    stack(m_allianceListNode, {21, 20}, entryHeight);
    return true;
}

void AllRankList::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_playerTitle, m_playerListNode, m_allianceTitle, m_allianceListNode);
}

AllRankListCell* AllRankListCell::create(int group) { return initialised(new AllRankListCell, group); }

bool AllRankListCell::init(int group) {
    if (!Node::init() || !CCBLoadFile("AllRankListCell", this, this)) return false;
    std::vector<int> entries;
    // Both passes this test and the next one, which gives {4, 3, 2, 1, 21, 20}. Stacked from the
    // bottom, the alliance buttons end up above those for players.
    if (group != Alliances) entries = {4, 3, 2, 1};
    if (group != Players) entries.insert(entries.end(), {21, 20});
    // With both groups in the block, the title is just the general word, without a group name in
    // front.
    const std::string family = group == Both ? "" : lang(group == Players ? texts::lords : texts::allianceCaption) + " ";
    m_nameLabel->setString(family + lang(texts::rankings));
    m_headNode->addChild(CCCommonUtils::setSpriteMaxSize(
        CCLoadSprite::createSprite(group == Alliances ? "Allance_flay.png" : "Ranking_icon.png"), 84, true));
    showEntries(entries);
    return true;
}

void AllRankListCell::showEntries(const std::vector<int>& entries) {
    const Size room = m_listNode->getContentSize();
    const float height = compactHeight * entries.size();
    const bool isLowWindow = windowSize().height < 980;
    // In a low window the list gives up the height of one compact entry. Six entries need 420:
    // with a room of 350, a tall window shows 350 and spares 0, while a low one shows 280 and
    // spares 70. Two entries need only 140 and leave 210 to spare.
    const float shown = std::min(height, isLowWindow ? room.height - compactHeight : room.height), spare = room.height - shown;
    // The top part moves down by the same amount that the background loses in height, so the two
    // stay together.
    m_top1->setPositionY(m_top1->getPositionY() - spare);
    m_bg1->setContentSize(m_bg1->getContentSize() + Size(0, -spare));
    setContentSize(m_bg1->getContentSize());

    Node* content = Node::create();
    // The buttons are stacked at their full step and the whole node is then scaled, so each takes
    // up 70 on screen, in line with the height computed above.
    stack(content, entries, entryHeight);
    content->setScale(compactHeight / entryHeight);
    // Scaling shrinks the content towards its left edge, so half of the freed width is added on
    // the left to centre it. A room 600 wide frees about 269 and moves the content by about 135.
    content->setPositionX(room.width * (1 - content->getScaleX()) / 2);
    Node* holder = Node::create();
    // The holder carries the height after scaling, because content has no size of its own from
    // which the scroll range could be taken.
    holder->setContentSize(room.width, height);
    holder->addChild(content);
    m_listNode->setContentSize(room.width, shown);
    m_list = scrollInside(m_listNode, holder);
}

void AllRankListCell::onMoreBtnClick(Object*, ControlEvent) {
    // The offset is lowest at the top of the list and rises towards the bottom, so adding one
    // entry's height scrolls down by one button. With 420 of content in a view of 350, the range
    // is -70 to 0: the first press goes from -70 to 0, and further presses stay there.
    const float y = std::min(m_list->getContentOffset().y + compactHeight, m_list->maxContainerOffset().y);
    m_list->setContentOffset(Point(0, std::max(y, m_list->minContainerOffset().y)), true);
}

void AllRankListCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg1, m_top1, m_headNode, m_nameLabel, m_listNode);
    layout.selector("onMoreBtnClick", this, &AllRankListCell::onMoreBtnClick);
}

AllRankListPopUpView* AllRankListPopUpView::create() { return initialised(new AllRankListPopUpView); }

bool AllRankListPopUpView::init() {
    if (!initWithLayout("AllRankListViewNew")) return false;
    holdSheets(this, {510});
    stretchToWindow({m_infoList});
    scrollInside(m_infoList, AllRankList::create());
    return true;
}

void AllRankListPopUpView::onEnter() {
    LayoutPopup::onEnter();
    showTitle(lang(texts::rankings), HudRanking);
}

void AllRankListPopUpView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

}
