#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "Classes/engine.h"

struct lua_State;

namespace game {

/// The Lua interpreter, in which scripts can call the game's functions. If a script fails, one line is logged and the call returns false or
/// no result.
class LuaEngine {
public:
    /// Argument of a script's function. A dictionary becomes a Lua table of its strings.
    using Argument = std::variant<std::string, double, const Dictionary*>;
    struct Result {
        Node* node = nullptr;
        std::vector<double> numbers;
    };

    /// Returns the only interpreter, or null if it could not be created.
    static LuaEngine* shared();
    /// Sets the folder of the scripts. `require` loads modules from it. The game also searches it for layouts and images.
    void setFolder(const std::string& folder);
    /// Forgets that these modules are loaded, so that the next `require` reads their files again.
    void forgetModules(const std::vector<std::string>& modules);

    bool runFile(const std::string& path);
    bool runText(const std::string& text, const std::string& name);
    std::optional<Result> call(const char* function, const std::vector<Argument>& arguments);
    /// Calls a script's function. `reference` is the function's index in Lua's registry.
    void callKept(int reference);
    void letGo(int reference);

private:
    explicit LuaEngine(lua_State* state) : m_state(state) {}
    bool succeeds(int status);

    lua_State* m_state;
    std::string m_folder;
};

}
