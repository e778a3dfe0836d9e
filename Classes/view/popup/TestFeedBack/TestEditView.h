/*
 * Declares the editor for a single answer, which takes the old text at creation and reports the
 * new one by message when it closes.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class InputFieldMultiLine;

/// Dialog in which a tester answers one question. Unused in the game.
class TestEditView : public LayoutPopup {
public:
    static TestEditView* create(int index, const std::string& answer);
    bool init(int index, const std::string& answer);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onOkClick(Object*, ControlEvent) { closeSelf(); }
    void onAddLine(Object* = nullptr);

    // Identifies the question in both messages; with -1, no changed answer is posted.
    int m_index = -1;
    std::string m_answer;
    CCSafeObject<InputFieldMultiLine> m_input;
    CCSafeObject<Node> m_touchNode, m_infoNode, m_bg;
    CCSafeObject<Button> m_okBtn;
};

}
