#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// All screens by name. Each enters itself, so that the main HUD, the back key, the tutorial, `./play --screen NAME`
/// and the test of all screens need not know their headers.
class ViewTable {
public:
    struct Entry {
        std::string name;
        /// Makes the view as a player would meet it, with sample arguments where it needs some; null when it cannot open now.
        std::function<Node*()> create;
        std::function<bool(const Object*)> isOne;
        /// How it is shown; null leaves it to the popup stack as a full-screen view or, for `dialog`, as a dialog.
        std::function<void(Node*)> open;
        bool dialog = false;
    };

    static void add(Entry entry);
    static const Entry* find(const std::string& name);
    /// Sorted by name.
    static std::vector<const Entry*> all();
    static Node* create(const std::string& name);
    /// Makes the view and shows it; false when it cannot open now.
    static bool open(const std::string& name);
    static bool isA(const Object* object, const std::string& name);
};

/// Enters a view at load: `static EnterView<YesNoDialog> s_entry("YesNoDialog", [] { return YesNoDialog::…; });`
template <class T>
struct EnterView {
    EnterView(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog});
    }
};

}
