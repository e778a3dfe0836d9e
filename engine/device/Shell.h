#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

/// What goes to the shell's methods and comes back. A null object stands for a Java null.
using ShellValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Ref<Object>>;

/// Calls static methods of the device's shell: a Java virtual machine, or on the desktop a table of C++ functions that
/// tests can watch. A missing class or method is a quiet "no".
class Shell {
public:
    /// Signature as Java writes it, "(Ljava/lang/String;I)Z". False when the method is missing or threw.
    /// Java lists and maps come back as Array and Dictionary, and go out from them.
    static bool call(const std::string& className, const std::string& method, const std::string& signature,
                     const std::vector<ShellValue>& arguments = {}, ShellValue* result = nullptr);
    static bool has(const std::string& className, const std::string& method, const std::string& signature);

    /// An object of the shell's own classes, for arguments and `callOn`; null when the class or constructor is missing.
    /// The desktop's table makes it in the class's function "<init>".
    static Ref<Object> create(const std::string& className, const std::string& signature = "()V",
                              const std::vector<ShellValue>& arguments = {});
    /// An object's own method, for an object that `create` made or a call returned. The desktop's function gets the
    /// object as first argument.
    static bool callOn(Object* object, const std::string& className, const std::string& method, const std::string& signature,
                       const std::vector<ShellValue>& arguments = {}, ShellValue* result = nullptr);

    static std::string callString(const std::string& className, const std::string& method, const std::string& signature,
                                  const std::vector<ShellValue>& arguments = {});
    static int callInt(const std::string& className, const std::string& method, const std::string& signature,
                       const std::vector<ShellValue>& arguments = {});
    static bool callBool(const std::string& className, const std::string& method, const std::string& signature,
                         const std::vector<ShellValue>& arguments = {});

    /// Any answer or argument as a counted object, null for none.
    static Ref<Object> box(const ShellValue& value);

    /// The desktop's table. Null takes the method away.
    using Function = std::function<ShellValue(const std::vector<ShellValue>&)>;
    static void setFunction(const std::string& className, const std::string& method, Function function);
    static void clearFunctions();
    /// Hears every call that goes out, answered or not.
    using Watcher = std::function<void(const std::string& className, const std::string& method, const std::vector<ShellValue>&)>;
    static void setWatcher(Watcher watcher);
};

}
