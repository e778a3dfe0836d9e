/*
 * Spreads an event's phase icons along a bar and fills the bar up to the current phase.
 * `showPhases` must run before `showLevel`, which needs the count and the glow sprites it creates.
 */
#include "Classes/view/popup/events/PhaseBar.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
constexpr int mostIcons = 5, measure = 6, glowTag = -10, behindIcon = -10;
constexpr float restingScale = 0.8f;
}

void PhaseBar::bind(LayoutBinder& layout) {
    layout.member("m_barClip", m_clip).member("m_progrossBar", m_bar).members("m_act_icon", m_icons);
}

void PhaseBar::showPhases(const ActivityEventObj* event) {
    const auto& phases = event->getChildEventList();
    m_count = static_cast<int>(phases.size());
    // The icon at index `measure` stands for no phase; just its width is used, so the layout must
    // provide it.
    const float way = m_bar->getContentSize().width - 0.2f * m_icons[measure]->getContentSize().width;
    for (int i = 1; i <= mostIcons; ++i) {
        Sprite* icon = m_icons[i];
        icon->setVisible(i <= m_count);
        icon->removeAllChildren();
        if (i > m_count) continue;
        icon->setDisplayFrame(CCLoadSprite::loadResource(eventPicture(phases[i - 1]->actIcon)));
        // With four phases, the icons start at 0, 1/4, 1/2 and 3/4 of the way.
        icon->setPositionX(m_clip->getPositionX() + way * (i - 1) / m_count);
        Sprite* glow = CCLoadSprite::createSprite("huodong_icon_jihuo.png");
        glow->setPosition(icon->getContentSize().width / 2, icon->getContentSize().height / 2);
        icon->addChild(glow, behindIcon, glowTag);
    }
    showLevel(0);
}

void PhaseBar::showLevel(int level) {
    for (int i = 1; i <= std::min(m_count, mostIcons); ++i) {
        m_icons[i]->setScale(i == level ? 1 : restingScale);
        m_icons[i]->getChildByTag(glowTag)->setVisible(i <= level);
    }
    const Size bar = m_bar->getContentSize();
    // For level 3 of 5, a bar 500 wide is filled to 200, and the last level fills it. The order of
    // the tests also avoids dividing by a count of zero.
    m_clip->setContentSize(level < 1 ? 0 : level >= m_count ? bar.width : bar.width * (level - 1) / m_count, bar.height);
}

}
