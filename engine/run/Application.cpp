/*
 * Keeps a pointer to the most recently constructed application object, and a language code that
 * does not depend on any such object.
 */
#include "engine/run/Application.h"

namespace engine {

namespace {
Application* s_instance = nullptr;

std::string& language() {
    static auto* code = new std::string("en");
    return *code;
}
}

Application::Application() { s_instance = this; }

Application::~Application() {
    // A newer object may have registered itself meanwhile; its pointer must stay.
    if (s_instance == this) s_instance = nullptr;
}

Application* Application::getInstance() { return s_instance; }
std::string Application::getCurrentLanguage() { return language(); }
void Application::setCurrentLanguage(const std::string& code) { language() = code; }

}
