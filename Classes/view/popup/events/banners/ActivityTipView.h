#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Dialog about an event that is not running. Unused in the game.
class ActivityTipView : public PopupBaseView, public LayoutOwner {
public:
    static ActivityTipView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showRewards();
    void updateTime(float);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }

    Ref<ActivityEventObj> m_event;
    CCSafeObject<Node> m_clickArea;
    // The texts of the dialog, and the names and icons of the first rewards, indexed from 1. The last name and icon stand for all others.
    std::vector<CCSafeObject<CCLabelZD>> m_texts, m_names;
    std::vector<CCSafeObject<Node>> m_icons;
};

}
