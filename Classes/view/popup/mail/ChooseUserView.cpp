/*
 * Lets the player tick alliance members, listed by rank, and posts the choice on OK. Opening the
 * page requests the members; the answer reaches onMembers, which rebuilds and sorts the groups,
 * drops chosen ids that are no longer listed and reloads the table. The table has one cell per
 * rank, drawn from its group in m_groups. A tap on a title posts a message that comes back to
 * updateList, whereas the check boxes call the page directly. ChooseUsers holds the choice, so
 * ticks survive when rows are rebuilt or reused.
 */
#include "Classes/view/popup/mail/ChooseUserView.h"

#include <algorithm>

#include <boost/algorithm/string/join.hpp>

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
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

namespace {
/// Creates the sample page with made-up allies, because the player may have no alliance.
Node* createSample() {
    Array* allies = Array::create();
    // Counts down 5, 4, 3, 2, and the maximum with 3 lifts the last value, so the four allies get
    // the ranks 5, 4, 3 and 3.
    int rank = 5;
    for (const char* name : {"Aldric", "Gisela", "Falk", "Petra"})
        allies->addObject(rowOf({{"uid", name}, {"name", name}, {"rank", std::max(3, rank--)}}));
    ChooseUserView* view = ChooseUserView::create(ALLIANCE_MEMBERS, 3, texts::morePlayersThanGifts, "Falk");
    // The empty dictionary matters: makeGroups then creates all five ranks with their usual names,
    // while a null one would leave the page without groups.
    if (view) view->onMembers(rowOf({{"rankName", Dictionary::create()}, {"list", allies}}));
    return view;
}

const ViewEntry<ChooseUserView> s_entry("ChooseUserView", &createSample);

constexpr float rowWidth = 640, memberHeight = 75, titleHeight = 60;
constexpr int highestRank = 5;

// An open group with three members is 60 + 3 * 75 = 285 high, a closed one 60. The table's cell
// size and the positions in setData both come from here, so they agree.
float heightOf(const ChooseUserNodeItem& group) {
    return titleHeight + (group.expanded ? memberHeight * static_cast<float>(group.members.size()) : 0);
}

// Returns the node with its own type, so that creating, placing and configuring it fit in one
// expression.
template <class T>
T* place(T* node, Node* parent, Point position) {
    node->setPosition(position);
    parent->addChild(node);
    return node;
}

// The anchor is at the middle of the left edge: the text starts at position.x and grows to the
// right, whatever its length.
void addText(Node* parent, const std::string& text, float size, Color3 color, Point position) {
    Label* label = place(CCLabelZDTTF::create(text, size), parent, position);
    label->setAnchorPoint(Point(0, 0.5f));
    label->setColor(color);
}
}

// The tap handler keeps plain pointers to the page and the tick, so both must exist as long as the
// box can be tapped. The uid is copied, because the member belongs to a group that onMembers
// replaces.
ChooseUserCell* ChooseUserCell::create(const AllianceInfoMember& member, bool showSeparator, ChooseUserView* chooser) {
    constexpr float middle = memberHeight / 2;
    ChooseUserCell* cell = initialised(new ChooseUserCell);
    cell->setContentSize(Size(rowWidth, memberHeight));
    CCCommonUtils::setSpriteMaxSize(place(CCLoadSprite::createSprite("icon_kuang.png"), cell, {50, middle}), 62, true);
    PlayerHead::showIn(place(Node::create(), cell, {50, middle}), 54, member.pic, member.uid, member.picVer);
    addText(cell, member.name, 24, {0, 0, 0}, {100, middle});
    if (showSeparator) place(CCLoadSprite::createScale9Sprite("mail_line.png"), cell, {320, 74})->setContentSize(Size(rowWidth - 40, 2));

    Sprite* box = place(CCLoadSprite::createSprite("mail_check_bg.png"), cell, {540, middle});
    Sprite* tick = CCCommonUtils::setSpriteMaxSize(place(CCLoadSprite::createSprite("mail_check_icon.png"), cell, {540, middle}), 44);
    tick->setVisible(chooser->isInChooseList(member.uid));
    TapArea::addTo(box, [chooser, tick, uid = member.uid] {
        if (chooser->isInChooseList(uid))
            chooser->removeFromChooseUsers(uid);
        else
            chooser->addToChooseUsers(uid);
        // Asks the list again instead of flipping the tick, since addToChooseUsers refuses a
        // member at the maximum and the tick must then stay hidden.
        tick->setVisible(chooser->isInChooseList(uid));
    });
    return cell;
}

ChooseUserNode* ChooseUserNode::create(const ChooseUserNodeItem& item, ChooseUserView* chooser) {
    ChooseUserNode* row = initialised(new ChooseUserNode);
    // Must come before setData, which hands the page to each member cell; the cells query it at
    // once for their ticks.
    row->m_chooser = chooser;
    row->setData(item);
    return row;
}

