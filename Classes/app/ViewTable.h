#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Table of all screens by name, see `ViewEntry`. Code that opens a screen by its name need not include the screen's header.
class ViewTable {
public:
    static constexpr int cityScene = 1, worldScene = 11;

    struct Entry {
        std::string name;
        /// Creates the view as a player would see it, with sample data if the view needs any. Returns null if the view cannot open now.
        std::function<Node*()> create;
        /// Returns true if the object is this view. The function is null for views that are opened only as samples.
        std::function<bool(const Object*)> isOne;
        /// Shows the view. If this function is null, a view without a parent opens as a full-screen page or, with `dialog`, as a dialog. A
        /// node that is no view of its own, such as a list row, is shown in the middle of an empty dialog.
        std::function<void(Node*)> open;
        bool dialog = false;
        /// The id of the scene over which the view opens. With `isScene`, the view is this scene itself.
        int sceneId = cityScene;
        bool isScene = false;
    };

    static void add(Entry entry);
    static const Entry* find(const std::string& name);
    /// Returns all entries, sorted by name.
    static std::vector<const Entry*> all();
    static Node* create(const std::string& name);
    /// Changes to the scene with this id. Call this function in each frame until it returns true. No clouds then cover the scene, and the
    /// city has its buildings, but the map's tiles may be missing.
    static bool goToScene(int sceneId);
    /// Creates the view with this name, and shows it over the current scene. Returns null if the view cannot open now.
    static Node* open(const std::string& name);
    static bool isA(const Object* object, const std::string& name);
};

/// Registers a view in the table. Use it as a static object:
/// `static ViewEntry<YesNoDialog> s_entry("YesNoDialog", [] { return YesNoDialog::…; });`
template <class T>
struct ViewEntry {
    ViewEntry(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog});
    }
};

/// Like `ViewEntry`, but for a view that opens over the world map instead of the city.
template <class T>
struct WorldViewEntry {
    WorldViewEntry(const char* name, std::function<Node*()> create, bool dialog = false, std::function<void(Node*)> open = nullptr) {
        ViewTable::add({name, std::move(create), [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; },
                        std::move(open), dialog, ViewTable::worldScene});
    }
};

/// Like `ViewEntry`, but for the main layer of a scene, which the scene controller creates.
template <class T>
struct SceneViewEntry {
    SceneViewEntry(const char* name, int sceneId) {
        ViewTable::add(
            {name, nullptr, [](const Object* object) { return dynamic_cast<const T*>(object) != nullptr; }, nullptr, false, sceneId, true});
    }
};

}
