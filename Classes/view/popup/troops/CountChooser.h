#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCSliderBar;

/// A count that the player chooses with a slider and, where there is one, a box to type it into. The count is kept as a
/// whole number, so that no soldier is lost to rounding.
class CountChooser : public Node, public EditBoxDelegate {
public:
    /// Fills the two nodes of a layout and lives in the first; `editNode` may be null. `changed` hears every choice of
    /// the player and must not keep the view alive.
    static CountChooser* addTo(Node* sliderNode, Node* editNode, std::function<void()> changed);

    /// The count follows into the range; `least` holds even above `most`. Like `setCount`, this tells nobody.
    void setRange(int least, int most);
    void setCount(int count);
    int getCount() const { return m_count; }
    /// As the player: the count is kept in the range, and `changed` hears of it.
    void choose(int count);
    /// Whether the box shows thousands separators.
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
