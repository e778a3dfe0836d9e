/*
 * Fetches the members of an alliance, groups them by rank and feeds the groups to a table, with
 * the leader in a separate panel. Answers and notifications change `m_members` and `m_applyList`,
 * then `refresh` sorts the members, rebuilds `m_rows`, updates the panel and reloads the table.
 * The table reads nothing but `m_rows`, so changes to the lists become visible only through
 * `refresh`. Which groups are open is kept in `m_foldFlags`, loaded in `init` and stored on exit.
 */
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/AllianceRankAttrView.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMemberCell.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"

namespace game {

namespace {
constexpr int listPriority = 3, applicantRank = 0;
constexpr float leaderHeadSide = 76.8f;
constexpr Size titleSize{640, 70}, firstRowSize{640, 145}, rowSize{640, 140};
constexpr const char* foldKey = "alliance_member_btn_status";

// Turns a rank into an index of `m_foldFlags`: the leader's rank 5 gives 0, rank 1 gives 4 and the
// applicants' rank 0 gives 5, the last of the six.
int foldSlot(int rank) { return RANK_LEADER - rank; }

std::array<int, 6> loadFoldFlags() {
    // Only the first flag starts as 1, so the groups in the list are folded by default. Stored
    // values replace the defaults from the front: "1,0,1" sets flags 0 to 2 and leaves the other
    // three at 0. Surplus values are ignored.
    std::array<int, 6> flags{1};
    const auto stored = CCCommonUtils::splitString(defaults()->getStringForKey(foldKey), ",");
    for (std::size_t i = 0; i < std::min(stored.size(), flags.size()); ++i) flags[i] = text::toInt(stored[i]);
    return flags;
}

void saveFoldFlags(const std::array<int, 6>& flags) {
    std::string stored;
    // Flags 1, 0, 1, 0, 0, 0 become "1,0,1,0,0,0", the form that `loadFoldFlags` splits again.
    for (const int flag : flags) stored += (stored.empty() ? "" : ",") + std::to_string(flag);
    defaults()->setStringForKey(foldKey, stored);
    defaults()->flush();
}
}

AllianceInfoMembersView* AllianceInfoMembersView::create(const std::string& allianceId, bool otherAlliance, int mode) {
    return initialised(new AllianceInfoMembersView, allianceId, otherAlliance, mode);
}

bool AllianceInfoMembersView::init(const std::string& allianceId, bool otherAlliance, int mode) {
    if (!initWithLayout("AllianceInfoMembersViewEx")) return false;
    setAllianceId(allianceId);
    m_otherAlliance = otherAlliance;
    m_mode = mode;
    m_foldFlags = loadFoldFlags();
    // Gives the groups names before the server has answered. `onMembers` can replace them with
    // names from the answer. Ranks 1 to 5 are at indexes 0 to 4.
    for (int rank = RANK_RECRUIT; rank <= RANK_LEADER; ++rank) m_groupNames[rank - 1] = allianceScreens::rankTitle(rank, !otherAlliance);
    stretchToWindow({m_listContainer, m_listBg9Spr}, {m_bottomNode});
    m_table = addTable(m_listContainer, this);
    m_table->setTouchPriority(listPriority);
    TapArea::addTo(
        m_leaderTouchNode, [this] { onLeaderTap(); }, steadyFinger, listPriority);

    m_titleTxt->setString(lang(mode == Browse ? texts::members : texts::inviteToMove));
    fitButtonTitle(m_inviteBtn, lang(texts::invite));
    fitButtonTitle(m_memberMailBtn, lang(texts::mailToAllButton));
    m_inviteBtn->setEnabled(isOwnAlliance());
    m_memberMailBtn->setEnabled(isOwnAlliance());
    m_helpBtn->setVisible(!otherAlliance);
    if (!hasMembersToShow()) showNoAlliance();
    // `load` checks the player's rank anew, so a reload also decides again whether to ask for the
    // applicants.
    if (isOwnAlliance()) RankWatch::addTo(this, [this] { load(); });
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void AllianceInfoMembersView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_listBg9Spr, m_bottomNode, m_noAllianeNode, m_leaderInfoBgNode, m_leaderInfoNode,
                 m_leaderTouchNode, m_picNode, m_onLineSpr, m_helpBtn, m_inviteBtn, m_memberMailBtn, m_titleTxt, m_titleLabel, m_nameLabel,
                 m_powerLabel, m_onlineLabel, m_offlineLabel, m_noAllianceTip, m_noAllianceTip1, m_btnJoinTitle);
    layout.selector("onHelpClick", this, &AllianceInfoMembersView::onHelpClick);
    layout.selector("openJoinAlliance", this, &AllianceInfoMembersView::openJoinAlliance);
    layout.selector("oninviteClick", this, &AllianceInfoMembersView::oninviteClick);
    layout.selector("onmemberMailClick", this, &AllianceInfoMembersView::onmemberMailClick);
}

