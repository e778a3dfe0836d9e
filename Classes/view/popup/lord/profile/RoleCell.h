#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/lord/AttributeInfo.h"

namespace game {

class CCLabelZD;
class PlayerInfo;

/// One figure of a lord in a profile. A long press tells what it means.
class RoleCell : public Node, public LayoutOwner, public TouchDelegate {
public:
    static RoleCell* create(int attributeId, PlayerInfo* player);
    bool init(int attributeId, PlayerInfo* player);
    void onEnter() override;
    void onExit() override;
    /// Every other row of a list is faint.
    void setFaint(bool faint);

    /// A figure of the player or the sum of an effect, with "%" where it is a share. `withPushed` adds what the server has said.
    static std::string valueText(const AttributeInfo& attribute, const PlayerInfo& player, bool withPushed);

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
