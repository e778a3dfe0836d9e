/*
 * Answers the layout loader's questions about a name by running the view's `bindLayout` with a
 * fresh binder, which keeps the result.
 */
#include "Classes/Ext/LayoutOwner.h"

namespace game {

// Returns -1 unless the name is the prefix followed by digits only. With the prefix "cell",
// "cell12" gives 12, while "cell" and "cell1a" give -1.
int LayoutBinder::numberBehind(const std::string& prefix) const {
    if (m_name.size() <= prefix.size() || m_name.compare(0, prefix.size(), prefix) != 0) return -1;
    int number = 0;
    for (std::size_t i = prefix.size(); i < m_name.size(); ++i) {
        if (m_name[i] < '0' || m_name[i] > '9' || number > 9999) return -1;
        number = number * 10 + (m_name[i] - '0');
    }
    return number;
}

void LayoutBinder::reportWrongClass() const { log::error("layout member %s is of another class than its view expects", m_name.c_str()); }

bool LayoutOwner::onAssignCCBMemberVariable(Object*, const char* name, Node* node) {
    if (!node) return false;
    LayoutBinder binder(name, node);
    bindLayout(binder);
    return binder.m_found;
}

ControlHandler LayoutOwner::onResolveCCBCCControlSelector(Object*, const char* name) {
    // Without a node, the binder skips the member calls and only `selector` can match.
    LayoutBinder binder(name, nullptr);
    bindLayout(binder);
    return binder.m_handler;
}

}
