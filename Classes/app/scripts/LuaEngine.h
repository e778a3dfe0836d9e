#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "Classes/engine.h"

struct lua_State;

namespace game {

/// The interpreter, with the game's bindings. A script's error is one log line and a failed call.
class LuaEngine {
public:
    /// A dictionary becomes a table of its texts.
    using Argument = std::variant<std::string, double, const Dictionary*>;
    struct Result {
        Node* node = nullptr;
        std::vector<double> numbers;
    };

    /// Null when no interpreter can be had.
    static LuaEngine* shared();
    /// Where `require` looks for modules, and the game for layouts and pictures.
    void setFolder(const std::string& folder);
    /// The next `require` reads them anew.
    void forgetModules(const std::vector<std::string>& modules);

    bool runFile(const std::string& path);
    bool runText(const std::string& text, const std::string& name);
    std::optional<Result> call(const char* function, const std::vector<Argument>& arguments);
    /// Calls a function that stands in the registry.
    void callKept(int reference);
    void letGo(int reference);

private:
    explicit LuaEngine(lua_State* state) : m_state(state) {}
    bool succeeds(int status);

    lua_State* m_state;
    std::string m_folder;
};

}
