#include "Classes/app/ViewTable.h"

#include <map>

#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
std::map<std::string, ViewTable::Entry>& table() {
    static std::map<std::string, ViewTable::Entry> entries;
    return entries;
}
}

void ViewTable::add(Entry entry) {
    std::string name = entry.name;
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
    return entry ? entry->create() : nullptr;
}

bool ViewTable::open(const std::string& name) {
    const Entry* entry = find(name);
    Node* view = entry ? entry->create() : nullptr;
    if (!view) return false;
    if (entry->open) {
        entry->open(view);
        return true;
    }
    auto* popup = dynamic_cast<PopupBaseView*>(view);
    if (!popup) return false;
    if (entry->dialog) PopupViewController::getInstance()->addPopupView(popup);
    else PopupViewController::getInstance()->addPopupInView(popup);
    return true;
}

bool ViewTable::isA(const Object* object, const std::string& name) {
    const Entry* entry = find(name);
    return object && entry && entry->isOne(object);
}

}