void AllianceInfoMembersView::showNoAlliance() {
    m_noAllianeNode->setVisible(true);
    // The shift is relative to the current position, so this method must run only once per view. A
    // second call would move the node again.
    m_noAllianeNode->setPositionY(m_noAllianeNode->getPositionY() - getExtendHeight() / 2);
    m_noAllianceTip->setString(lang(texts::notInAnAlliance));
    m_noAllianceTip1->setString(lang(texts::whatAlliesDo));
    m_btnJoinTitle->setString(lang(texts::findAlliance));
    for (Node* node : {m_leaderInfoBgNode.get(), m_leaderInfoNode.get(), m_bottomNode.get()}) node->setVisible(false);
}

void AllianceInfoMembersView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::members), HudPlainPage);
    news()->addObserver(this, &AllianceInfoMembersView::refresh, "msg_alliance_member_data");
    news()->addObserver(this, &AllianceInfoMembersView::refresh, "msg_collect_soldier_add_power");
    news()->addObserver(this, &AllianceInfoMembersView::onTitleClick, "alliance_rank_title_click");
    news()->addObserver(this, &AllianceInfoMembersView::onMemberChanged, "msg_alliance_data_change");
    news()->addObserver(this, &AllianceInfoMembersView::onLeaderChanged, "msg_alliance_Leader_change");
    // A newly accepted player needs fresh data from the server. The other changes to members are
    // applied to the lists already held.
    news()->addObserver(this, &AllianceInfoMembersView::load, "msg_alliance_accept_one_player");
    news()->addObserver(this, &AllianceInfoMembersView::onMoveInvitationSent, "msg.invite.teleport.send.success");
    schedule(&AllianceInfoMembersView::showLeaderAge, 10);
    load();
}

void AllianceInfoMembersView::onExit() {
    // Only the player's own alliance saves its fold state, so opening and closing groups of
    // another alliance doesn't overwrite it.
    if (isOwnAlliance()) saveFoldFlags(m_foldFlags);
    PopupBaseView::onExit();
}

// A view opened for another alliance doesn't count as the player's own, even if the ids match.
bool AllianceInfoMembersView::isOwnAlliance() const { return !m_otherAlliance && allianceScreens::isOwn(m_allianceId); }

bool AllianceInfoMembersView::hasMembersToShow() const { return m_otherAlliance || data()->playerInfo.isInAlliance(); }

bool AllianceInfoMembersView::seesApplicants() const { return isOwnAlliance() && ownAlliance().rank >= RANK_OFFICER; }

// Handlers of the buttons

void AllianceInfoMembersView::onHelpClick(Object*, ControlEvent) { allianceScreens::open(AllianceRankAttrView::create()); }

void AllianceInfoMembersView::openJoinAlliance(Object*, ControlEvent) { allianceScreens::openBrowser(); }

void AllianceInfoMembersView::oninviteClick(Object*, ControlEvent) { allianceScreens::open(AllianceInviteView::create(0, 0, "", "")); }

void AllianceInfoMembersView::onmemberMailClick(Object*, ControlEvent) { allianceScreens::openMail(); }

void AllianceInfoMembersView::onLeaderTap() {
    // `m_leader` is empty until `refreshLeader` has found a leader, so a tap before that does
    // nothing.
    if (!m_leader.uid.empty()) AllianceInfoMemberCell::choose(m_leader, m_mode);
}

// Updates of the members' data

