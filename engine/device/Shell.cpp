/*
 * Sends calls of Java methods and constructors either to the JVM or to a table of C++ functions.
 * The choice is made anew in each call: if `java::getVM()` returns a VM, the JVM answers,
 * otherwise the table. The typed variants go through `call`, box the result and convert it with
 * the Value interface. One mutex guards the table and the watcher, but the functions themselves
 * run after it is released.
 */
#include "engine/device/Shell.h"

#include <map>
#include <mutex>

#include "engine/base/Values.h"
#include "engine/device/Java.h"

namespace engine {

namespace {
struct Table {
    std::mutex mutex;
    // The key is the class name, a dot and the method name, so "Shop" and "open" give "Shop.open".
    // The signature is not part of it, so overloaded methods share one function.
    std::map<std::string, Shell::Function> functions;
    Shell::Watcher watcher;
};

// The table is created at the first use and never deleted, so destructors of static objects can
// still use it while the program ends.
Table& table() {
    static auto* instance = new Table;
    return *instance;
}

// Returns a copy, so that the function runs without the lock and may change the table itself. With
// the mutex held, that would lock it twice.
Shell::Function findFunction(const std::string& className, const std::string& method) {
    std::lock_guard<std::mutex> lock(table().mutex);
    auto found = table().functions.find(className + "." + method);
    return found == table().functions.end() ? nullptr : found->second;
}

void tellWatcher(const std::string& className, const std::string& method, const std::vector<ShellValue>& arguments) {
    Shell::Watcher watcher;
    {
        std::lock_guard<std::mutex> lock(table().mutex);
        watcher = table().watcher;
    }
    if (watcher) watcher(className, method, arguments);
}

// Leaves `result` unchanged if there is no function, so the caller's empty value remains.
bool callTable(const std::string& className, const std::string& method, const std::vector<ShellValue>& arguments, ShellValue* result) {
    Shell::Function function = findFunction(className, method);
    if (!function) return false;
    ShellValue answer = function(arguments);
    if (result) *result = std::move(answer);
    return true;
}
}

Ref<Object> Shell::box(const ShellValue& value) {
    struct Box {
        Ref<Object> operator()(std::monostate) const { return nullptr; }
        Ref<Object> operator()(bool v) const { return adopt<Object>(new Boolean(v)); }
        // Both integer widths become an Integer, as float and double both become a Real.
        Ref<Object> operator()(std::int32_t v) const { return adopt<Object>(new Integer(v)); }
        Ref<Object> operator()(std::int64_t v) const { return adopt<Object>(new Integer(v)); }
        Ref<Object> operator()(float v) const { return adopt<Object>(new Real(static_cast<double>(v))); }
        Ref<Object> operator()(double v) const { return adopt<Object>(new Real(v)); }
        Ref<Object> operator()(const std::string& v) const { return adopt<Object>(new String(v)); }
        Ref<Object> operator()(const Ref<Object>& v) const { return v; }
    };
    return std::visit(Box{}, value);
}

bool Shell::call(const std::string& className, const std::string& method, const std::string& signature,
                 const std::vector<ShellValue>& arguments, ShellValue* result) {
    // The watcher is told before the method is looked up, so it sees calls of missing methods too.
    tellWatcher(className, method, arguments);
    if (java::getVM()) return java::call(nullptr, className, method, signature, arguments, result);
    return callTable(className, method, arguments, result);
}

bool Shell::has(const std::string& className, const std::string& method, const std::string& signature) {
    return java::getVM() ? java::has(className, method, signature) : findFunction(className, method) != nullptr;
}

Ref<Object> Shell::create(const std::string& className, const std::string& signature, const std::vector<ShellValue>& arguments) {
    if (java::getVM()) return java::create(className, signature, arguments);
    ShellValue object;
    // Without a function the value stays empty, and `box` turns that into null. The watcher is not
    // told about creations.
    callTable(className, "<init>", arguments, &object);
    return box(object);
}

bool Shell::callOn(Object* object, const std::string& className, const std::string& method, const std::string& signature,
                   const std::vector<ShellValue>& arguments, ShellValue* result) {
    if (!object) return false;
    tellWatcher(className, method, arguments);
    if (java::getVM()) return java::call(object, className, method, signature, arguments, result);
    // The function gets the object in front, so its other arguments start at index 1. The watcher
    // has received them without the object.
    std::vector<ShellValue> all{Ref<Object>(object)};
    all.insert(all.end(), arguments.begin(), arguments.end());
    return callTable(className, method, all, result);
}

std::string Shell::callString(const std::string& className, const std::string& method, const std::string& signature,
                              const std::vector<ShellValue>& arguments) {
    ShellValue result;
    // The returned bool is not needed: a function missing from the table leaves the value empty,
    // so the box and the cast give null.
    call(className, method, signature, arguments, &result);
    Ref<Object> object = box(result);
    auto* value = dynamic_cast<Value*>(object.get());
    return value ? value->stringValue() : "";
}

int Shell::callInt(const std::string& className, const std::string& method, const std::string& signature,
                   const std::vector<ShellValue>& arguments) {
    ShellValue result;
    call(className, method, signature, arguments, &result);
    Ref<Object> object = box(result);
    auto* value = dynamic_cast<Value*>(object.get());
    return value ? value->intValue() : 0;
}

bool Shell::callBool(const std::string& className, const std::string& method, const std::string& signature,
                     const std::vector<ShellValue>& arguments) {
    ShellValue result;
    call(className, method, signature, arguments, &result);
    Ref<Object> object = box(result);
    auto* value = dynamic_cast<Value*>(object.get());
    return value && value->boolValue();
}

void Shell::setFunction(const std::string& className, const std::string& method, Function function) {
    std::lock_guard<std::mutex> lock(table().mutex);
    if (function)
        table().functions[className + "." + method] = std::move(function);
    else
        table().functions.erase(className + "." + method);
}

// The watcher stays set; `setWatcher(nullptr)` removes it.
void Shell::clearFunctions() {
    std::lock_guard<std::mutex> lock(table().mutex);
    table().functions.clear();
}

void Shell::setWatcher(Watcher watcher) {
    std::lock_guard<std::mutex> lock(table().mutex);
    table().watcher = std::move(watcher);
}

}
