#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/control/Control.h"
#include "engine/layout/Timelines.h"

namespace engine {

/// Owner that receives the named nodes of its layout. `onAssignCCBMemberVariable` returns true if the name belongs to a member of the
/// owner, even if the node has the wrong class.
class LayoutMemberAssigner {
public:
    virtual ~LayoutMemberAssigner();
    virtual bool onAssignCCBMemberVariable(Object* target, const char* name, Node* node) = 0;
};

/// Handler for a selector of a layout.
struct ControlHandler {
    Object* target = nullptr;
    ControlMethod method = nullptr;
    explicit operator bool() const { return method != nullptr; }
};

/// Owner that provides the handlers for the selectors of its layout. Loading logs an error for each visible button whose selector has no
/// handler.
class LayoutSelectorResolver {
public:
    virtual ~LayoutSelectorResolver();
    virtual ControlHandler onResolveCCBCCControlSelector(Object* target, const char* name) = 0;
};

/// Owner that runs the timelines of its layout. The owner receives a `Timelines` object even if the file has no timelines, because running
/// an unknown timeline must still call the completion handler. The layout's root node keeps the timelines alive.
class TimelinesOwner {
public:
    virtual ~TimelinesOwner();
    virtual void setAnimationManager(Timelines* timelines) = 0;
};

/// Attributes of an element while its node is built, with its style and parameters applied.
///
/// The factory of a node applies every attribute that it reads. The reader then applies those remaining attributes that every node has,
/// such as the position.
class LayoutAttributes {
public:
    virtual ~LayoutAttributes();
    virtual bool has(const std::string& name) const = 0;
    virtual std::string text(const std::string& name, const std::string& otherwise = "") const = 0;
    virtual float number(const std::string& name, float otherwise = 0) const = 0;
    /// Returns a number without its fraction. Numbers above a billion, from a damaged file, become a billion.
    int wholeNumber(const std::string& name, int otherwise = 0) const;
    virtual bool flag(const std::string& name, bool otherwise = false) const = 0;
    /// Reads "w h". Each part may be a percentage of the parent's size, with an addition: "100%-20".
    virtual Size size(const std::string& name, Size otherwise = {}) const = 0;
    virtual Point point(const std::string& name, Point otherwise = {}) const = 0;
    virtual Color3 color(const std::string& name, Color3 otherwise = {}) const = 0;
    /// Reads numbers separated by spaces; returns none if the attribute is missing.
    virtual std::vector<float> numbers(const std::string& name) const = 0;
    /// Returns the sprite frame that the attribute names. For an unknown image, logs an error and returns a white frame, never null.
    virtual SpriteFrame* frame(const std::string& name) const = 0;
    /// Logs an error with the element's file and line.
    virtual void complain(const std::string& text) const = 0;
};

/// Builds nodes from layout files. data/ccbi/README.md describes their format.
class LayoutReader {
public:
    using Factory = std::function<Node*(const LayoutAttributes&)>;
    /// Registers the function that creates the nodes for elements of this name.
    static void registerClass(const std::string& element, Factory factory);

    /// Loads "ccbi/NAME.ccbi", for a name with or without the ending. Adds the root node to `parent`, and binds members, selectors and
    /// timelines to `owner`; both may be null. Returns null and logs one error if the file is missing or damaged.
    static Node* load(const std::string& name, Node* parent = nullptr, Object* owner = nullptr);
    /// Returns the timelines of a layout's root node, or null.
    static Timelines* timelinesOf(const Node* root);
    static bool exists(const std::string& name);
    /// Clears the cache of parsed files.
    static void purgeCache();
};

}
