#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/kingdom/rankings/RankListView.h"
#include "Classes/view/popup/kingdom/rankings/RankRow.h"

namespace game {

class AllianceRankInfo;
class CCLabelZD;
class CCLabelZDTTF;

/// Row for an alliance in the leaderboard. A tap opens the alliance's page.
class AllianceRankListCell : public RankRow {
public:
    static AllianceRankListCell* create();
    bool init() override;
    void setData(const AllianceRankInfo& alliance, int index, int kind);

private:
    void tapped() override;
    /// Opens the page of the alliance with this name if this row is still on top. Returns false if the list does not contain the alliance.
    bool open(const std::string& name, Object* list) const;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_headNode;
    CCSafeObject<CCLabelZDTTF> m_text1, m_text2;
    CCSafeObject<CCLabelZD> m_text3;
    std::string m_name;
};

/// Leaderboard of the kingdom's alliances, by power or by kills.
class AllianceRankView : public RankListView {
public:
    enum Kind { Power = 1, Kills = 2 };

    static AllianceRankView* create(int kind);
    bool init(int kind);

private:
    using PopupBaseView::init;
    void getRankData() override;
    void updateInfo() override;

    int m_kind = Power;
    std::vector<CCSafeObject<AllianceRankInfo>> m_rows;
};

}
