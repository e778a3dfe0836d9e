#pragma once

// Functions that make C++ functions callable from Lua scripts, and check the types of their arguments. Scripts hold only weak references to
// objects. If a script passes a destroyed object, an error is raised in the script.

#include <algorithm>
#include <cmath>
#include <limits>
#include <lua.hpp>
#include <string>
#include <type_traits>
#include <utility>

#include "Classes/engine.h"

namespace game::binding {

void openObjects(lua_State* state);
void openNodes(lua_State* state);
void openController(lua_State* state);

/// First parameter of C++ functions that scripts call on a class, as in `Node:create()`.
struct Class {};
/// First parameter of C++ functions that scripts call on an object. `object` is never null.
template <class T>
struct Self {
    T* object;
    T* operator->() const { return object; }
};
/// A table or function that a script has passed as an argument. `index` is its position on Lua's stack.
template <int LuaType>
struct OnStack {
    lua_State* state;
    int index;
};
using Table = OnStack<LUA_TTABLE>;
using Function = OnStack<LUA_TFUNCTION>;

/// Returns the object at this index of Lua's stack. Returns null if the value there is not an object, or if the object has been destroyed.
Object* objectAt(lua_State* state, int index);
void pushObject(lua_State* state, Object* object);
/// The three `expect` functions check the type of an argument. They raise an error in the script if the type is wrong.
void expect(lua_State* state, int index, int luaType);
void expectObject(lua_State* state, int index, bool isRight);
void expectSelf(lua_State* state, bool isRight);

template <class T>
void push(lua_State* state, const T& value) {
    if constexpr (std::is_same_v<T, bool>)
        lua_pushboolean(state, value);
    else if constexpr (std::is_arithmetic_v<T>)
        lua_pushnumber(state, static_cast<lua_Number>(value));
    else if constexpr (std::is_same_v<T, std::string>)
        lua_pushlstring(state, value.data(), value.size());
    else
        pushObject(state, value);
}

template <class T>
struct Argument {
    static_assert(std::is_arithmetic_v<T>);
    static void check(lua_State* state, int index) { expect(state, index, LUA_TNUMBER); }
    static T read(lua_State* state, int index) {
        const double number = lua_tonumber(state, index), most = std::numeric_limits<int>::max();
        return static_cast<T>(std::isnan(number) ? 0 : std::clamp(number, -most, most));
    }
};
template <>
struct Argument<bool> {
    static void check(lua_State* state, int index) { expect(state, index, LUA_TBOOLEAN); }
    static bool read(lua_State* state, int index) { return lua_toboolean(state, index); }
};
template <>
struct Argument<std::string> {
    static void check(lua_State* state, int index) { expect(state, index, LUA_TSTRING); }
    static std::string read(lua_State* state, int index) { return lua_isstring(state, index) ? lua_tostring(state, index) : ""; }
};
template <>
struct Argument<Class> {
    static void check(lua_State* state, int index) {
        if (!objectAt(state, index)) expect(state, index, LUA_TTABLE);
    }
    static Class read(lua_State*, int) { return {}; }
};
template <int LuaType>
struct Argument<OnStack<LuaType>> {
    static void check(lua_State* state, int index) { expect(state, index, LuaType); }
    static OnStack<LuaType> read(lua_State* state, int index) { return {state, index}; }
};
template <class T>
struct Argument<T*> {
    static void check(lua_State* state, int index) { expectObject(state, index, lua_isnoneornil(state, index) || read(state, index)); }
    static T* read(lua_State* state, int index) { return dynamic_cast<T*>(objectAt(state, index)); }
};
template <class T>
struct Argument<Self<T>> {
    static void check(lua_State* state, int index) { expectSelf(state, read(state, index).object); }
    static Self<T> read(lua_State* state, int index) { return {dynamic_cast<T*>(objectAt(state, index))}; }
};

template <class Result, class... Arguments, std::size_t... places>
int invoke(lua_State* state, Result (*function)(Arguments...), std::index_sequence<places...>) {
    (Argument<std::decay_t<Arguments>>::check(state, places + 1), ...);
    if constexpr (std::is_void_v<Result>) {
        function(Argument<std::decay_t<Arguments>>::read(state, places + 1)...);
        return 0;
    } else {
        push(state, function(Argument<std::decay_t<Arguments>>::read(state, places + 1)...));
        return 1;
    }
}

/// Creates a global Lua table with functions that scripts can call. The table remains when this C++ object is destroyed.
class Module {
public:
    Module(lua_State* state, const char* name);
    ~Module() { lua_pop(m_state, 1); }

    /// Adds a function to the table. The lambda must have no captures.
    template <class Lambda>
    void add(const char* name, Lambda lambda) {
        addPlain(name, +lambda);
    }

private:
    template <class Result, class... Arguments>
    void addPlain(const char* name, Result (*function)(Arguments...)) {
        enter(name, reinterpret_cast<void*>(function), [](lua_State* state) {
            const auto called = reinterpret_cast<Result (*)(Arguments...)>(lua_touserdata(state, lua_upvalueindex(2)));
            return invoke(state, called, std::index_sequence_for<Arguments...>());
        });
    }
    void enter(const char* name, void* function, lua_CFunction caller);

    lua_State* m_state;
};

}
