/*
 * Shows the kingdom's alliances ranked by power or by kills, and opens an alliance's page when its
 * row is tapped. Entering the page sends the request; once the answer is announced, updateInfo
 * copies the entries from the global data into m_rows, and the list callbacks fill the cells from
 * there. A cell keeps just the alliance's name, so a tap has to fetch the alliance from the server
 * by that name before its page can open.
 */
#include "Classes/view/popup/kingdom/rankings/AllianceRankView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceRankInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/kingdom.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/alliance/CheckAllianceInfoView.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
const ViewEntry<AllianceRankView> s_entry("AllianceRankView", [] { return AllianceRankView::create(AllianceRankView::Power); });
}

AllianceRankListCell* AllianceRankListCell::create() { return initialised(new AllianceRankListCell); }

bool AllianceRankListCell::init() { return initWithLayout("AllianceRankCell"); }

// `index` is the position in m_rows, counted from 0; showPlace turns it into the place. The old
// flag is removed first so that filling the same cell again does not stack flags.
void AllianceRankListCell::setData(const AllianceRankInfo& alliance, int index, int kind) {
    m_name = alliance.allianceName;
    m_headNode->removeAllChildren();
    Sprite* flag = CCLoadSprite::createSprite((alliance.icon.empty() ? "Allance_flay" : alliance.icon) + ".png");
    flag->setScale(0.3f);
    m_headNode->addChild(flag);
    showPlace(index, alliance.uid == data()->playerInfo.allianceInfo->uid);
    m_text1->setString("(" + alliance.abbr + ")" + alliance.allianceName);
    m_text2->setString(lang(texts::leaderLabel) + alliance.leader);
    m_text3->setString(CC_CMDITOAL(kind == AllianceRankView::Power ? alliance.fightPower : alliance.armyKill));
}

// Asks for up to two lists in turn. The answers can arrive after another page has opened, so the
// isOnTop checks drop the search and the hint in that case. The name is captured by copy, which
// ties the search to the tapped alliance even if the cell is given other data meanwhile.
void AllianceRankListCell::tapped() {
    const auto searchAll = [this, name = m_name](Object* firstPage) {
        if (!popups()->isOnTop(this) || open(name, firstPage)) return;
        // The first page of the list does not contain the alliance, so search for its name among those of all languages. Nothing is found
        // if the alliance has been disbanded or renamed since the ranking was loaded.
        const auto openFound = [this, name](Object* found) {
            if (!open(name, found) && popups()->isOnTop(this)) flyHintById(texts::noAllianceFound);
        };
        request::searchAlliances(name, CCCommonUtils::getLanguageMark("all"), Outcome(this).blocking().granted(openFound));
    };
    request::allianceList(0, CCCommonUtils::getLanguageMark(""), Outcome(this).blocking().granted(searchAll));
}

bool AllianceRankListCell::open(const std::string& name, Object* page) const {
    AllianceInfo* alliance = AllianceInfo::findIn(page, name);
    if (alliance) popups()->openPage(CheckAllianceInfoView::create(alliance), this);
    return alliance;
}

void AllianceRankListCell::bindLayout(LayoutBinder& layout) {
    RankRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_headNode, m_text1, m_text2, m_text3);
}

AllianceRankView* AllianceRankView::create(int kind) { return initialised(new AllianceRankView, kind); }

bool AllianceRankView::init(int kind) {
    if (!initBoard("alliance.rank", lang(texts::alliances) + " " + lang(kind == Power ? texts::rankedByPower : texts::rankedByKills),
                   lang(kind == Power ? texts::power : texts::killsColumn)))
        return false;
    // Must be set before the page is entered, since getRankData and the cells choose by it. A kind
    // other than Power counts as kills.
    m_kind = kind;
    offerTip();
    m_list = CellList::addTo<AllianceRankListCell>(
        m_infoList, {620, 122}, [this] { return m_rows.size(); },
        [this](auto* cell, int index) { cell->setData(*m_rows[index], index, m_kind); });
    return true;
}

void AllianceRankView::getRankData() {
    request::ranking(m_kind == Power ? request::Ranking::AlliancesByPower : request::Ranking::AlliancesByKills, waiting());
}

void AllianceRankView::updateInfo() {
    if (data()->playerInfo.isInAlliance()) {
        showOwnPlace(lang(texts::yourRank, ""), placeText(data()->selfAllianceRank));
    } else {
        showOwnPlace(lang(texts::notInAnAlliance), "");
        centreCaption();
    }
    m_rows.clear();
    // Leaving out uid "0" here keeps the places free of gaps: uids 7, 0 and 9 give two rows with
    // places 1 and 2.
    for (const auto& alliance : data()->allianceRankList)
        if (alliance->uid != "0") m_rows.emplace_back(alliance.get());
    // Comes last because the list callbacks read m_rows.
    m_list->reloadInPlace();
}

}
