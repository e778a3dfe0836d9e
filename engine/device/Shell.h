#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

/// Argument or result of a shell method. `std::monostate` stands for Java's null and void.
using ShellValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Ref<Object>>;

/// Calls methods of the Android shell through the JVM. On a desktop machine, a table of C++ functions takes the place of the shell. A call
/// of a missing class or method returns false or an empty value, and logs nothing.
class Shell {
public:
    /// Calls a static method. The signature is written as in Java, "(Ljava/lang/String;I)Z". Returns false if the method is missing or has
    /// thrown. Java's lists and maps are converted to and from Array and Dictionary.
    static bool call(const std::string& className, const std::string& method, const std::string& signature,
                     const std::vector<ShellValue>& arguments = {}, ShellValue* result = nullptr);
    static bool has(const std::string& className, const std::string& method, const std::string& signature);

    /// Creates a Java object, which can be passed to `callOn` or as an argument. Returns null if the class or constructor is missing. On a
    /// desktop machine, the function "<init>" of the class creates the object.
    static Ref<Object> create(const std::string& className, const std::string& signature = "()V",
                              const std::vector<ShellValue>& arguments = {});
    /// Calls a method of an object that `create` or another call has returned. On a desktop machine, the function receives the object as
    /// its first argument.
    static bool callOn(Object* object, const std::string& className, const std::string& method, const std::string& signature,
                       const std::vector<ShellValue>& arguments = {}, ShellValue* result = nullptr);

    static std::string callString(const std::string& className, const std::string& method, const std::string& signature,
                                  const std::vector<ShellValue>& arguments = {});
    static int callInt(const std::string& className, const std::string& method, const std::string& signature,
                       const std::vector<ShellValue>& arguments = {});
    static bool callBool(const std::string& className, const std::string& method, const std::string& signature,
                         const std::vector<ShellValue>& arguments = {});

    /// Converts an argument or result of a shell method to an Object. Returns null if the value is empty.
    static Ref<Object> box(const ShellValue& value);

    /// Adds a function to the table that replaces the shell on a desktop machine; null removes it.
    using Function = std::function<ShellValue(const std::vector<ShellValue>&)>;
    static void setFunction(const std::string& className, const std::string& method, Function function);
    static void clearFunctions();
    /// Sets a function that observes every method call, even if the method is missing. For tests.
    using Watcher = std::function<void(const std::string& className, const std::string& method, const std::vector<ShellValue>&)>;
    static void setWatcher(Watcher watcher);
};

}
