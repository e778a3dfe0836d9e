/*
 * Gives scripts userdata that hold weak handles to C++ objects, and checks what scripts pass back.
 * `pushObject` wraps an object and `objectAt` unwraps it, giving null once the object is gone. A
 * method call on a handle goes through `findMethod`, which looks in the global table that a
 * `Module` made for the object's class. `openObjects` must run before the first push, because it
 * registers the metatable that both directions rely on.
 */
#include "Classes/app/scripts/binding.h"

#include <tolua++.h>

#include "Classes/app/scripts/LuaController.h"

namespace game::binding {

namespace {
constexpr const char* handleType = "Object";
using Handle = Weak<Object>;

Handle* handleAt(lua_State* state, int index) { return static_cast<Handle*>(luaL_testudata(state, index, handleType)); }

int collect(lua_State* state) {
    // Lua frees the userdata's memory without running a C++ destructor, so the weak reference has
    // to be emptied here first.
    if (Handle* handle = handleAt(state, 1)) *handle = nullptr;
    return 0;
}

/// Returns the name that scripts use for the object's class. For a destroyed object, returns the name of the node class. Its methods then
/// raise an error in the script.
const char* classOf(Object* object) {
    if (dynamic_cast<LuaController*>(object)) return "LuaController";
    if (dynamic_cast<Dictionary*>(object)) return "Dictionary";
    if (dynamic_cast<Array*>(object)) return "Array";
    return dynamic_cast<Value*>(object) ? "Value" : "Node";
}

int findMethod(lua_State* state) {
    // The stack holds the object at 1 and the key at 2. The class table and a copy of the key go
    // on top, and `lua_gettable` swaps that copy for the method, or for nil if the table lacks it.
    lua_getglobal(state, classOf(objectAt(state, 1)));
    lua_pushvalue(state, 2);
    lua_gettable(state, -2);
    return 1;
}

// Works only inside a closure made by `Module::enter`, which stores the name as upvalue 1.
const char* calledName(lua_State* state) { return lua_tostring(state, lua_upvalueindex(1)); }

void refuse(lua_State* state, int index, const char* wanted) {
    char message[128];
    // The prefix `#f` makes `tolua_error` add the argument's number, its actual type and the
    // wanted type. The call raises a Lua error and does not return.
    std::snprintf(message, sizeof message, "#ferror in function '%s'.", calledName(state));
    tolua_Error error{index, 0, wanted};
    tolua_error(state, message, &error);
}
}

void openObjects(lua_State* state) {
    luaL_newmetatable(state, handleType);
    lua_pushcfunction(state, collect);
    lua_setfield(state, -2, "__gc");
    lua_pushcfunction(state, findMethod);
    lua_setfield(state, -2, "__index");
    lua_pop(state, 1);
}

Object* objectAt(lua_State* state, int index) {
    const Handle* handle = handleAt(state, index);
    return handle ? handle->get() : nullptr;
}

void pushObject(lua_State* state, Object* object) {
    if (!object) return lua_pushnil(state);
    // Each push makes a new userdata, so two handles to one object are not equal in a script.
    new (lua_newuserdata(state, sizeof(Handle))) Handle(object);
    luaL_setmetatable(state, handleType);
}

void expect(lua_State* state, int index, int luaType) {
    tolua_Error error;
    // `lua_type` compares exactly, which suits tables and functions. The tolua tests below are
    // looser: a number passes as text, and "12" passes as a number.
    bool isRight = lua_type(state, index) == luaType;
    if (luaType == LUA_TSTRING) isRight = tolua_isstring(state, index, 0, &error);
    if (luaType == LUA_TNUMBER) isRight = tolua_isnumber(state, index, 0, &error);
    if (luaType == LUA_TBOOLEAN) isRight = tolua_isboolean(state, index, 0, &error);
    if (!isRight || lua_isnone(state, index)) refuse(state, index, lua_typename(state, luaType));
}

void expectObject(lua_State* state, int index, bool isRight) {
    if (!isRight) refuse(state, index, "a living object of the right class");
}

void expectSelf(lua_State* state, bool isRight) {
    if (!isRight) luaL_error(state, "invalid 'self' in function '%s'", calledName(state));
}

Module::Module(lua_State* state, const char* name) : m_state(state) {
    lua_newtable(state);
    // `lua_setglobal` pops one copy. The other stays on top of the stack for `enter` and is popped
    // by the destructor, so code in between must leave the stack balanced.
    lua_pushvalue(state, -1);
    lua_setglobal(state, name);
}

void Module::enter(const char* name, void* function, lua_CFunction caller) {
    lua_pushstring(m_state, name);
    lua_pushlightuserdata(m_state, function);
    lua_pushcclosure(m_state, caller, 2);
    lua_setfield(m_state, -2, name);
}

}
