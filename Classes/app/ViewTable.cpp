/*
 * Keeps a map from names to screen entries, and creates, shows or recognises screens through the
 * functions stored in them. Static ViewEntry objects fill the map through add. To show a screen in
 * its scene, call goToScene in each frame until it returns true, then call open, which uses create
 * and picks the way to show the result.
 */
#include "Classes/app/ViewTable.h"

#include <map>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/transition/SceneTransition.h"

namespace game {

namespace {
// The map is local to the function, so it exists as soon as the first static entry registers,
// whatever the order in which source files are initialised.
std::map<std::string, ViewTable::Entry>& table() {
    static std::map<std::string, ViewTable::Entry> entries;
    return entries;
}

// The header repeats these ids as plain numbers, and this check stops the build if they drift
// apart.
static_assert(ViewTable::cityScene == SCENE_ID_CITY && ViewTable::worldScene == SCENE_ID_WORLD);

/// Returns true if this node or one of its descendants is the clouds of a scene transition. Searches at most `depth` levels below the node.
bool holdsClouds(Node* node, int depth = 4) {
    if (dynamic_cast<SceneTransition*>(node)) return true;
    if (!node || depth == 0) return false;
    const auto& children = node->getChildren();
    return std::any_of(children.begin(), children.end(), [depth](Node* child) { return holdsClouds(child, depth - 1); });
}

PopupBaseView* dialogAround(Node* node) {
    PopupBaseView* dialog = PopupBaseView::create();
    const Size window = windowSize();
    dialog->setContentSize(window);
    const Rect box = node->boundingBox();
    // Shifts the node by the distance between its box and the centred box, so its anchor point
    // does not matter. In a window of 1000 x 600, a box of 200 x 100 at (20, 30) should start at
    // (400, 250), so the node moves by (380, 220).
    node->setPosition(node->getPosition() + Point(window.width - box.size.width, window.height - box.size.height) * 0.5f - box.origin);
    dialog->addChild(node);
    return dialog;
}
}

void ViewTable::add(Entry entry) {
    std::string name = entry.name;
    // A later entry with the same name replaces the earlier one.
    table()[name] = std::move(entry);
}

const ViewTable::Entry* ViewTable::find(const std::string& name) {
    auto found = table().find(name);
    return found == table().end() ? nullptr : &found->second;
}

std::vector<const ViewTable::Entry*> ViewTable::all() {
    std::vector<const Entry*> entries;
    for (auto& entry : table()) entries.push_back(&entry.second);
    return entries;
}

Node* ViewTable::create(const std::string& name) {
    const Entry* entry = find(name);
    if (!entry) return nullptr;
    // A scene's entry has no create function. Its view is the layer now at level 0, whichever
    // scene that belongs to, so change the scene first.
    return entry->isScene ? scenes()->findLayerByLevel(0) : entry->create();
}

bool ViewTable::goToScene(int sceneId) {
    // Wait for a running transition to end before asking for another scene.
    if (holdsClouds(Director::getInstance()->getRunningScene())) return false;
    if (scenes()->getCurrentSceneId() != sceneId) {
        // Add the main HUD again, because the battlefield scene has removed it.
        if (scenes()->getCurrentSceneId() == SCENE_ID_TUTORIAL_SIEGE) scenes()->addGUI();
        scenes()->gotoSceneById(sceneId, false, true, sceneId == SCENE_ID_TUTORIAL_SIEGE ? 1 : -1);
        // The change has only been requested; a later call confirms it.
        return false;
    }
    return sceneId != cityScene || (ImperialScene::current() && ImperialScene::current()->isBuilt());
}

Node* ViewTable::open(const std::string& name) {
    Node* view = create(name);
    if (!view) return nullptr;
    // The entry exists, because create returns null for an unknown name.
    const Entry& entry = *find(name);
    auto* popup = dynamic_cast<PopupBaseView*>(view);
    if (entry.open)
        entry.open(view);
    else if (view->getParent())
        return view;
    else if (!popup || entry.dialog)
        popups()->addPopupView(popup ? popup : dialogAround(view));
    else
        popups()->openPage(popup);
    return view;
}

bool ViewTable::isA(const Object* object, const std::string& name) {
    const Entry* entry = find(name);
    // An unknown name, a null object or an entry without isOne gives false.
    return object && entry && entry->isOne && entry->isOne(object);
}

}
