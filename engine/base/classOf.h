#pragma once

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string>
#include <typeinfo>

namespace engine {

/// Returns the name of an object's class, including its namespace.
template <class T>
std::string classOf(const T& object) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
    return name.get();
}

}
