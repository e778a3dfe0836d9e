#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Assigns the named nodes and button handlers of a layout to a view's members and methods, with one call for each name.
///
/// The layout reader asks for one name at a time. The view's `bindLayout` runs each time, and only the call for that name has an effect.
class LayoutBinder {
public:
    template <class T>
    LayoutBinder& member(const char* name, CCSafeObject<T>& holder) {
        if (m_node && m_name == name) take(dynamic_cast<T*>(m_node), [&](T* node) { holder = node; });
        return *this;
    }
    /// Assigns all nodes whose names are this prefix and a number. The number is the index in `holders`.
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
    /// Assigns all nodes with this name, in the order of the file.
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

/// Base class of views with a layout: resolves the layout's names by the view's `bindLayout`.
class LayoutOwner : public LayoutMemberAssigner, public LayoutSelectorResolver {
public:
    bool onAssignCCBMemberVariable(Object* target, const char* name, Node* node) override;
    ControlHandler onResolveCCBCCControlSelector(Object* target, const char* name) override;

protected:
    virtual void bindLayout(LayoutBinder& layout) = 0;
};

}
