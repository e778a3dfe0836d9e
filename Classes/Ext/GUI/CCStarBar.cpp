/*
 * Shows a row of background stars, each with a hidden holder on top that contains the lit star and
 * its particles. `setProgress` compares the new state with the stored one. The first visible
 * progress is shown directly by `setInitAnim`. Later changes go through `setOneStarUpAnim`, which
 * lets the star just gained swell and then calls `setInitAnim` to bring all stars into their final
 * state.
 */
#include "Classes/Ext/GUI/CCStarBar.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"

namespace game {

namespace {
constexpr float spacing = 65, side = 50;
constexpr Point middle(side / 2, side / 2);
constexpr int particlesOrder = 3, particlesTag = 99;

/// Returns a node that contains a star image. The image has a scale of its own, so animations can simply scale the node back to 1.
Node* makeStar(const char* frame, Point place) {
    Node* star = Node::create();
    star->setCascade(true);
    star->setPosition(place);
    star->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(frame), side, true));
    return star;
}
}

CCStarBar* CCStarBar::createStarBar(int total) { return initialised(new CCStarBar, total); }

bool CCStarBar::init(int total) {
    for (int i = 0; i < total; ++i) {
        // Stars are 50 wide and begin 65 apart, so the third has its corner at 130 and its middle
        // at 155.
        const Point corner(spacing * i, 0);
        addChild(makeStar("icon_xingxing02.png", corner + middle));
        const Star star{Node::create(), makeStar("icon_xingxing01.png", middle), Node::create()};
        star.holder->setPosition(corner);
        star.holder->setVisible(false);
        star.holder->addChild(star.picture);
        star.holder->addChild(star.particles, particlesOrder, particlesTag);
        addChild(star.holder);
        m_stars.push_back(star);
    }
    return true;
}

void CCStarBar::setProgress(int lit, float value, bool complete) {
    m_complete = complete;
    if (lit <= 0 || (lit == 1 && value == 0)) return;
    // Finishing the last step leaves `lit` as it was, so there a changed `value` together with
    // `complete` counts as progress too.
    const bool isFirst = m_lit == 0, fillsLast = complete && lit == static_cast<int>(m_stars.size()) && value != m_value;
    if (lit == m_lit && !fillsLast) return;
    m_lit = lit;
    m_value = value;
    if (isFirst)
        setInitAnim();
    else
        setOneStarUpAnim();
}

void CCStarBar::setInitAnim() {
    for (int i = 0; i < static_cast<int>(m_stars.size()); ++i) {
        const Star& star = m_stars[i];
        star.particles->removeAllChildren();
        star.picture->stopAllActions();
        // A blink that was stopped halfway leaves the star partly transparent, so its opacity and
        // scale are restored.
        star.picture->setOpacity(255);
        star.picture->setScale(1);
        // With three lit stars, indices 0 to 2 are visible and only index 2 glows and blinks. When
        // complete, all of them are visible and glow.
        star.holder->setVisible(m_complete || i < m_lit);
        if (!m_complete && i != m_lit - 1) continue;
        for (const char* glow : {"UIGlowLoop_1", "UIGlowLoop_2"})
            star.particles->addChild(ParticleController::createParticle(glow, middle));
        if (!m_complete) star.picture->runAction(RepeatForever::create(Sequence::create(FadeOut::create(1), FadeIn::create(1))));
    }
}

void CCStarBar::setOneStarUpAnim() {
    // The gained star is the one whose step has just ended. With `m_lit` 3 that is index 1, since
    // index 2 is the new current star, but index 2 once the task is complete.
    const int gained = m_complete ? m_lit - 1 : m_lit - 2;
    // For example, going back to one lit star gives -1, so the state is shown without an
    // animation.
    if (gained < 0 || gained >= static_cast<int>(m_stars.size())) return setInitAnim();
    const Star& star = m_stars[gained];
    star.particles->removeAllChildren();
    star.particles->addChild(ParticleController::createParticle("click", middle));
    star.picture->runAction(
        Sequence::create(ScaleTo::create(0.2f, 1.2f), ScaleTo::create(0.2f, 1), Callback::createWeak(this, &CCStarBar::setInitAnim)));
}

}
