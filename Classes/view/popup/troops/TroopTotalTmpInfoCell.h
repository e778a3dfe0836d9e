#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ArmyInfo;
class CCLabelZD;

/// One kind as a wide row: soldiers with their upkeep and those on the march, traps with their number.
class TroopTmpInfoCell : public Node, public LayoutOwner {
public:
    static TroopTmpInfoCell* create(const ArmyInfo& kind);
    bool init(const ArmyInfo& kind);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picHead, m_levelNode, m_soldierNode;
    CCSafeObject<CCLabelZD> m_nameText, m_freeText, m_upkeepText, m_marchText;
};

/// All owned soldiers, or traps, as wide rows under a title. Its help button starts the tips of TroopsView.
class TroopTotalTmpInfoCell : public Node, public LayoutOwner {
public:
    static TroopTotalTmpInfoCell* create(int mode);
    bool init(int mode);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onHelpBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_bg, m_topNode;
    CCSafeObject<CCLabelZD> m_title;
};

}