void ChooseUserNode::setData(const ChooseUserNodeItem& item) {
    // A reused row still holds the title and members of the group it showed before.
    removeAllChildren();
    // Positions count from the bottom of the row. With two open members the height is 210 and top
    // is 150, so the title bar is centred at 180 and the members are placed at 75 and 0.
    float top = heightOf(item) - titleHeight;
    NineSlice* bar = place(CCLoadSprite::createScale9Sprite("Mail_biaoti.png"), this, {rowWidth / 2, top + titleHeight / 2});
    bar->setContentSize(Size(rowWidth - 50, 50));
    addText(this, item.title, 22, {208, 186, 160}, {50, bar->getPositionY()});
    // Rank and state are copied, as the item may be gone by the time of the tap. The message
    // carries the rank first and the wanted state second, the order in which updateList reads
    // them.
    TapArea::addTo(bar, [rank = item.rank, expanded = item.expanded] {
        Array* change = Array::create();
        change->addObject(Integer::create(rank));
        change->addObject(Boolean::create(!expanded));
        post("msg.choose.user.title", change);
    });
    for (std::size_t i = 0; item.expanded && i < item.members.size(); ++i)
        place(ChooseUserCell::create(item.members[i], i > 0, m_chooser), this, {0, top -= memberHeight});
}

ChooseUserView* ChooseUserView::create(USER_SOURCE source, int maxCount, const std::string& maxDialog, const std::string& presetUids) {
    return initialised(new ChooseUserView, source, maxCount, maxDialog, presetUids);
}

bool ChooseUserView::init(USER_SOURCE source, int maxCount, const std::string& maxDialog, const std::string& presetUids) {
    // The layout has to be loaded first: the code below uses nodes that bindLayout connects.
    if (!initWithLayout("ChooseUserView")) return false;
    m_source = source;
    m_maxCount = maxCount;
    m_maxDialog = maxDialog;
    ChooseUsers = CCCommonUtils::splitString(presetUids, ",");
    // Stretch before creating the table, which takes its size from m_infoList once and would
    // otherwise keep the unstretched height.
    stretchToWindow({m_sprBG, m_infoList}, {m_downNode});
    CCCommonUtils::setButtonTitle(m_btnCancel, lang(texts::cancel));
    CCCommonUtils::setButtonTitle(m_btnOK, lang(texts::ok));
    m_tableView = TableView::create(this, m_infoList->getContentSize());
    m_tableView->setDirection(ScrollDirection::Vertical);
    m_infoList->addChild(m_tableView);
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void ChooseUserView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_sprBG, m_infoList, m_downNode, m_btnCancel, m_btnOK);
    layout.selector("onCancelClick", this, &ChooseUserView::onCancelClick);
    layout.selector("onOKClick", this, &ChooseUserView::onOKClick);
}

void ChooseUserView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::members));
    news()->addObserver(this, &ChooseUserView::updateList, "msg.choose.user.title");
    // When the page is entered again with its groups still present, they are kept and no new
    // request is sent from here.
    if (m_groups.empty()) askServer();
}

// Without an alliance, or with another source, nothing is requested and the groups stay as they
// are. The spinner covers the list only while it is empty, so a later refresh leaves the members
// in view.
void ChooseUserView::askServer() {
    const PlayerInfo& player = data()->playerInfo;
    if (m_source != ALLIANCE_MEMBERS || !player.isInAlliance()) return;
    Outcome outcome(this);
    if (m_groups.empty()) outcome.spinnerOver(m_infoList);
    request::allianceMembers(player.getAllianceId(), outcome.granted(&ChooseUserView::onMembers));
}

void ChooseUserView::makeGroups(const Dictionary* rankNames) {
    static const char* const usualNames[highestRank] = {texts::recruits, texts::soldiers, texts::knights, texts::officers, texts::leader};
    // Empties m_groups but keeps the old groups at hand, so that a refresh preserves which ranks
    // the player has closed. If rankNames is null, the loop does not run and no groups remain.
    const std::map<int, ChooseUserNodeItem> before = std::exchange(m_groups, {});
    for (int rank = 1; rankNames && rank <= highestRank; ++rank) {
        const auto known = before.find(rank);
        // A rank seen for the first time starts open.
        const bool isOpen = known == before.end() || known->second.expanded;
        // A name sent by the server takes precedence over the usual one. The values follow the
        // field order of ChooseUserNodeItem, and the member list starts empty.
        m_groups[rank] = {rank, rankNames->has(rank) ? rankNames->stringForKey(rank) : lang(usualNames[rank - 1]), {}, isOpen};
    }
}

