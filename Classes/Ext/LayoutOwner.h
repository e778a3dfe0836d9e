#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Connects a view with its layout: assigns the layout's named nodes to members of the view, and its buttons to methods.
///
/// The view's method `bindLayout` contains one call for each name, or `BIND_MEMBERS` for all members that have the names of their nodes. It
/// runs once for every name in the layout, and only the call for this name has an effect.
class LayoutBinder {
public:
    template <class T>
    LayoutBinder& member(std::string_view name, CCSafeObject<T>& holder) {
        if (m_node && m_name == name) take(dynamic_cast<T*>(m_node), [&](T* node) { holder = node; });
        return *this;
    }
    /// Assigns nodes with numbered names to the elements of `holders`. Each name consists of this prefix and the element's index.
    template <class T>
    LayoutBinder& members(const char* prefix, std::vector<CCSafeObject<T>>& holders) {
        int number = m_node ? numberBehind(prefix) : -1;
        if (number < 0) return *this;
        take(dynamic_cast<T*>(m_node), [&](T* node) {
            if (holders.size() <= static_cast<std::size_t>(number)) holders.resize(number + 1);
            holders[number] = node;
        });
        return *this;
    }
    /// Adds all nodes with this name to `holders`, in the order of the layout.
    template <class T>
    LayoutBinder& list(const char* name, std::vector<CCSafeObject<T>>& holders) {
        if (m_node && m_name == name) take(dynamic_cast<T*>(m_node), [&](T* node) { holders.push_back(node); });
        return *this;
    }
    template <class T, class U>
    LayoutBinder& selector(const char* name, T* target, void (U::*method)(Object*, ControlEvent)) {
        if (!m_node && m_name == name) m_handler = {target, static_cast<ControlMethod>(method)};
        return *this;
    }

private:
    friend class LayoutOwner;
    LayoutBinder(std::string name, Node* node) : m_name(std::move(name)), m_node(node) {}
    template <class T, class Store>
    void take(T* node, Store store) {
        m_found = true;
        if (node)
            store(node);
        else
            reportWrongClass();
    }
    int numberBehind(const std::string& prefix) const;
    void reportWrongClass() const;

    std::string m_name;
    Node* m_node;
    ControlHandler m_handler;
    bool m_found = false;
};

/// Base class of views that have a layout. The view's method `bindLayout` connects the two, see `LayoutBinder`.
class LayoutOwner : public LayoutMemberAssigner, public LayoutSelectorResolver {
public:
    bool onAssignCCBMemberVariable(Object* target, const char* name, Node* node) override;
    ControlHandler onResolveCCBCCControlSelector(Object* target, const char* name) override;

protected:
    virtual void bindLayout(LayoutBinder& layout) = 0;
};

/// Assigns nodes to `holders`. `names` contains the nodes' names in the same order, separated by commas.
template <class... T>
void bindMembers(LayoutBinder& layout, std::string_view names, CCSafeObject<T>&... holders) {
    const auto next = [&names] {
        const std::string_view name = names.substr(0, names.find(','));
        names.remove_prefix(std::min(names.find_first_not_of(", ", name.size()), names.size()));
        return name;
    };
    (layout.member(next(), holders), ...);
}

}

/// Assigns the layout's nodes to the members of the same names: `BIND_MEMBERS(layout, m_okBtn, m_titleLabel);`
#define BIND_MEMBERS(layout, ...) game::bindMembers(layout, #__VA_ARGS__, __VA_ARGS__)
