#include "Classes/app/ViewTable.h"

#include <map>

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

bool ViewTable::isA(const Object* object, const std::string& name) {
    const Entry* entry = find(name);
    return object && entry && entry->isOne(object);
}

}
