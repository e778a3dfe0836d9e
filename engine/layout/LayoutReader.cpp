#include "engine/layout/LayoutReader.h"

#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "engine/layout/LayoutBuilder.h"
#include "engine/run/Director.h"
#include "engine/scene/Node.h"

namespace engine {

LayoutMemberAssigner::~LayoutMemberAssigner() = default;
LayoutSelectorResolver::~LayoutSelectorResolver() = default;
TimelinesOwner::~TimelinesOwner() = default;
LayoutAttributes::~LayoutAttributes() = default;

Node* LayoutReader::load(const std::string& name, Node* parent, Object* owner) {
    // Limit the depth of nested calls: a node's constructor may load a layout that contains the same kind of node, which the builder's own
    // check does not detect.
    constexpr int mostNested = 50;
    static int nested = 0;
    struct Nesting {
        Nesting() { ++nested; }
        ~Nesting() { --nested; }
    } nesting;
    if (nested > mostNested) {
        log::error("%s: loads itself without end", LayoutFile::pathOf(name).c_str());
        return nullptr;
    }

    LayoutBuilder builder(Director::getInstance()->getWinSize());
    Node* root = builder.build(name);
    if (!root) return nullptr;
    builder.bind(owner);
    if (parent) parent->addChild(root);
    return root;
}

Timelines* LayoutReader::timelinesOf(const Node* root) { return root ? dynamic_cast<Timelines*>(root->getCompanion()) : nullptr; }
bool LayoutReader::exists(const std::string& name) { return Files::shared()->isFileExist(LayoutFile::pathOf(name)); }
void LayoutReader::purgeCache() { LayoutFile::purgeCache(); }

}
