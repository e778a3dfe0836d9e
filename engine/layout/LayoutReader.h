#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/control/Control.h"
#include "engine/layout/Timelines.h"

namespace engine {

/// An owner that wants the layout's named nodes. True when the name was one of its own, also when the node's class
/// was wrong.
class LayoutMemberAssigner {
public:
    virtual ~LayoutMemberAssigner();
    virtual bool onAssignCCBMemberVariable(Object* target, const char* name, Node* node) = 0;
};

/// A button's handler: who is called, and with what.
struct ControlHandler {
    Object* target = nullptr;
    ControlMethod method = nullptr;
    explicit operator bool() const { return method != nullptr; }
};

/// An owner that answers a layout's buttons. No answer makes a dead button.
class LayoutSelectorResolver {
public:
    virtual ~LayoutSelectorResolver();
    virtual ControlHandler onResolveCCBCCControlSelector(Object* target, const char* name) = 0;
};

/// An owner that plays the layout's timelines. It gets them also when the file has none, since a name that does not
/// exist must still complete. The layout's root keeps them.
class TimelinesOwner {
public:
    virtual ~TimelinesOwner();
    virtual void setAnimationManager(Timelines* timelines) = 0;
};

/// One element's attributes while it is built, with styles and parameters put in.
///
/// What the maker of a node asks for is the maker's to apply; the reader sets the rest of what every node has.
class LayoutAttributes {
public:
    virtual ~LayoutAttributes();
    virtual bool has(const std::string& name) const = 0;
    virtual std::string text(const std::string& name, const std::string& otherwise = "") const = 0;
    virtual float number(const std::string& name, float otherwise = 0) const = 0;
    /// Without the fraction; a damaged file's huge numbers become a billion.
    int wholeNumber(const std::string& name, int otherwise = 0) const;
    virtual bool flag(const std::string& name, bool otherwise = false) const = 0;
    /// "w h"; a part may be a share of the parent, "100%", with an addition, "100%-20".
    virtual Size size(const std::string& name, Size otherwise = {}) const = 0;
    virtual Point point(const std::string& name, Point otherwise = {}) const = 0;
    virtual Color3 color(const std::string& name, Color3 otherwise = {}) const = 0;
    /// Numbers with spaces between; those that are missing are left out.
    virtual std::vector<float> numbers(const std::string& name) const = 0;
    /// Never null: an unknown picture is one error line and the white frame.
    virtual SpriteFrame* frame(const std::string& name) const = 0;
    /// One error line with the element's file and line.
    virtual void complain(const std::string& text) const = 0;
};

/// Builds nodes from text files that a person can write; the format is told in data/ccbi/README.md.
class LayoutReader {
public:
    using Maker = std::function<Node*(const LayoutAttributes&)>;
    /// An element's name and what makes its node.
    static void registerClass(const std::string& element, Maker maker);

    /// Loads "ccbi/NAME.ccbi", asked for with or without the ending; adds the root to `parent`, when there is one, and
    /// binds members, selectors and timelines on `owner`, when it takes them. A missing or damaged file is one error
    /// line and null.
    static Node* load(const std::string& name, Node* parent = nullptr, Object* owner = nullptr);
    /// The root's timelines, or null.
    static Timelines* timelinesOf(const Node* root);
    static bool exists(const std::string& name);
    /// Parsed files are kept; this drops them.
    static void purgeCache();
};

}
