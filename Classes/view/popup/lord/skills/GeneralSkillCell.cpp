/*
 * Shows one skill as a cell whose look is chosen once, at creation, from the state of the skill:
 * the outline, background, level and name labels are switched together. While the cell is on
 * stage, notifications make it read the level again or, at a reset, send one ball per level to the
 * top of the window. The balls live in a layer outside the cell and remove themselves, so they do
 * not depend on the cell once they have started.
 */
#include "Classes/view/popup/lord/skills/GeneralSkillCell.h"

#include <cmath>
#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/skills/GeneralSkillUpdatePopUpView.h"

namespace game {

namespace {
constexpr float iconSize = 110, steadyTap = 12;
constexpr int touchPriority = 3;
constexpr int glowParticles = 4, unlockParticles = 8;
constexpr Point ballStart{90, 110};
constexpr int fewBalls = 10;

// The war tree, like any id that is not growth or support, gets the third image.
const char* glowOf(const std::string& treeId) {
    return treeId == skillTree::growth ? "SkillIconGlowB_" : treeId == skillTree::support ? "SkillIconGlowG_" : "SkillIconGlowR_";
}
}

GeneralSkillCell* GeneralSkillCell::create(GeneralSkillInfo* skill, GeneralInfo* general, Node* animNode, bool displayOnly) {
    return initialised(new GeneralSkillCell, skill, general, animNode, displayOnly);
}

bool GeneralSkillCell::init(GeneralSkillInfo* skill, GeneralInfo* general, Node* animNode, bool displayOnly) {
    Node* root = skill && CCAniNode::init() ? CCBLoadFile("Generaltianfu_Cell", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_skill = skill;
    m_general = general;
    m_animNode = animNode;
    setCellKind(skill->treeId == skillTree::war);
    m_iconSprite = showIcon(m_picNode, skill->skillId, iconSize);
    setSkillName(CCCommonUtils::getNameById(skill->skillId));
    showLevel();
    // Has to follow `showIcon`, because it turns the sprite stored there grey.
    showState(displayOnly || skill->isLocked());
    // Only the cells of the skill tree react to taps. Cells in dialogs do not, and have no `animNode`.
    const auto tapped = [this] { openDialog(); };
    if (animNode) TapArea::addTo(m_touchLayer, tapped, steadyTap, touchPriority, false);
    return true;
}

void GeneralSkillCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_touchLayer, m_particleNode, m_lvNode, m_nameNode, m_lvLabelNode, m_outLineNormalSpr,
                 m_outLineUnableSpr, m_outLineMaxSpr, m_bgDevSpr, m_bgWarSpr, m_lvBgSpr, m_maxLvSpr, m_lvLabel, m_nameLabel, m_nameLabelMax,
                 m_levelBottomLabel);
}

void GeneralSkillCell::onEnter() {
    CCAniNode::onEnter();
    news()->addObserver(this, &GeneralSkillCell::onReset, "Skill_Reset_Effect");
    // After a successful save the skill page itself only updates its points, so the cell has to
    // renew its own level text.
    news()->addObserver(this, &GeneralSkillCell::refresh, "saveSkillSuccess");
    news()->addObserver(this, &GeneralSkillCell::refresh, "saveSkillFAIL");
}

void GeneralSkillCell::onExit() {
    news()->removeAllObservers(this);
    CCAniNode::onExit();
}

// The normal outline is visible in the Learnable state alone, so its visibility serves as the
// record of that state.
Node* GeneralSkillCell::getGuideNode() const { return m_outLineNormalSpr->isVisible() ? m_outLineNormalSpr.get() : nullptr; }

void GeneralSkillCell::openDialog() {
    // A tap does nothing if the cell has no general, or if the general is no longer among those in
    // `data()`.
    if (!m_general || !data()->generals.count(m_general->uuid)) return;
    playTapSound();
    popups()->addPopupView(GeneralSkillUpdatePopUpView::create(m_skill, m_general));
}

// Updating the cell

void GeneralSkillCell::showState(bool isGray) {
    // Grey takes precedence: a mastered skill that is only displayed gets the locked style,
    // without its level.
    setOutLineState(isGray ? Locked : m_skill->isAtMaximum() ? Mastered : Learnable);
    CCCommonUtils::setSpriteGray(m_iconSprite, isGray);
    if (isGray) {
        m_lvLabel->setColor(colours::unavailable);
        m_nameLabel->setColor(colours::unavailable);
    }
    if (m_skill->isActive()) addParticles(m_particleNode, isGray ? "SkillIconGlowW_" : glowOf(m_skill->treeId), glowParticles);
}

void GeneralSkillCell::showLevel() { m_lvLabel->setString(text::format("%d/%d", m_skill->level, m_skill->maxLevel)); }

/// Updates the level. Every cell does so after each request, because the notification does not name the skill.
void GeneralSkillCell::refresh(Object*) { showLevel(); }

void GeneralSkillCell::setCellKind(bool war) {
    m_bgWarSpr->setVisible(war);
    m_bgDevSpr->setVisible(!war);
}

