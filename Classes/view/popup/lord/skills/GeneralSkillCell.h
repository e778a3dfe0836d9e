#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Icon, name and level of a skill, in the style for locked, learnable or mastered skills. In the skill tree, a tap opens the skill's
/// dialog.
class GeneralSkillCell : public CCAniNode, public LayoutOwner {
public:
    enum State { Locked, Mastered, Learnable };
    /// `animNode` is the layer for points that fly back at a reset; without it, the cell ignores taps. `displayOnly` makes the cell grey.
    static GeneralSkillCell* create(GeneralSkillInfo* skill, GeneralInfo* general, Node* animNode, bool displayOnly);
    bool init(GeneralSkillInfo* skill, GeneralInfo* general, Node* animNode, bool displayOnly);
    void onEnter() override;
    void onExit() override;

    GeneralSkillInfo* getSkill() const { return m_skill; }
    /// Returns the node that the tutorial highlights; null unless the skill can be learned.
    Node* getGuideNode() const;
    void setCellKind(bool war);
    void setSkillName(const std::string& name);
    void setLevelMax(bool isMax);
    void setOutLineState(int state);
    void hideName() { m_nameNode->setVisible(false); }
    void hideLevel() { m_lvNode->setVisible(false); }
    void setBottomLvLabel(const std::string& level);
    void lightUpCell();
    void showUnLockEffect(float delay);
    void refresh(Object* skillId);

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void showLevel();
    void showState(bool isGray);
    void openDialog();
    void addUnlockParticles(float seconds);
    void onReset(Object* object);
    void flyBalls(float seconds);

    CCSafeObject<GeneralSkillInfo> m_skill;
    CCSafeObject<GeneralInfo> m_general;
    Weak<Node> m_animNode;
    int m_ballCount = 0;
    CCSafeObject<Sprite> m_iconSprite;
    CCSafeObject<Node> m_picNode, m_touchLayer, m_particleNode, m_lvNode, m_nameNode, m_lvLabelNode;
    CCSafeObject<Node> m_outLineNormalSpr, m_outLineUnableSpr, m_outLineMaxSpr, m_bgDevSpr, m_bgWarSpr, m_lvBgSpr, m_maxLvSpr;
    CCSafeObject<CCLabelZD> m_lvLabel, m_nameLabel, m_nameLabelMax, m_levelBottomLabel;
};

/// Animates a skill point that flies from a place in the window to the top. With `fadesIn`, the point starts invisible.
void flySkillPoint(Node* layer, Point from, float seconds, bool fadesIn);

}
