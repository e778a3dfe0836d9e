#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Card for one VIP level, with the first two bonuses that it increases. The card for the next level also shows the player's progress
/// towards it.
class VipDetailCellNew : public TableViewCell, public LayoutOwner {
public:
    static constexpr float height = 137, heightOfNext = 167;
    static VipDetailCellNew* create(int level);
    bool init(int level);
    void setData(int level);
    void showInfo(const std::string& key, int value, int column);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void showFrame(int level, int reached);
    void showProgress(int level);
    void onAddPointClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_showNode, m_bgNode, m_bgNode2, m_vipTTFNode, m_progressNode;
    CCSafeObject<NineSlice> m_card, m_progress;
    CCSafeObject<Sprite> m_vipBg;
    CCSafeObject<BitmapLabel> m_vipNumTTF;
    CCSafeObject<CCLabelZD> m_progressT0, m_progressT1;
    std::vector<CCSafeObject<CCLabelZD>> m_titles, m_values;
};

}
