/*
 * Gives leaderboard rows their place marking and tap handling.
 */
#include "Classes/view/popup/kingdom/rankings/RankRow.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"

namespace game {

namespace {
constexpr int medals = 3, ownGround = 4;
}

// The layout is loaded first because it supplies m_hintBGNode for the tap area. The lambda calls
// tapped virtually, so a derived row's override runs.
bool RankRow::initWithLayout(const std::string& name) {
    if (!TableViewCell::init() || !CCBLoadFile(name, this, this)) return false;
    TapArea::addTo(
        m_hintBGNode, [this] { tapped(); }, rankTapTolerance);
    return true;
}

// Both vectors are indexed from 1. For index 1 and isOwn, medal 2 and ground 4 show, while ground
// 2 and the number stay hidden.
void RankRow::showPlace(int index, bool isOwn) {
    const int place = index + 1;
    for (int medal = 1; medal <= medals; ++medal) {
        m_medals[medal]->setVisible(medal == place);
        m_sprBGNodes[medal]->setVisible(medal == place && !isOwn);
    }
    m_sprBGNodes[ownGround]->setVisible(isOwn);
    m_numText->setVisible(place > medals);
    m_numText->setString(std::to_string(place));
}

void RankRow::tapped() {}

void RankRow::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_hintBGNode, m_numText);
    layout.members("m_numspr", m_medals).members("m_sprBGNode", m_sprBGNodes);
}

}
