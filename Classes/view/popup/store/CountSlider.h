#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/GUI/CCSliderBar.h"

namespace game {

/// Slider for a whole number from 1 to a maximum.
class CountSlider : public Node {
public:
    /// Fills `holder`. `changed` is called each time a count is set, even if the count is the same; it must not keep the holder's view
    /// alive.
    static CountSlider* addTo(Node* holder, int maximum, std::function<void(int count)> changed);
    int getCount() const { return m_count; }
    int getMaximum() const { return m_maximum; }
    /// Sets the chosen number, limited to the slider's range.
    void setCount(int count);

private:
    void moveSlider(Object* sender, ControlEvent event);

    int m_count = 1, m_maximum = 1;
    bool m_isSetting = false;
    std::function<void(int)> m_changed;
    CCSafeObject<CCSliderBar> m_slider;
};

}
