#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Validates an alliance's name or tag while the player types: shows what is wrong, asks the server whether the text is
/// taken, and enables a button while the text is available.
class AllianceNameCheck : public Object {
public:
    enum Kind { Name, Tag };

    /// `marks` has two children, a cross and a tick, which are found by their tags.
    static AllianceNameCheck* create(Kind kind, EditBox* box, CCLabelZD* verdict, Node* marks, Button* button);
    /// Checks the typed text. Must be called after each change of the text.
    void check();
    /// Clears the text field.
    void clear();

private:
    void onAnswer(const std::string& text, Object* answer);
    void tell(const char* textId, bool isFault);
    void mark(bool isFree);
    bool isShown(const std::string& text) const;

    Kind m_kind = Name;
    std::string m_checked;
    Weak<EditBox> m_box;  // weak, because the text field's row may close before the answer arrives
    Ref<CCLabelZD> m_verdict;
    Ref<Node> m_marks;
    Ref<Button> m_button;
};

}
