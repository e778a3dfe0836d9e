#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutReader.h"

namespace engine {

struct Timeline;

/// Layout file whose nodes are being built: the requested layout, or a file that a `use` element includes. A file that is included twice
/// has two instances.
struct LayoutInstance {
    std::shared_ptr<const LayoutFile> file;
    /// Instance that contains the `use` element; null for the requested layout.
    LayoutInstance* user = nullptr;
    std::vector<std::pair<std::string, std::string>> parameters;
    Node* root = nullptr;
    /// Nodes that timelines can animate, by the name of their member or by their id.
    std::vector<std::pair<std::string, Node*>> names;
};

/// Context of an element: its file and the size to which percentages refer. Inside a `repeat` element, `number` counts the repetitions,
/// beginning with the element's `first`; elsewhere it is −1.
struct LayoutScope {
    LayoutInstance* instance;
    Size whole;
    int number = -1;
};

/// Attributes of one element, with its style and parameters applied.
class ElementAttributes : public LayoutAttributes {
public:
    ElementAttributes(const LayoutElement& element, const LayoutScope& scope);

    bool has(const std::string& name) const override;
    std::string text(const std::string& name, const std::string& otherwise = "") const override;
    float number(const std::string& name, float otherwise = 0) const override;
    bool flag(const std::string& name, bool otherwise = false) const override;
    Size size(const std::string& name, Size otherwise = {}) const override;
    Point point(const std::string& name, Point otherwise = {}) const override;
    Color3 color(const std::string& name, Color3 otherwise = {}) const override;
    std::vector<float> numbers(const std::string& name) const override;
    SpriteFrame* frame(const std::string& name) const override;
    void complain(const std::string& text) const override;

    /// Returns whether the attribute exists and has not been read yet.
    bool isPending(const std::string& name) const;
    void complainAboutPending() const;

private:
    /// Finds an attribute and marks it as read.
    const LayoutElement::Attribute* take(const std::string& name) const;
    const LayoutElement::Attribute* find(const std::string& name, std::uint64_t& bit) const;
    std::string expand(const LayoutElement::Attribute& attribute) const;
    std::string expandParameter(const std::string& name) const;

    const LayoutElement& m_element;
    const LayoutScope& m_scope;
    const LayoutElement* m_style = nullptr;
    mutable std::uint64_t m_asked = 0;
};

/// Builds the nodes of a layout. Collects the members, selectors and timelines that `bind` passes to the owner.
class LayoutBuilder {
public:
    explicit LayoutBuilder(Size window) : m_window(window) {}
    /// Builds the nodes of a layout file, and returns the root node. Returns null and logs one error if the file cannot be read, uses
    /// itself, or has too many nodes.
    Node* build(const std::string& name);
    /// Passes members, selectors and timelines to the owner, which may be null.
    void bind(Object* owner);

private:
    Node* buildRoot(LayoutInstance& instance, Size whole, const ElementAttributes* use);
    void buildChildren(const LayoutElement& parent, const LayoutScope& scope, Node* into, Point shift = {});
    Node* buildNode(const LayoutElement& element, const LayoutScope& scope);
    Node* buildUse(const LayoutElement& element, const LayoutScope& scope);
    void repeat(const LayoutElement& element, const LayoutScope& scope, Node* into, Point shift);
    Node* make(const std::string& elementName, const ElementAttributes& attributes);
    void apply(Node* node, const ElementAttributes& attributes, LayoutInstance& instance);
    void addTimelines(LayoutInstance& instance, Object* owner);
    bool isBroken(const LayoutInstance& instance, int line);

    Size m_window;
    std::vector<std::unique_ptr<LayoutInstance>> m_instances;
    std::vector<std::pair<std::string, Node*>> m_members;
    std::vector<std::pair<std::string, Control*>> m_selectors;
    int m_nodes = 0;
    bool m_broken = false;
};

/// Reads a <timeline> element. `owner` resolves the selectors, and may be null.
Timeline readTimeline(const LayoutElement& element, LayoutInstance& instance, Object* owner);

/// Returns the function that creates the node of an element; null if the element is unknown.
const LayoutReader::Factory* findFactory(const std::string& element);

}
