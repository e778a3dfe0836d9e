#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/lord/AttributeInfo.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// Row with one attribute of a lord. A long press explains the attribute.
class RoleCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    static RoleCell* create(int attributeId, PlayerInfo* player);
    bool init(int attributeId, PlayerInfo* player);
    void onEnter() override;
    void onExit() override;
    /// Makes the background faint. Lists do so for every second row.
    void setFaint(bool faint);

    /// Returns the text for an attribute's value, with "%" if it is a percentage. For bonuses and capacities, `player` is ignored.
    static std::string valueText(const AttributeInfo& attribute, const PlayerInfo& player);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch*) override { hideTip(); }
    void ccTouchCancelled(Touch*) override { hideTip(); }

private:
    using Node::init;
    void showDetailTip(float seconds);
    void hideTip();
    void bindLayout(LayoutBinder& layout) override;

    AttributeInfo m_attribute;
    Point m_pressed;
    CCSafeObject<CCLabelZD> m_nameTxt, m_valueTxt, m_nameLabel, m_infoLabel;
    CCSafeObject<Node> m_bg1, m_bg, m_desNode;
};

}