void GeneralSkillCell::setSkillName(const std::string& name) {
    constexpr float fontSize = 18;
    constexpr Size room{144, 0};
    // Both labels get the name, since `setLevelMax` later decides which of them is visible.
    m_nameLabel->setFittingString(name, fontSize, room);
    m_nameLabelMax->setFittingString(name, fontSize, room);
}

void GeneralSkillCell::setLevelMax(bool isMax) {
    m_maxLvSpr->setVisible(isMax);
    m_nameLabelMax->setVisible(isMax);
    m_lvBgSpr->setVisible(!isMax);
    m_lvLabel->setVisible(!isMax);
    m_nameLabel->setVisible(!isMax);
}

void GeneralSkillCell::setOutLineState(int state) {
    m_outLineUnableSpr->setVisible(state == Locked);
    m_outLineMaxSpr->setVisible(state == Mastered);
    m_outLineNormalSpr->setVisible(state == Learnable);
    setLevelMax(state == Mastered);
    // Hiding is one-way here: a later change to another state does not bring the level back, which
    // is why `lightUpCell` shows it explicitly.
    if (state == Locked) hideLevel();
    // Only learnable skills have a background for their kind of tree; the other two states hide
    // both.
    if (state == Learnable) return setCellKind(m_skill->treeId == skillTree::war);
    m_bgWarSpr->setVisible(false);
    m_bgDevSpr->setVisible(false);
}

void GeneralSkillCell::setBottomLvLabel(const std::string& level) {
    m_lvLabelNode->setVisible(true);
    m_levelBottomLabel->setString(lang(texts::lordLevelPrefix) + level);
}

void GeneralSkillCell::lightUpCell() {
    setOutLineState(Learnable);
    CCCommonUtils::setSpriteGray(m_iconSprite, false);
    m_lvNode->setVisible(true);
}

// Animating the unlocking and the reset of the skill

void GeneralSkillCell::showUnLockEffect(float delay) { scheduleOnce(&GeneralSkillCell::addUnlockParticles, delay); }

void GeneralSkillCell::addUnlockParticles(float) { addParticles(m_particleNode, "ScienceOut_", unlockParticles); }

void GeneralSkillCell::onReset(Object*) {
    // The level is copied now, so the number of balls stays right even if the skill changes before
    // they start 0.4 seconds later. A skill at level 0 sends none.
    m_ballCount = m_skill->level;
    if (m_ballCount > 0) scheduleOnce(&GeneralSkillCell::flyBalls, 0.4f);
}

void GeneralSkillCell::flyBalls(float) {
    // All balls start together, but each flies 0.04 seconds longer than the one before, so they
    // arrive one by one. With 5 balls the flights last 0.5 to 0.66 seconds; with 20, 0.35 to 1.11.
    // The shorter base time keeps long rows from dragging on.
    const float first = m_ballCount <= fewBalls ? 0.5f : 0.35f;
    // `m_animNode` is a weak reference, so the layer may be gone by now.
    for (int i = 0; m_animNode && i < m_ballCount; ++i) flySkillPoint(m_animNode, convertToWorldSpace(ballStart), first + i * 0.04f, false);
}

void flySkillPoint(Node* layer, Point from, float seconds, bool fadesIn) {
    constexpr float middle = 320, aboveLayer = 150, level = 15;
    constexpr int leastBow = 30, mostBow = 60, onTop = 10000;
    const Point start = layer->convertToNodeSpace(from);
    const Point end = layer->convertToNodeSpace(Point(middle, layer->getContentSize().height + aboveLayer));
    const int side = data()->getRand(1, 100) % 2 ? -1 : 1;
    // Both control points shift to the same side, by separate random amounts, so the path is a
    // single arc and no two balls need to share it.
    const auto bowed = [side](Point point) { return point + Point(static_cast<float>(side * data()->getRand(leastBow, mostBow)), 0); };
    const float angle = static_cast<float>(std::atan2(end.y - start.y, end.x - start.x) * 180 / M_PI);

    Node* ball = Node::create();
    ball->setPosition(start);
    layer->addChild(ball, onTop);
    ball->runAction(
        Sequence::create(BezierTo::create(seconds, {bowed(start), bowed(end), end}), DelayTime::create(0.05f), RemoveSelf::create()));
    // The angle is measured from the horizontal, the rotation from the vertical: a flight straight
    // up (90) gives 0, one at 60 degrees gives 30. Nearly level flights to the right are not
    // turned.
    ball->runAction(RotateTo::create(seconds * 0.7f, std::abs(angle) <= level ? 0 : 90 - angle));

    Sprite* light = CCLoadSprite::createSprite("skill_fly_ball.png");
    ball->addChild(light);
    if (fadesIn) light->setOpacity(0);
    // The light goes when its ball is removed, whatever step it has reached. A flight of 0.5
    // seconds ends at 0.55, while the light is still shrinking. For a ball that starts visible,
    // the fade to 255 changes nothing.
    light->runAction(
        Sequence::create(DelayTime::create(0.2f), FadeTo::create(0.1f, 255), ScaleTo::create(0.5f, 0.3f), FadeOut::create(0.5f)));
}

}
