// Functions of the engine that scripts can call: for nodes, layouts, dictionaries and arrays.
#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/scripts/LuaEngine.h"
#include "Classes/app/scripts/binding.h"

namespace game::binding {

namespace {
using Text = const std::string&;

/// Node that calls a script's function when a button is tapped or a timer runs. The function is kept until the node is destroyed.
class ScriptHandler : public Node {
public:
    // `luaL_ref` pops the value that it stores, so the function is copied to the top first and the
    // caller's stack stays as it was. As a child of `parent`, the handler lives as long as the
    // parent keeps it.
    static ScriptHandler* addTo(Node* parent, Function function) {
        auto* handler = initialised(new ScriptHandler);
        lua_pushvalue(function.state, function.index);
        handler->m_reference = luaL_ref(function.state, LUA_REGISTRYINDEX);
        parent->addChild(handler);
        return handler;
    }
    // While the reference is held, Lua can't collect the function or anything that it captures.
    ~ScriptHandler() override { LuaEngine::shared()->letGo(m_reference); }
    void onClick(Object*, ControlEvent) { LuaEngine::shared()->callKept(m_reference); }
    void tick(float) { LuaEngine::shared()->callKept(m_reference); }

private:
    int m_reference = LUA_NOREF;
};

/// Layout that a script has loaded. The layout's named nodes become fields of a table of the script. The functions in this table handle the
/// layout's buttons.
class ScriptLayout : public Node, public LayoutMemberAssigner, public LayoutSelectorResolver {
public:
    // The holder serves as both assigner and resolver, and its callbacks run inside `CCBLoadFile`,
    // so `m_owner` must be set before that call. If the layout can't be loaded, the script gets
    // nil.
    static Node* load(Text name, Table owner) {
        auto* holder = initialised(new ScriptLayout);
        holder->m_owner = owner;
        const Node* root = CCBLoadFile(name, holder, holder);
        if (!root) return nullptr;
        holder->setContentSize(root->getContentSize());
        return holder;
    }

    bool onAssignCCBMemberVariable(Object*, const char* name, Node* node) override {
        // `index` counts from the bottom of the stack (3 in a call of `loadLayout`), so it still
        // points to the table after the name and node are pushed. The raw write skips the table's
        // metamethods.
        lua_pushstring(m_owner.state, name);
        pushObject(m_owner.state, node);
        lua_rawset(m_owner.state, m_owner.index);
        return true;
    }

    // The script must put its functions into the table before loading, because they are looked up
    // only now, by the name in the layout. A name without a function gets an empty handler, and
    // the button then does nothing in the script.
    ControlHandler onResolveCCBCCControlSelector(Object*, const char* name) override {
        lua_State* state = m_owner.state;
        lua_pushstring(state, name);
        lua_rawget(state, m_owner.index);
        ControlHandler handler;
        if (lua_isfunction(state, -1))
            handler = {ScriptHandler::addTo(this, {state, -1}), static_cast<ControlMethod>(&ScriptHandler::onClick)};
        // Pops the looked-up value only after `addTo` has copied it from position -1.
        lua_pop(state, 1);
        return handler;
    }

private:
    Table m_owner{};  // valid only while the layout is loading
};

// Tells the script whether the child was added. Null and a child that already has a parent are
// refused. The walk upwards starts at the parent itself and prevents cycles: if A contains B,
// adding A to B meets A on the way up and returns false.
bool adoptChild(Self<Node> parent, Node* child) {
    if (!child || child->getParent()) return false;
    for (const Node* above = parent.object; above; above = above->getParent())
        if (above == child) return false;
    parent->addChild(child);
    return true;
}

void openNode(Module node) {
    node.add("create", [](Class) { return Node::create(); });
    node.add("createSprite", [](Class, Text frame) { return CCLoadSprite::createSprite(frame); });
    node.add("createLabel", [](Class, Text text, float size) { return CCLabelZD::create(text, size); });
    node.add("loadLayout", [](Class, Text name, Table owner) { return ScriptLayout::load(name, owner); });
    node.add("loadSheet", [](Class, Text path) { return FrameCache::shared()->addSheet(path); });
    node.add("getWinWidth", [](Class) { return windowSize().width; });
    node.add("getWinHeight", [](Class) { return windowSize().height; });
    node.add("addChild", adoptChild);
    node.add("removeFromParent", [](Self<Node> self) { self->removeFromParent(); });
    node.add("getChildByTag", [](Self<Node> self, int tag) { return self->getChildByTag(tag); });
    node.add("setTag", [](Self<Node> self, int tag) { self->setTag(tag); });
    node.add("setPosition", [](Self<Node> self, float x, float y) { self->setPosition(x, y); });
    node.add("setScale", [](Self<Node> self, float scale) { self->setScale(scale); });
    node.add("setVisible", [](Self<Node> self, bool isVisible) { self->setVisible(isVisible); });
    // `classOf` sends labels and buttons to the table `Node` as well, so their methods are added
    // here. The `Self` check raises an error if the object is another kind of node.
    node.add("setString", [](Self<CCLabelZD> self, Text text) { self->setString(text); });
    node.add("setTitle", [](Self<Button> self, Text title) { fitButtonTitle(self.object, title); });
    // Each call adds another handler, so scheduling twice runs both functions. The script gets no
    // handle to the timer, which ends when the node is destroyed.
    node.add("schedule", [](Self<Node> self, Function function, float interval) {
        ScriptHandler::addTo(self.object, function)->schedule(&ScriptHandler::tick, interval);
    });
}

void openDictionary(Module dictionary) {
    dictionary.add("create", [](Class) { return Dictionary::create(); });
    // The value comes before the key, both here and in `setObject`.
    dictionary.add("setString", [](Self<Dictionary> self, Text value, Text key) { self->setString(value, key); });
    dictionary.add("setObject", [](Self<Dictionary> self, Object* object, Text key) { self->setObject(object, key); });
    dictionary.add("stringForKey", [](Self<Dictionary> self, Text key) { return self->stringForKey(key); });
    dictionary.add("objectForKey", [](Self<Dictionary> self, Text key) { return self->objectForKey(key); });
}

void openArray(Module array) {
    array.add("create", [](Class) { return Array::create(); });
    array.add("addObject", [](Self<Array> self, Object* object) { self->addObject(object); });
    array.add("count", [](Self<Array> self) { return self->count(); });
    // The index is handed on unchanged, with no shift from Lua's habit of counting from 1.
    array.add("objectAtIndex", [](Self<Array> self, int index) { return self->objectAtIndex(index); });
}
}

// The names must match those that `classOf` returns, or methods won't be found. Each temporary
// `Module` pops its table when its statement ends, so the next one starts with a clean stack.
void openNodes(lua_State* state) {
    openNode(Module(state, "Node"));
    openDictionary(Module(state, "Dictionary"));
    openArray(Module(state, "Array"));
    Module(state, "Value").add("stringValue", [](Self<Value> self) { return self->stringValue(); });
}

}
