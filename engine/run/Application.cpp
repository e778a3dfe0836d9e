#include "engine/run/Application.h"

#include <cctype>
#include <cstdlib>

namespace engine {

namespace {
Application* s_instance = nullptr;

std::string& language() {
    static auto* code = [] {
        const char* set = std::getenv("LANG");
        bool named = set && std::isalpha(set[0]) && std::isalpha(set[1]) && !std::isalpha(set[2]);
        return new std::string(named ? std::string(set, 2) : "en");
    }();
    return *code;
}
}

Application::Application() { s_instance = this; }

Application::~Application() {
    if (s_instance == this) s_instance = nullptr;
}

Application* Application::getInstance() { return s_instance; }
std::string Application::getCurrentLanguage() { return language(); }
void Application::setCurrentLanguage(const std::string& code) { language() = code; }

}
