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
    static constexpr int cityScene = 1, worldScene = 11;

    struct Entry {
        std::string name;
        /// Makes the view as a player would meet it, with sample arguments where it needs some; null when it cannot open now.
        std::function<Node*()> create;
        /// Null for what only samples fill.
        std::function<bool(const Object*)> isOne;
        /// How it is shown; null leaves it to the popup stack as a full-screen view or, for `dialog`, as a dialog. A plain
        /// node, such as a row, is then shown in the middle of an empty dialog.
        std::function<void(Node*)> open;
        bool dialog = false;
        /// The scene that it lives over, or is.
        int sceneId = cityScene;
        bool isScene = false;
    };

    static void add(Entry entry);
    static const Entry* find(const std::string& name);
    /// Sorted by name.
    static std::vector<const Entry*> all();
    static Node* create(const std::string& name);
    /// Starts the way there. To be asked each frame until it gives true: the scene stands, and no clouds cover it.
    static bool goToScene(int sceneId);
    /// Makes the view and shows it over the present scene; null when it cannot open now.
    static Node* open(const std::string& name);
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

/// The same for a view that lives over the world map.
template <class T>
struct EnterWorldView {
    EnterWorldView(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog, ViewTable::worldScene});
    }
};

/// The same for a scene's own layer, which the scene controller makes.
template <class T>
struct EnterSceneView {
    EnterSceneView(const char* name, int sceneId) {
        ViewTable::add(
            {name, nullptr, [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; }, nullptr, false, sceneId, true});
    }
};

}
