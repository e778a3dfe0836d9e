#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/kingdom/rankings/RankListView.h"
#include "Classes/view/popup/kingdom/rankings/RankRow.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class PlayerRankInfo;

/// Row for a player in the leaderboard.
class PlayerRankListCell : public RankRow {
public:
    static PlayerRankListCell* create();
    bool init() override;
    void setData(const PlayerRankInfo& player, int index, int kind);

private:
    void tapped() override;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_headNode;
    CCSafeObject<CCLabelZDTTF> m_text1;
    CCSafeObject<CCLabelZD> m_text2, m_text3;
    std::string m_uid, m_name;
};

/// Leaderboard of the kingdom's players, by power, kills, castle level or lord level.
class PlayerRankListView : public RankListView {
public:
    enum Kind { Power = 1, Kills, Buildings, Level };

    /// Creates the page; returns null if there is no leaderboard of this kind.
    static PlayerRankListView* create(int kind);
    static std::string titleOf(int kind);
    bool init(int kind);

private:
    using PopupBaseView::init;
    void getRankData() override;
    void updateInfo() override;

    int m_kind = Power;
    std::vector<CCSafeObject<PlayerRankInfo>> m_rows;
};

}
