/*
 * Registers alliance screens, rows and tiles that show one alliance and one made-up member.
 * `alliance()` and `member()` supply the data, and a player who is in an alliance sees his own
 * instead of the made-up one. Some screens depend on the player's own alliance and rank, so they
 * are created through `asLeader`, which swaps that shared state for the length of the creation.
 */
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceInfoMember.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/view/popup/alliance/AllianceInfoPopupView.h"
#include "Classes/view/popup/alliance/AllianceInfoView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/members/AllianceApplyView.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMemberCell.h"
#include "Classes/view/popup/alliance/members/AllianceInfoMembersView.h"
#include "Classes/view/popup/alliance/members/AllianceManagerFunView.h"
#include "Classes/view/popup/alliance/members/AllianceMarketView.h"
#include "Classes/view/popup/alliance/search/SearchAllianceInfoView.h"
#include "Classes/view/popup/alliance/search/SearchCell.h"
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"
#include "Classes/view/popup/alliance/settings/UpdateAllianceInfoView.h"

// View table entries with a made-up alliance and member that no server has sent.

namespace game {

namespace {
/// Returns the player's own alliance, or a made-up one if he has none.
AllianceInfo* alliance() {
    // This is the live object of the player, not a copy, so whatever a caller writes to it stays.
    // The made-up alliance is created anew at every call.
    if (data()->playerInfo.isInAlliance()) return &ownAlliance();
    return AllianceInfo::create(rowOf({{"uid", 100001},
                                       {"alliancename", "Iron Oath"},
                                       {"abbr", "IRO"},
                                       {"icon", "Fire"},
                                       {"language", "en"},
                                       {"learderName", "Aldric"},
                                       {"curMember", 18},
                                       {"maxMember", 50},
                                       {"fightpower", 940000},
                                       {"recruit", 1},
                                       {"intro", "We keep our word and our walls."}}));
}

// The member is returned by value, so a caller may change its own copy, as `rankTitle` does. The
// offline time lies 7200 seconds back, which is two hours.
AllianceInfoMember member() {
    AllianceInfoMember member = AllianceInfoMember::listed(
        rowOf({{"uid", "n2"}, {"name", "Edda"}, {"pic", "g026"}, {"rank", 2}, {"power", 48200}, {"offLineTime", now() - 7200}}));
    member.allianceId = alliance()->uid;
    return member;
}

/// Creates a screen as the leader of the made-up alliance would see it. If the player is in an alliance, the screen shows that one with his
/// own rank.
Node* asLeader(const std::function<Node*()>& create) {
    PlayerInfo& player = data()->playerInfo;
    if (player.isInAlliance()) return create();
    // These must be copies, because the next lines overwrite the objects they come from. Both are
    // put back as soon as `create` returns, so a view that reads the alliance later, when it is
    // already open, finds the old state.
    const AllianceInfo before = ownAlliance();
    const std::string idBefore = player.getAllianceId();
    ownAlliance() = *alliance();
    // The rank is set after the assignment, which would otherwise overwrite it.
    ownAlliance().rank = RANK_LEADER;
    player.setAllianceId(ownAlliance().uid);
    Node* view = create();
    player.setAllianceId(idBefore);
    ownAlliance() = before;
    return view;
}

AllianceInfo* allianceOfThisKingdom() {
    AllianceInfo* found = alliance();
    // For a player in an alliance this writes to his own alliance, because `alliance()` returns
    // that object itself.
    found->serverId = data()->playerInfo.serverId;
    return found;
}

// The player goes in the first argument and the alliance stays null. The entry for alliances does
// the reverse, and the last argument changes to match.
Node* foundPlayer() {
    const auto player = adopt<PlayerSearchInfo>(new PlayerSearchInfo(rowOf({{"name", "Aldric"}, {"abbr", "IRO"}, {"serverId", 1}})));
    return SearchCell::create(player, nullptr, nullptr, 0, SearchCell::Players);
}

using Setting = AllianceChangeFunCell;

Node* openSetting() {
    // The row is opened before the edit boxes are added, and its height is read after both, so the
    // box below is measured on the opened row.
    auto* row = Setting::create(lang(texts::rankTitles), alliance(), Setting::TerritoryTitles);
    row->open();
    row->addEditBoxByIndex();
    // The row's contents hang below its origin. Move them up into its box, because it is shown alone.
    row->setContentSize(640, row->getHeight());
    for (Node* layout : row->getChildren()) layout->setPositionY(row->getHeight());
    return row;
}

// The section is a template argument, so that each section yields a function without parameters,
// whose address can go straight into the table. The inner lambda can use it without a capture.
template <int section>
Node* settings() {
    return asLeader([] { return UpdateAllianceInfoView::create(section); });
}

template <class Tile>
Node* memberTile() {
    return asLeader([] {
        const AllianceInfoMember shown = member();
        Tile* tile = Tile::create(0);
        // The tile gets the address of a local variable that ends with this lambda, so the pointer
        // is valid only until the tile is returned. The same holds for the members passed by
        // address further down.
        tile->setData(&shown);
        return tile;
    });
}

Node* rankTitle() {
    AllianceInfoMember title = member();
    title.allianceTitle = allianceScreens::rankTitle(title.rank);
    return AllianceTitleRankCell::create(title);
}

Node* buttonsBelowMembers() {
    AllianceInfoMember buttons;
    // This rank marks the record as the row of buttons, so no name or other detail of a member is
    // filled in.
    buttons.rank = AllianceInfoMembersCell::buttonsRank;
    AllianceInfoMembersCell* row = AllianceInfoMembersCell::create(0);
    row->bind(&buttons, nullptr, false);
    row->setContentSize(640, 390);
    return row;
}

// The second argument is true exactly when the player has no alliance, which is when the id
// belongs to the made-up one.
Node* members() { return AllianceInfoMembersView::create(alliance()->uid, !data()->playerInfo.isInAlliance(), 0); }

AllianceManagerFunView* actionsForMember() {
    const AllianceInfoMember chosen = member();
    return AllianceManagerFunView::create(&chosen, {}, false);
}

// Differs from `actionsForMember` only by the layout step on the finished view. Both entries run
// inside `asLeader`, so the layout is done while the player still counts as leader of the made-up
// alliance.
Node* actionsByRights() {
    AllianceManagerFunView* view = actionsForMember();
    view->layOutByRights();
    return view;
}

Node* trader() {
    // Only the name and the power are set, and the other fields keep what the constructor gives
    // them.
    const Ref<PlayerInfo> trader = adopt(new PlayerInfo);
    trader->name = member().name;
    trader->power = member().power;
    return AllianceMarketCell::create(trader);
}

constexpr bool dialog = true;
const ViewEntry<AllianceInfoView> s_info("AllianceInfoView", [] { return AllianceInfoView::create(alliance()); });
const ViewEntry<AllianceInfoPopupView> s_home("AllianceInfoPopupView", [] { return AllianceInfoPopupView::create(alliance()); });
const ViewEntry<CheckAllianceInfoView> s_other("CheckAllianceInfoView", [] { return CheckAllianceInfoView::create(alliance()); });

const ViewEntry<SearchAllianceInfoView> s_found("SearchAllianceInfoView",
                                                [] { return SearchAllianceInfoView::create(allianceOfThisKingdom()); });
const ViewEntry<SearchCell> s_results[] = {
    {"SearchCell", [] { return SearchCell::create(nullptr, alliance(), nullptr, 0, SearchCell::Alliances); }},
    {"SearchCellOfPlayer", &foundPlayer},
};

const ViewEntry<AllianceChangeFunCell> s_setting("AllianceChangeFunCell", &openSetting);
const ViewEntry<UpdateAllianceInfoView> s_settings[] = {
    {"UpdateAllianceInfoView", &settings<Setting::Introduction>},
    {"UpdateAllianceRecruiting", &settings<Setting::Recruiting>},
    {"UpdateAllianceName", &settings<Setting::Name>},
    {"UpdateAllianceTag", &settings<Setting::Tag>},
    {"UpdateAllianceLanguage", &settings<Setting::Language>},
    {"UpdateAllianceRankTitles", &settings<Setting::RankTitles>},
};

const ViewEntry<AllianceInfoMembersView> s_members("AllianceInfoMembersView", &members);
const ViewEntry<AllianceInfoMemberCell> s_member("AllianceInfoMemberCell", &memberTile<AllianceInfoMemberCell>);
const ViewEntry<AllianceOneMembersCell> s_flaggedMember("AllianceOneMembersCell", &memberTile<AllianceOneMembersCell>);
const ViewEntry<AllianceTitleRankCell> s_rankTitle("AllianceTitleRankCell", &rankTitle);
const ViewEntry<AllianceInfoMembersCell> s_buttons("AllianceInfoMembersCell", &buttonsBelowMembers);
const ViewEntry<AllianceManagerFunView> s_actions[] = {
    {"AllianceManagerFunView", [] { return asLeader(&actionsForMember); }, dialog},
    {"AllianceManagerFunByRights", [] { return asLeader(&actionsByRights); }, dialog},
};
const ViewEntry<AllianceMarketCell> s_trader("AllianceMarketCell", &trader);
const ViewEntry<AllianceApplyCell> s_applicant("AllianceApplyCell", [] { return AllianceApplyCell::create(member()); });
}

}