void AllianceInfoMembersView::load(Object*) {
    // The members and the applicants are requested separately. Each answer replaces its own list
    // and refreshes, so they may arrive in either order.
    if (!hasMembersToShow()) return;
    // A failure that comes with an answer goes through `onMembers`, which empties the list if the
    // answer holds an error code. Without an answer, the list on screen stays.
    const auto refused = [this](Object* answer) {
        if (answer) onMembers(answer);
    };
    request::allianceMembers(m_allianceId,
                             Outcome(this).spinnerOver(m_listContainer).granted(&AllianceInfoMembersView::onMembers).failed(refused));
    if (seesApplicants()) request::applicants(Outcome(this).granted(&AllianceInfoMembersView::onApplicants));
}

// An online member with power 10 comes before an offline one with power 900. Two members equal in
// both respects give false either way round, as the sort requires.
bool AllianceInfoMembersView::compareMember2(const AllianceInfoMember& a, const AllianceInfoMember& b) {
    return a.online != b.online ? a.online : a.power > b.power;
}

void AllianceInfoMembersView::onMembers(Object* object) {
    m_members.clear();
    const auto* answer = dynamic_cast<Dictionary*>(object);
    // Clears the rows and reloads directly instead of calling `refresh`, so the list shows no
    // titles and the leader's panel keeps its last content.
    if (!answer || answer->has("errorcode")) {
        m_applyList.clear();
        m_rows.clear();
        return m_table->reloadData();
    }
    if (const Dictionary* names = answer->dictForKey("rankName"))
        for (int rank = RANK_RECRUIT; rank <= RANK_LEADER; ++rank) take(names, std::to_string(rank), m_groupNames[rank - 1]);
    const Array* list = answer->arrayForKey("list");
    // The loop ends at the first index without a dictionary. A missing list gives no members.
    for (long i = 0; list && list->dictAt(i); ++i) {
        AllianceInfoMember& member = m_members.emplace_back(AllianceInfoMember::listed(list->dictAt(i)));
        // The tiles need the id later, to decide whether presence may be shown and to send an
        // invitation to move.
        member.allianceId = m_allianceId;
        // Presence isn't shown for other alliances. Marking all their members as online makes the
        // sort depend on power alone and gives the tiles the bright colour.
        if (m_otherAlliance) member.online = true;
    }
    // Without a list in the answer, the known member count stays instead of dropping to 0.
    if (list && isOwnAlliance()) ownAlliance().curMember = static_cast<int>(m_members.size());
    refresh();
}

void AllianceInfoMembersView::onApplicants() {
    m_applyList = allianceScreens::applicants();
    refresh();
}

void AllianceInfoMembersView::onTitleClick(Object* title) {
    // Rank 3, for example, flips flag 2. `at` throws if a rank falls outside the six slots.
    int& isOpen = m_foldFlags.at(foldSlot(CCCommonUtils::castDict(title)->intForKey("rank")));
    isOpen = !isOpen;
    refresh();
}

// The type of the payload tells what happened. A string is the id of a player to remove, from the
// members and the applicants alike; a dictionary carries a player's new rank. Anything else, null
// included, only redraws the list.
void AllianceInfoMembersView::onMemberChanged(Object* object) {
    if (const auto* gone = dynamic_cast<String*>(object)) {
        const auto isGone = [gone](const AllianceInfoMember& member) { return member.uid == gone->stringValue(); };
        for (auto* list : {&m_members, &m_applyList}) list->erase(std::remove_if(list->begin(), list->end(), isGone), list->end());
    } else if (const auto* change = dynamic_cast<Dictionary*>(object)) {
        for (AllianceInfoMember& member : m_members)
            if (member.uid == change->stringForKey("playerId")) member.rank = change->intForKey("rank");
    }
    refresh();
}

// Expects `leaderUid` to name the new leader already. That member is promoted first, then
// `onMemberChanged` applies the payload and refreshes once for both changes.
void AllianceInfoMembersView::onLeaderChanged(Object* change) {
    for (AllianceInfoMember& member : m_members)
        if (member.uid == ownAlliance().leaderUid) member.rank = RANK_LEADER;
    onMemberChanged(change);
}

void AllianceInfoMembersView::onMoveInvitationSent(Object*) {
    if (m_mode == PickForMove) popups()->goBackPopupView();
}

// List of the members

