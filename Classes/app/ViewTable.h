#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Table of all screens by name. Each screen registers itself, so that the main HUD, the back key, the tutorial, `./play --screen NAME`
/// and the test of all screens need not include its header.
class ViewTable {
public:
    static constexpr int cityScene = 1, worldScene = 11;

    struct Entry {
        std::string name;
        /// Creates the view as a player would see it, with sample arguments if it needs any. Returns null if it cannot open now.
        std::function<Node*()> create;
        /// Returns whether an object is this view. Null for entries that exist only as samples.
        std::function<bool(const Object*)> isOne;
        /// Shows the view. If this is null, the popup stack shows it as a full-screen view or, with `dialog`, as a dialog. A plain node,
        /// such as a row, then appears in the middle of an empty dialog.
        std::function<void(Node*)> open;
        bool dialog = false;
        /// The scene over which the view opens or, with `isScene`, the scene itself.
        int sceneId = cityScene;
        bool isScene = false;
    };

    static void add(Entry entry);
    static const Entry* find(const std::string& name);
    /// Returns all entries, sorted by name.
    static std::vector<const Entry*> all();
    static Node* create(const std::string& name);
    /// Starts the change to a scene. Call this each frame until it returns true: the scene is complete, and no clouds cover it.
    static bool goToScene(int sceneId);
    /// Creates the view and shows it over the present scene. Returns null if it cannot open now.
    static Node* open(const std::string& name);
    static bool isA(const Object* object, const std::string& name);
};

/// Registers a view when the library loads: `static EnterView<YesNoDialog> s_entry("YesNoDialog", [] { return YesNoDialog::…; });`
template <class T>
struct EnterView {
    EnterView(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog});
    }
};

/// Like `EnterView`, for a view that opens over the world map.
template <class T>
struct EnterWorldView {
    EnterWorldView(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog, ViewTable::worldScene});
    }
};

/// Like `EnterView`, for a scene's own layer, which the scene controller creates.
template <class T>
struct EnterSceneView {
    EnterSceneView(const char* name, int sceneId) {
        ViewTable::add(
            {name, nullptr, [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; }, nullptr, false, sceneId, true});
    }
};

}
