/*
 * Declares a dialog that is the delegate of its own edit boxes, and so can clear a box when
 * editing starts and correct it when editing ends.
 */
#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog for entering coordinates and a kingdom; moves the map to that place.
class MoveToView : public LayoutPopup, public EditBoxDelegate {
public:
    static MoveToView* create() { return initialised(new MoveToView); }
    bool init() override;
    // Empties the box, so that the player need not delete the old number first.
    void editBoxEditingDidBegin(EditBox* box) override { box->setText(""); }
    void editBoxReturn(EditBox* box) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void prepare(EditBox* box, const std::string& text);
    void keyPressedBtnGoto(Object* sender, ControlEvent event);
    void onCloseWindow(Object*, ControlEvent) { closeSelf(); }

    CCSafeObject<CCLabelZD> m_input, m_xLabel, m_yLabel, m_kingdom1;
    CCSafeObject<EditBox> m_xBox, m_yBox, m_kingdomBox;
    CCSafeObject<Node> m_touchNode;
    CCSafeObject<Button> m_GotoBtn;
};

}
