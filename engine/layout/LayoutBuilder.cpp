/*
 * Builds the node tree of a layout file and then connects it to an owner. `build` descends
 * recursively through the elements: a factory creates each node, general setters apply the
 * attributes it left unread, and only then are the children built, since their percentages refer
 * to the finished size. Files included with `use` get instances of their own, linked to the
 * instance that uses them. Meanwhile, members and selectors of all files gather in shared lists,
 * which `bind` passes on, so it has to run after `build` and while the nodes exist. A recursion or
 * too many nodes sets `m_broken`, which ends the whole build.
 */
#include "engine/layout/LayoutBuilder.h"

#include "engine/base/Values.h"
#include "engine/layout/TimelineTracks.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {
constexpr int mostNodes = 20000;

struct Setter {
    const char* name;
    void (*set)(Node& node, const ElementAttributes& attributes);
};

/// Functions that apply the attributes which every node has. Each runs only if the file sets the attribute and the element's factory has
/// not read it.
const Setter setters[] = {
    {"size", [](Node& node, const ElementAttributes& a) { node.setContentSize(a.size("size")); }},
    {"position", [](Node& node, const ElementAttributes& a) { node.setPosition(a.point("position")); }},
    {"anchor", [](Node& node, const ElementAttributes& a) { node.setAnchorPoint(a.point("anchor")); }},
    {"scale",
     [](Node& node, const ElementAttributes& a) {
         // One number scales both directions, two scale x and y separately. Any other count leaves
         // the scale as it is.
         std::vector<float> scale = a.numbers("scale");
         if (scale.size() == 1) node.setScale(scale[0]);
         if (scale.size() == 2) node.setScale(scale[0], scale[1]);
     }},
    {"rotation", [](Node& node, const ElementAttributes& a) { node.setRotation(a.number("rotation")); }},
    {"skew",
     [](Node& node, const ElementAttributes& a) {
         Point skew = a.point("skew");
         node.setSkewX(skew.x);
         node.setSkewY(skew.y);
     }},
    {"z", [](Node& node, const ElementAttributes& a) { node.setZOrder(text::toInt(a.text("z"))); }},
    {"tag", [](Node& node, const ElementAttributes& a) { node.setTag(text::toInt(a.text("tag"))); }},
    {"visible", [](Node& node, const ElementAttributes& a) { node.setVisible(a.flag("visible")); }},
    {"opacity", [](Node& node, const ElementAttributes& a) { node.setOpacity(a.wholeNumber("opacity")); }},
    {"color", [](Node& node, const ElementAttributes& a) { node.setColor(a.color("color")); }},
    {"cascade", [](Node& node, const ElementAttributes& a) { node.setCascade(a.flag("cascade")); }},
};
}

Node* LayoutBuilder::build(const std::string& name) {
    std::shared_ptr<const LayoutFile> file = LayoutFile::open(name);
    if (!file) return nullptr;
    // Instances are held by pointer because scopes and `user` links refer to them while the vector
    // grows.
    m_instances.push_back(std::make_unique<LayoutInstance>());
    LayoutInstance& instance = *m_instances.back();
    instance.file = std::move(file);
    Node* root = buildRoot(instance, m_window, nullptr);
    // When building was broken off, the tree is incomplete and is not handed out.
    return m_broken ? nullptr : root;
}

/// Builds all nodes of a file, and applies the attributes of the `use` element, if there is one, to the root.
Node* LayoutBuilder::buildRoot(LayoutInstance& instance, Size whole, const ElementAttributes* use) {
    LayoutScope scope{&instance, whole};
    const LayoutElement& element = instance.file->getRoot();
    ElementAttributes attributes(element, scope);
    // The root's node type comes from its `class` attribute, not from the element's name as with
    // other nodes.
    Node* root = make(attributes.text("class", "Node"), attributes);
    if (!root) return nullptr;
    instance.root = root;
    apply(root, attributes, instance);
    attributes.complainAboutPending();
    // Comes after the root's own attributes so that those of the `use` element win, and before the
    // children so that they see the final size. The name or id given there is recorded in the
    // using file's instance, whose timelines can then animate this root.
    if (use) apply(root, *use, *instance.user);
    buildChildren(element, scope, root);
    return root;
}

void LayoutBuilder::buildChildren(const LayoutElement& parent, const LayoutScope& scope, Node* into, Point shift) {
    // Percentages in the children refer to the content size of `into`, so its attributes must
    // already be applied.
    LayoutScope inner{scope.instance, into->getContentSize(), scope.number};
    for (const LayoutElement& element : parent.children) {
        if (isBroken(*scope.instance, element.line)) return;
        // A `repeat` has no node of its own; its children go straight into the surrounding node.
        if (element.name == "repeat") {
            repeat(element, inner, into, shift);
            continue;
        }
        Node* node = element.name == "use" ? buildUse(element, inner) : buildNode(element, inner);
        // A child that could not be created is left out, and its siblings are still built.
        if (!node) continue;
        if (shift != Point()) node->setPosition(node->getPosition() + shift);
        into->addChild(node);
    }
}

Node* LayoutBuilder::buildNode(const LayoutElement& element, const LayoutScope& scope) {
    ElementAttributes attributes(element, scope);
    Node* node = make(element.name, attributes);
    if (!node) return nullptr;
    apply(node, attributes, *scope.instance);
    attributes.complainAboutPending();
    buildChildren(element, scope, node);
    return node;
}

