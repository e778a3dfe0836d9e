#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Validates an alliance's name or tag while the player types: shows what is wrong, asks the server whether the text is taken, and enables
/// or disables a button accordingly.
class AllianceNameCheck : public Object {
public:
    enum Kind { Name, Tag };

    /// `marks` must have two children: a cross with the tag 0, and a tick with the tag 1.
    static AllianceNameCheck* create(Kind kind, EditBox* box, CCLabelZD* verdict, Node* marks, Button* button);
    /// Checks the typed text. Must be called after each change of the text.
    void check();
    /// Also clears the text field.
    void clear();

private:
    void onAnswer(const std::string& text, Object* answer);
    void tell(const char* textId, bool isFault);
    void mark(bool isFree);
    bool isShown(const std::string& text) const;

    Kind m_kind = Name;
    std::string m_checked;
    Weak<EditBox> m_box;  // weak, because the view with the text field may close before the answer arrives
    Ref<CCLabelZD> m_verdict;
    Ref<Node> m_marks;
    Ref<Button> m_button;
};

}
