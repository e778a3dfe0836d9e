#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Checks an alliance's name or tag while it is typed: says what is wrong with it, asks the server whether it is taken, and lets a
/// button work while it is free.
class AllianceNameCheck : public Object {
public:
    enum Kind { Name, Tag };

    /// The marks are a cross and a tick, by their tags.
    static AllianceNameCheck* create(Kind kind, EditBox* box, CCLabelZD* verdict, Node* marks, Button* button);
    /// After each change of the text.
    void check();
    /// Empties the box.
    void clear();

private:
    void onAnswer(const std::string& text, Object* answer);
    void tell(const char* textId, bool isFault);
    void mark(bool isFree);
    bool isShown(const std::string& text) const;

    Kind m_kind = Name;
    std::string m_checked;
    Weak<EditBox> m_box;  // its row may close before the answer
    Ref<CCLabelZD> m_verdict;
    Ref<Node> m_marks;
    Ref<Button> m_button;
};

}
