#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCSliderBar;

/// Control for choosing a number with a slider and, optionally, a text field. The number is stored as an integer, so the slider's rounding
/// cannot change it.
class CountChooser : public Node, public EditBoxDelegate {
public:
    /// Creates the control. The slider fills `sliderNode`; the text field fills `editNode`, or is left out if `editNode` is null.
    /// `changed` is called whenever the player changes the number. It must not hold a reference that keeps the view alive.
    static CountChooser* addTo(Node* sliderNode, Node* editNode, std::function<void()> changed);

    /// Limits the number to the range; if `least` is greater than `most`, `least` applies. Neither this function nor `setCount` calls
    /// `changed`.
    void setRange(int least, int most);
    void setCount(int count);
    int getCount() const { return m_count; }
    /// Changes the number as if the player had done so: limits it to the range and calls `changed`.
    void choose(int count);
    /// Sets whether the text field shows thousands separators while the player is not typing.
    void setGrouping(bool groups) { m_groups = groups; }

    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;
    void editBoxEditingDidEnd(EditBox* box) override;

private:
    void addSlider(Size size);
    void addEditBox(Node* editNode);
    void sliderCallBack(Object* sender, ControlEvent event);

    CCSafeObject<CCSliderBar> m_slider;
    CCSafeObject<EditBox> m_editBox;
    std::function<void()> m_changed;
    int m_count = 0, m_least = 0, m_most = 0;
    bool m_groups = true, m_isTyping = false, m_isPlacingThumb = false;
};

}
