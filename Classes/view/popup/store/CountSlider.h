#pragma once

#include <functional>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/GUI/CCSliderBar.h"

namespace game {

/// A slider over the whole numbers from 1 up to a maximum.
class CountSlider : public Node {
public:
    /// Fills the holder. `changed` hears every count that is set, also the same one again; it must not keep the holder's view alive.
    static CountSlider* addTo(Node* holder, int maximum, std::function<void(int count)> changed);
    int getCount() const { return m_count; }
    int getMaximum() const { return m_maximum; }
    /// Kept within the range.
    void setCount(int count);

private:
    void moveSlider(Object* sender, ControlEvent event);

    int m_count = 1, m_maximum = 1;
    bool m_isSetting = false;
    std::function<void(int)> m_changed;
    CCSafeObject<CCSliderBar> m_slider;
};

}