void ChooseUserView::onMembers(Object* object) {
    const Dictionary* answer = CCCommonUtils::castDict(object);
    makeGroups(answer->dictForKey("rankName"));
    const Array* rows = answer->arrayForKey("list");
    for (long i = 0; rows && rows->dictAt(i); ++i) {
        AllianceInfoMember member;
        member.parse(rows->dictAt(i));
        // The player's own row is left out, so players cannot choose themselves.
        if (member.uid == data()->playerInfo.uid) continue;
        // Looked up with count first, because operator[] would insert a group for an unknown rank.
        // A rank of 0, for example, would raise the number of cells to six, while the last cell
        // would look for a group 6 that does not exist.
        if (m_groups.count(member.rank))
            m_groups[member.rank].members.push_back(member);
        else
            log::warning("rank_error: [%s,%d]", member.uid.c_str(), member.rank);
    }
    // Members that compare as equal keep the order in which the server sent them.
    for (auto& [rank, group] : m_groups)
        std::stable_sort(group.members.begin(), group.members.end(), AllianceInfoMembersView::compareMember2);
    // Deselect players who have left the alliance: they are no longer listed, so the player cannot deselect them.
    const auto isHere = [this](const std::string& uid) {
        return std::any_of(m_groups.begin(), m_groups.end(), [&uid](const auto& group) {
            const auto& members = group.second.members;
            return std::any_of(members.begin(), members.end(), [&uid](const auto& member) { return member.uid == uid; });
        });
    };
    // Without groups nobody would be found and the whole choice would be lost, hence the check.
    // The stable partition keeps the remaining ids in the order in which they were chosen.
    if (!m_groups.empty()) ChooseUsers.erase(std::stable_partition(ChooseUsers.begin(), ChooseUsers.end(), isHere), ChooseUsers.end());
    reloadInPlace(m_tableView);
}

// Cell indexes start at 0 and ranks at 1: index 0 shows rank 1 and index 4 shows rank 5.
// tableCellAtIndex uses the same mapping.
Size ChooseUserView::tableCellSizeForIndex(TableView*, long index) {
    const auto group = m_groups.find(static_cast<int>(index) + 1);
    return group == m_groups.end() ? Size() : Size(rowWidth, heightOf(group->second));
}

TableViewCell* ChooseUserView::tableCellAtIndex(TableView* table, long index) {
    const auto group = m_groups.find(static_cast<int>(index) + 1);
    if (group == m_groups.end()) return nullptr;
    // The cast relies on this table holding no cells but ChooseUserNode. A reused row already
    // knows the page and needs only new data.
    auto* row = static_cast<ChooseUserNode*>(table->dequeueCell());
    if (!row) return ChooseUserNode::create(group->second, this);
    row->setData(group->second);
    return row;
}

// Ignores messages that are not an array or name a rank without a group. The table has to be
// reloaded because the height of the row changes, not just its contents.
void ChooseUserView::updateList(Object* rankAndState) {
    const auto* change = dynamic_cast<Array*>(rankAndState);
    if (!change || !m_groups.count(change->intAt(0))) return;
    m_groups[change->intAt(0)].expanded = change->intAt(1);
    reloadInPlace(m_tableView);
}

// Choosing recipients

bool ChooseUserView::isInChooseList(const std::string& uid) const { return std::count(ChooseUsers.begin(), ChooseUsers.end(), uid); }

// The caller checks isInChooseList first, as the tap handler does, since a repeated uid would be
// appended again and count towards the maximum. With a maximum of 3, the third member is accepted
// at size 2 and the fourth is refused.
bool ChooseUserView::addToChooseUsers(const std::string& uid) {
    if (m_maxCount > 0 && static_cast<int>(ChooseUsers.size()) >= m_maxCount) {
        YesNoDialog::showYesDialog(lang(m_maxDialog));
        return false;
    }
    ChooseUsers.push_back(uid);
    return true;
}

void ChooseUserView::removeFromChooseUsers(const std::string& uid) {
    ChooseUsers.erase(std::remove(ChooseUsers.begin(), ChooseUsers.end(), uid), ChooseUsers.end());
}

// The ids keep the order of choosing, but the names are collected by rank and sorting, so an id
// and a name at the same position need not belong together. Receivers depend on the order of the
// entries: ids joined by commas, names joined by semicolons, then the number of ids.
void ChooseUserView::onOKClick(Object*, ControlEvent) {
    std::vector<std::string> names;
    for (const auto& [rank, group] : m_groups)
        for (const AllianceInfoMember& member : group.members)
            if (isInChooseList(member.uid)) names.push_back(member.name);
    Array* choice = Array::create();
    choice->addObject(String::create(boost::join(ChooseUsers, ",")));
    choice->addObject(String::create(boost::join(names, ";")));
    choice->addObject(Integer::create(static_cast<int>(ChooseUsers.size())));
    // The choice is complete before the page closes, so nothing is read from the page afterwards.
    popups()->goBackPopupView();
    post("msg.user.choose", choice);
}

// Posts no message, so whoever waits for a choice keeps the previous one.
void ChooseUserView::onCancelClick(Object*, ControlEvent) { popups()->goBackPopupView(); }

}
