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

/// A file while its nodes are built: once for the layout itself and once for each `use`.
struct LayoutInstance {
    std::shared_ptr<const LayoutFile> file;
    /// Who uses it; null for the layout itself.
    LayoutInstance* user = nullptr;
    std::vector<std::pair<std::string, std::string>> parameters;
    Node* root = nullptr;
    /// Nodes that timelines can drive, by member or id.
    std::vector<std::pair<std::string, Node*>> names;
};

/// Where an element stands: its file, the number inside a `repeat`, and the size that shares are taken of.
struct LayoutScope {
    LayoutInstance* instance;
    Size whole;
    int number = -1;
};

/// Answers the makers' questions about one element.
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

    /// The attribute is there and nobody has asked for it yet.
    bool isPending(const std::string& name) const;
    void complainAboutPending() const;

private:
    /// Marks the attribute as asked for.
    const LayoutElement::Attribute* take(const std::string& name) const;
    const LayoutElement::Attribute* find(const std::string& name, std::uint64_t& bit) const;
    std::string expand(const LayoutElement::Attribute& attribute) const;
    std::string expandParameter(const std::string& name) const;

    const LayoutElement& m_element;
    const LayoutScope& m_scope;
    const LayoutElement* m_style = nullptr;
    mutable std::uint64_t m_asked = 0;
};

/// Builds the nodes of one layout and remembers what its owner has to hear of.
class LayoutBuilder {
public:
    explicit LayoutBuilder(Size window) : m_window(window) {}
    /// Null, after one error line, when the file cannot be read or never ends.
    Node* build(const std::string& name);
    /// Hands members, selectors and timelines to the owner, which may be null.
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

/// Reads one <timeline>; selectors are asked of the owner, which may be null.
Timeline readTimeline(const LayoutElement& element, LayoutInstance& instance, Object* owner);

/// Null for an unknown element.
const LayoutReader::Maker* findMaker(const std::string& element);

}
