#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "Classes/engine.h"

struct lua_State;

namespace game {

/// The Lua interpreter, with the game's functions. If a script fails, the call fails and one line is logged.
class LuaEngine {
public:
    /// A dictionary is passed as a table of its strings.
    using Argument = std::variant<std::string, double, const Dictionary*>;
    struct Result {
        Node* node = nullptr;
        std::vector<double> numbers;
    };

    /// Returns the interpreter; null if it cannot be created.
    static LuaEngine* shared();
    /// Sets the folder in which `require` looks for modules, and in which the game also looks for layouts and pictures.
    void setFolder(const std::string& folder);
    /// Makes the next `require` load these modules again.
    void forgetModules(const std::vector<std::string>& modules);

    bool runFile(const std::string& path);
    bool runText(const std::string& text, const std::string& name);
    std::optional<Result> call(const char* function, const std::vector<Argument>& arguments);
    /// Calls a function that is stored in Lua's registry.
    void callKept(int reference);
    void letGo(int reference);

private:
    explicit LuaEngine(lua_State* state) : m_state(state) {}
    bool succeeds(int status);

    lua_State* m_state;
    std::string m_folder;
};

}
