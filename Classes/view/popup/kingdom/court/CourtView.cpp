/*
 * Lays out a court as two blocks of tiles, officers and servants, for the pages derived from it. A
 * page calls showCourt, which loads the blocks' layout and creates the tiles through the given
 * functions, or through the usual tile classes in the shorter form. The tiles are kept in m_tiles,
 * so that refreshView can update them after m_court has changed.
 */
#include "Classes/view/popup/kingdom/court/CourtView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/kingdom/court/OfficeTiles.h"

namespace game {

namespace {
constexpr int longestKingsName = 19;
constexpr float rowHeight = 204;
}

void CourtView::refreshView() {
    for (const auto& tile : m_tiles) tile->refreshView();
}

void CourtView::showCourt(Node* area, const MakeTile& officer, const MakeTile& servant, const Seating& seating) {
    holdSheets(this, {522});
    stretchToWindow({area});
    // Loads the layout with this page as owner, which binds the blocks and captions used below, so
    // it has to come first.
    scrollInside(area, CCBLoadFile(seating.layout, nullptr, this));
    showCaptions(lang(texts::officersOfCourt), lang(texts::servantsOfCourt));
    for (int seat = 0; seat < Court::seats; ++seat) {
        addTile(m_oNode, officer(m_court.officer(seat)), seat, seating);
        addTile(m_sNode, servant(m_court.servant(seat)), seat, seating);
    }
}

void CourtView::showCourt(Node* area, bool isOwnCourt) {
    const auto officer = [=](OfficeInfo* office) { return KingdomOfficalsCell::create(office, area, isOwnCourt); };
    const auto servant = [=](OfficeInfo* office) { return KingdomServantCell::create(office, area, isOwnCourt); };
    showCourt(area, officer, servant, isOwnCourt ? ownSeating : foreignSeating);
}

void CourtView::showCaptions(const std::string& officers, const std::string& servants) {
    m_officialsTxt1->setString(officers);
    m_officialsTxt2->setString(servants);
}

std::string CourtView::kingsLine(const OfficeInfo& king) {
    // Names longer than the limit of 19 are cut by shortened; a vacant office gives a translated
    // line instead of a name.
    return king.isHeld() ? shortened(king.name, longestKingsName) : lang(texts::kingOfKingdom, lang(texts::officeIsVacant));
}

void CourtView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_officialsTxt1, m_oNode, m_officialsTxt2, m_sNode); }

void CourtView::addTile(Node* block, OfficeTile* tile, int seat, const Seating& seating) {
    // A tile function may return null to leave a seat empty. The others keep their places, because
    // the position depends on the seat number and not on the tiles added so far.
    if (!tile) return;
    // Seat 5 lies at (370, -204) with three columns of 185, and at (154, -204) with four columns
    // of 154.
    tile->setPosition(seating.columnWidth * (seat % seating.columns), -rowHeight * (seat / seating.columns));
    block->addChild(tile);
    m_tiles.emplace_back(tile);
}

}
