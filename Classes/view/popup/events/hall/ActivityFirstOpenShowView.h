#pragma once

#include <array>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Dialog that explains a future score event, with an animated countdown.
class ActivityFirstOpenShowView : public PopupBaseView, public LayoutOwner {
public:
    /// Digits of the countdown: days (at most 9), then two digits each for hours, minutes and seconds.
    using Digits = std::array<int, 7>;
    static Digits digitsOf(int seconds);

    static ActivityFirstOpenShowView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    int secondsLeft() const;
    void buildClock();
    void tick(float);
    void showTimeEffect(std::size_t column, int digit);
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }

    Ref<ActivityEventObj> m_event;
    Digits m_digits{};
    std::vector<CCSafeObject<Node>> m_columns;
    std::array<CCSafeObject<CCLabelZD>, 11> m_texts;
    CCSafeObject<Node> m_time_text, m_touchNode;
};

}
