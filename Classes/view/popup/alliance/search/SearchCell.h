/*
 * Draws one entry of a search list and reports taps on it. SearchView fills a cell through
 * create(), or through setData() when it reuses one, with a player or an alliance. For the last
 * entry it passes both pointers as null, and the status then selects the text. Touches only change
 * the pressed look until they end.
 */
#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/account/PlayerListInfo.h"

namespace game {

class AllianceInfo;
class CCLabelZD;

/// Cell for a found player, a found alliance, or the status of the search.
class SearchCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    enum Kind { Players = 1, Alliances = 2 };
    enum Status { NoStatus, HasMore, TooMany, Complete, NothingFound, KeyTooShort };
    static constexpr std::size_t shortestKey = 3;  // minimum length of a search text, in bytes

    static SearchCell* create(PlayerSearchInfo* player, AllianceInfo* alliance, Node* list, int status, int kind);
    bool init() override;
    void onEnter() override;
    void onExit() override;
    // A reused cell still holds its previous entry, so a call has to replace both pointers, the
    // status and the kind together.
    void setData(PlayerSearchInfo* player, AllianceInfo* alliance, Node* list, int status, int kind);
    static std::string statusText(int status, int kind);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    // A cancelled touch gets no ccTouchEnded(), so the pressed look has to be taken back here.
    void ccTouchCancelled(Touch*) override { setPressed(false); }

private:
    void bindLayout(LayoutBinder& layout) override;
    void showPlayer();
    void showAlliance();
    bool isHit(const Touch* touch) const;
    void setPressed(bool isPressed);

    CCSafeObject<PlayerSearchInfo> m_player;
    CCSafeObject<AllianceInfo> m_alliance;

    // Nodes from the layout
    CCSafeObject<Sprite> m_flagBg;
    CCSafeObject<Node> m_playerNode, m_playerIconNode, m_clickNode1, m_allianceNode, m_allianceIconNode, m_bg, m_clickNode;
    CCSafeObject<CCLabelZD> m_tipLabel, m_playerNameLabel, m_myAlliLabel, m_myAlliNameLabel, m_kingdomLabel, m_alliNameLabel, m_leaderLabel,
        m_numLabel, m_forceLabel, m_alliLanLabel;
};

}