/// Creates the node of an element. An unknown element becomes a plain node, so that its children still exist.
Node* LayoutBuilder::make(const std::string& elementName, const ElementAttributes& attributes) {
    const LayoutReader::Factory* factory = findFactory(elementName);
    if (!factory) attributes.complain("no element <" + elementName + ">");
    Node* node = factory ? (*factory)(attributes) : Node::create();
    if (!node) attributes.complain("<" + elementName + "> could not be created");
    return node;
}

Node* LayoutBuilder::buildUse(const LayoutElement& element, const LayoutScope& scope) {
    ElementAttributes attributes(element, scope);
    std::shared_ptr<const LayoutFile> file = LayoutFile::open(attributes.text("file"));
    if (!file) return nullptr;
    // Only the chain of including files is searched, so using a file twice side by side is
    // allowed. If A uses B and B uses A, the chain at the inner element is B, A, and A is found.
    for (const LayoutInstance* user = scope.instance; user; user = user->user) {
        if (user->file != file) continue;
        if (!m_broken) scope.instance->file->reject(element.line, "the layout uses itself");
        m_broken = true;
        return nullptr;
    }
    m_instances.push_back(std::make_unique<LayoutInstance>());
    LayoutInstance& instance = *m_instances.back();
    instance.file = file;
    instance.user = scope.instance;
    // Values are expanded in the scope of the using file. Reading them here marks them as read, so
    // a parameter named like a general attribute, such as `size`, is not applied to the root as
    // well.
    for (const LayoutElement::Attribute& attribute : element.attributes)
        if (attribute.name != "file" && file->hasParameter(attribute.name))
            instance.parameters.emplace_back(attribute.name, attributes.text(attribute.name));
    Node* root = buildRoot(instance, scope.whole, &attributes);
    attributes.complainAboutPending();
    // Children of the `use` element are added behind the file's own, but keep the parameters and
    // the repetition number of the using file.
    if (root) buildChildren(element, scope, root);
    return root;
}

void LayoutBuilder::repeat(const LayoutElement& element, const LayoutScope& scope, Node* into, Point shift) {
    ElementAttributes attributes(element, scope);
    int count = attributes.wholeNumber("count");
    int first = attributes.wholeNumber("first");
    Point step = attributes.point("step");
    attributes.complainAboutPending();
    // With count="3", first="1" and step="10 0", {n} is 1, 2, 3 and the shifts are 0, 10 and 20,
    // on top of those of an outer `repeat`. Each round counts towards the node limit, so that a
    // huge count ends even if the element has no children.
    for (int i = 0; i < count && !isBroken(*scope.instance, element.line); ++i) {
        LayoutScope round{scope.instance, scope.whole, first + i};
        buildChildren(element, round, into, shift + step * static_cast<float>(i));
    }
}

// `instance` is the file whose timelines may refer to the node. The setters run in the order of
// their table, not in that of the file.
void LayoutBuilder::apply(Node* node, const ElementAttributes& attributes, LayoutInstance& instance) {
    for (const Setter& setter : setters)
        if (attributes.isPending(setter.name)) setter.set(*node, attributes);
    // A member is known to the owner and to timelines, an id to timelines only.
    if (attributes.isPending("member")) {
        m_members.emplace_back(attributes.text("member"), node);
        instance.names.push_back(m_members.back());
    }
    if (attributes.isPending("id")) instance.names.emplace_back(attributes.text("id"), node);
    auto* control = dynamic_cast<Control*>(node);
    // On a node that is not a control, `on` stays unread and is therefore reported.
    if (control && attributes.isPending("on")) m_selectors.emplace_back(attributes.text("on"), control);
}

/// Counts a new node, and returns whether building must stop. Without a limit, files that use other files several times, on many levels,
/// would fill the memory.
bool LayoutBuilder::isBroken(const LayoutInstance& instance, int line) {
    // Once broken, nothing is counted any more, so the error is logged only once.
    if (!m_broken && ++m_nodes > mostNodes) {
        instance.file->reject(line, "more than " + std::to_string(mostNodes) + " nodes");
        m_broken = true;
    }
    return m_broken;
}

// With a null owner, both casts give null and only the timelines are set up.
void LayoutBuilder::bind(Object* owner) {
    if (auto* assigner = dynamic_cast<LayoutMemberAssigner*>(owner))
        for (const auto& member : m_members) assigner->onAssignCCBMemberVariable(owner, member.first.c_str(), member.second);
    if (auto* resolver = dynamic_cast<LayoutSelectorResolver*>(owner)) {
        for (const auto& selector : m_selectors) {
            ControlHandler handler = resolver->onResolveCCBCCControlSelector(owner, selector.first.c_str());
            if (handler)
                selector.second->addHandler(handler.target, handler.method, ControlEventTouchUpInside);
            else if (!selector.first.empty() && selector.second->isVisible())
                m_instances.front()->file->reject(m_instances.front()->file->getRoot().line, "no handler for " + selector.first);
        }
    }
    // Comes last, so the owner already has its members when timelines that play automatically
    // start.
    for (const auto& instance : m_instances) addTimelines(*instance, owner);
}

void LayoutBuilder::addTimelines(LayoutInstance& instance, Object* owner) {
    // Only the requested layout gives its timelines to the owner, and does so even if it has none.
    // Included files without timelines are skipped.
    auto* player = instance.user ? nullptr : dynamic_cast<TimelinesOwner*>(owner);
    if (!instance.root || (!player && instance.file->getTimelines().empty())) return;
    std::vector<Timeline> timelines;
    for (const LayoutElement& element : instance.file->getTimelines()) timelines.push_back(readTimeline(element, instance, owner));
    Timelines* created = Timelines::create(instance.root, std::move(timelines));
    instance.root->setCompanion(created);
    if (player) player->setAnimationManager(created);
    created->runAutoplay();
}

}
