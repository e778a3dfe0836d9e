#include "Classes/app/scripts/LuaEngine.h"

#include "Classes/app/scripts/binding.h"
#include "engine/device/Files.h"

namespace game {

namespace {
void pushTable(lua_State* state, const Dictionary* row) {
    lua_newtable(state);
    for (const std::string& key : row->keys()) {
        const String* value = row->get<String>(key);
        if (key.empty() || !value) continue;
        binding::push(state, value->text());
        lua_setfield(state, -2, key.c_str());
    }
}

/// Pushes a global variable onto Lua's stack. Does not call metamethods, because their errors would not be caught.
void pushGlobal(lua_State* state, const char* name) {
    lua_pushstring(state, name);
    lua_rawget(state, LUA_GLOBALSINDEX);
}
}

LuaEngine* LuaEngine::shared() {
    // The interpreter is never destroyed, because nodes that refer to a script's function may outlive every static object.
    static LuaEngine* const engine = []() -> LuaEngine* {
        lua_State* state = luaL_newstate();
        if (!state) return nullptr;
        luaL_openlibs(state);
        binding::openObjects(state);
        binding::openNodes(state);
        binding::openController(state);
        return new LuaEngine(state);
    }();
    return engine;
}

void LuaEngine::setFolder(const std::string& folder) {
    if (folder == m_folder) return;
    if (!m_folder.empty()) Files::shared()->removeSearchPath(m_folder);
    Files::shared()->addSearchPath(m_folder = folder);
    pushGlobal(m_state, "package");
    binding::push(m_state, folder + "/?.lua");
    lua_setfield(m_state, -2, "path");
    lua_pop(m_state, 1);
}

void LuaEngine::forgetModules(const std::vector<std::string>& modules) {
    lua_getfield(m_state, LUA_REGISTRYINDEX, "_LOADED");
    for (const std::string& module : modules) {
        lua_pushnil(m_state);
        lua_setfield(m_state, -2, module.c_str());
    }
    lua_pop(m_state, 1);
}

bool LuaEngine::runFile(const std::string& path) {
    std::string text;
    return Files::shared()->read(path, text) && runText(text, path.substr(path.rfind('/') + 1));
}

bool LuaEngine::runText(const std::string& text, const std::string& name) {
    return succeeds(luaL_loadbuffer(m_state, text.data(), text.size(), ("@" + name).c_str())) && succeeds(lua_pcall(m_state, 0, 0, 0));
}

std::optional<LuaEngine::Result> LuaEngine::call(const char* function, const std::vector<Argument>& arguments) {
    const int base = lua_gettop(m_state);
    pushGlobal(m_state, function);
    for (const Argument& argument : arguments) {
        if (const auto* text = std::get_if<std::string>(&argument)) binding::push(m_state, *text);
        if (const auto* number = std::get_if<double>(&argument)) binding::push(m_state, *number);
        if (const auto* row = std::get_if<const Dictionary*>(&argument)) pushTable(m_state, *row);
    }
    if (!succeeds(lua_pcall(m_state, static_cast<int>(arguments.size()), LUA_MULTRET, 0))) return {};
    Result result;
    for (int i = base + 1; i <= lua_gettop(m_state); ++i) {
        if (lua_isnumber(m_state, i)) result.numbers.push_back(lua_tonumber(m_state, i));
        if (!result.node) result.node = dynamic_cast<Node*>(binding::objectAt(m_state, i));
    }
    lua_settop(m_state, base);
    return result;
}

void LuaEngine::callKept(int reference) {
    lua_rawgeti(m_state, LUA_REGISTRYINDEX, reference);
    succeeds(lua_pcall(m_state, 0, 0, 0));
}

void LuaEngine::letGo(int reference) { luaL_unref(m_state, LUA_REGISTRYINDEX, reference); }

bool LuaEngine::succeeds(int status) {
    if (status == 0) return true;
    std::string message = lua_isstring(m_state, -1) ? lua_tostring(m_state, -1) : "an error without a text";
    std::replace(message.begin(), message.end(), '\n', ' ');
    log::error("script: %s", message.c_str());
    lua_pop(m_state, 1);
    return false;
}

}