void AllianceInfoMembersView::refresh(Object*) {
    // The player's own power is taken from local data, which can be newer than the server's list.
    // This has to come before the sort, which compares power.
    const PlayerInfo& self = data()->playerInfo;
    for (AllianceInfoMember& member : m_members)
        if (member.uid == self.uid) member.power = largeNumber(self.getTotalPower());
    // A stable sort keeps equal members in their order, so they don't swap places between
    // refreshes. `addGroup` preserves this order within each group.
    std::stable_sort(m_members.begin(), m_members.end(), compareMember2);
    generalData();
    refreshLeader();
    reloadInPlace(m_table);
}

void AllianceInfoMembersView::generalData() {
    m_rows.clear();
    if (!hasMembersToShow()) return;
    // Starts below the leader, who has a panel instead of a group. Ranks without members still get
    // a title with the count 0, whereas the applicants' group appears only if there are any.
    for (int rank = RANK_OFFICER; rank >= RANK_RECRUIT; --rank) addGroup(rank, m_groupNames[rank - 1], m_members);
    if (m_mode == Browse && seesApplicants() && !m_applyList.empty()) addGroup(applicantRank, lang(texts::applicants), m_applyList);
}

void AllianceInfoMembersView::addGroup(int rank, const std::string& name, const std::vector<AllianceInfoMember>& candidates) {
    AllianceInfoMember title;
    title.isTitle = true;
    title.rank = rank;
    title.allianceTitle = name;
    title.open = m_foldFlags[foldSlot(rank)] != 0;
    // Counted before the check for a folded group, so its title still shows how many members it
    // has.
    title.appNum =
        static_cast<int>(std::count_if(candidates.begin(), candidates.end(), [rank](const auto& each) { return each.rank == rank; }));
    m_rows.push_back({title});
    // Also runs for folded groups, so the manager's counts don't depend on what the player has
    // opened.
    if (isOwnAlliance() && rank >= RANK_VETERAN) alliances()->setRankCount(rank, title.appNum);
    if (!title.open) return;
    for (const AllianceInfoMember& member : candidates) {
        if (member.rank != rank) continue;
        // Starts a new row after the title and after each full pair: five members give rows of 2,
        // 2 and 1. The title was added above, so `m_rows` has a last row to look at.
        if (m_rows.back().size() == 2 || m_rows.back().front().isTitle) m_rows.emplace_back();
        m_rows.back().push_back(member);
    }
}

void AllianceInfoMembersView::refreshLeader() {
    const auto leader = std::find_if(m_members.begin(), m_members.end(), [](const auto& each) { return each.rank == RANK_LEADER; });
    // Without a leader in the list, the panel and `m_leader` keep their previous content.
    if (leader == m_members.end()) return;
    m_leader = *leader;
    m_titleLabel->setString(m_groupNames[RANK_LEADER - 1]);
    m_nameLabel->setString(m_leader.name);
    m_powerLabel->setString(CC_CMDITOAL(m_leader.power));
    showLeaderAge(0);
    m_onLineSpr->setVisible(isOwnAlliance());
    CCCommonUtils::setSpriteGray(m_onLineSpr, !m_leader.online);
    PlayerHead::showIn(m_picNode, leaderHeadSide, m_leader.pic);
}

void AllianceInfoMembersView::showLeaderAge(float) { AllianceInfoMemberCell::showPresence(m_leader, m_onlineLabel, m_offlineLabel); }

long AllianceInfoMembersView::numberOfCellsInTableView(TableView*) { return static_cast<long>(m_rows.size()); }

// The first row below a title is 5 higher than the rest: a title followed by five members gives
// heights of 70, 145, 140 and 140. Looking at the row before is valid because the list begins with
// a title, so a row of members has an index of at least 1.
Size AllianceInfoMembersView::tableCellSizeForIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return {};
    if (m_rows[index].front().isTitle) return titleSize;
    return m_rows[index - 1].front().isTitle ? firstRowSize : rowSize;
}

TableViewCell* AllianceInfoMembersView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    // The cast relies on this method being the table's only source of cells, all of them
    // `AllianceInfoMembersCell`.
    auto* cell = static_cast<AllianceInfoMembersCell*>(table->dequeueCell());
    if (!cell) cell = AllianceInfoMembersCell::create(m_mode);
    const auto& row = m_rows[index];
    // These pointers last only until `m_rows` is next rebuilt, so the cell has to copy what it
    // needs later. A row with one member passes null for the right place, as does a title.
    if (cell) cell->bind(&row[0], row.size() == 2 ? &row[1] : nullptr, false);
    return cell;
}

}
