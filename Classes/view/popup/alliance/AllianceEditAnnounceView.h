/*
 * Declares a dialog that also takes touches itself, to notice the first one on the text and switch
 * from reading to editing.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class InputFieldMultiLine;

/// Dialog with the alliance's announcement. Unused in the game.
class AllianceEditAnnounceView : public LayoutPopup, public TouchDelegate {
public:
    static AllianceEditAnnounceView* create(const std::string& text, bool isEditable);
    bool init(const std::string& text, bool isEditable);
    void onEnter() override;
    void onExit() override;
    // Claims every touch, since a targeted delegate gets the end of a touch only if it accepted
    // its beginning.
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void addField();
    void keepDraft(Object* = nullptr);
    void onSaveClick(Object* sender, ControlEvent event);
    void onSaved();

    // Null if the dialog isn't editable.
    CCSafeObject<InputFieldMultiLine> m_field;
    // True until the field has been filled by the first touch; while it is true, don't read
    // m_field.
    bool m_isUntouched = true;

    // Nodes from the layout
    CCSafeObject<Node> m_textNode, m_bg;
    CCSafeObject<Button> m_btnEdit, m_btnSave;
    CCSafeObject<CCLabelZD> m_titleLabel, m_announceTxt;
};

}
