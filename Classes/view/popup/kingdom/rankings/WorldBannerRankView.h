/*
 * Declares a list page that counts kingdoms per banner, and its row, which takes the place marking
 * from RankRow.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/kingdom/rankings/RankRow.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class CellList;

/// Row for a banner. Unused in the game.
class WorldBannerRankCell : public RankRow {
public:
    static WorldBannerRankCell* create();
    bool init() override;
    void setData(const std::string& banner, int count, int index);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_bannerNode;
    CCSafeObject<CCLabelZDTTF> m_text1;
    CCSafeObject<CCLabelZD> m_text2;
};

/// Leaderboard of the banners. Unused in the game.
class WorldBannerRankView : public LayoutPopup {
public:
    // The argument is ignored; there is just one kind of banner ranking.
    static WorldBannerRankView* create(int = 0);
    bool init() override;
    void onEnter() override;

private:
    void updateInfo();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_textLabel1, m_textLabel2, m_textLabel3;
    CCSafeObject<Node> m_infoList;
    CellList* m_list = nullptr;
    // Banner and number of kingdoms, highest number first. The position in this vector determines
    // the place, so it must be sorted before the list is reloaded.
    std::vector<std::pair<std::string, int>> m_counts;
};

}
