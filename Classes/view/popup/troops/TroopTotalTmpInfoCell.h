#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ArmyInfo;
class CCLabelZD;

/// Wide row for one type of soldier or trap, with the number at home. For soldiers, it also shows the upkeep and the number on marches. The
/// game uses `TroopTmpInfoCellNew` instead.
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

/// All soldiers or all traps of the player, as wide rows below a title. The game shows `TroopTotalTmpInfoCellNew` instead.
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
