/*
 * Loads the layout of the gold display and hands its label, icon and stars to a `CountingGold`,
 * which counts to each new amount.
 */
#include "Classes/view/hud/UIComponentGold.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/view/hud/CountingGold.h"

namespace game {

UIComponentGold* UIComponentGold::create(int gold) { return initialised(new UIComponentGold, gold); }

bool UIComponentGold::init(int gold) {
    if (!Layer::init()) return false;
    // The layout must be loaded first, because it supplies the nodes that the counter receives in
    // the next step.
    CCBLoadFile("gameUICoin", this, this);
    m_counter = CountingGold::create(m_goldIcon, m_goldNum, gold, {m_goldStar, m_goldStar1});
    addChild(m_counter);
    return true;
}

void UIComponentGold::setGoldValue(int gold) { m_counter->countTo(gold); }

void UIComponentGold::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_goldNum, m_goldIcon, m_goldStar, m_goldStar1); }

}
