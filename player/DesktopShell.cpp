/*
 * Answers on a desktop, with the help of SDL, the calls that the game makes to its phone shell.
 * installDesktopShell registers a function for each pair of type and method name, and a later call
 * from the game runs that function with its list of arguments. Constant texts such as the language
 * are worked out once, at registration; the device id, the channel and the clipboard are looked up
 * at each call. showUnsaved works apart from this table and brings a message to the main thread.
 */
#include "player/DesktopShell.h"

#include <SDL.h>

#include <cctype>
#include <cstdlib>
#include <random>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/Shell.h"
#include "engine/device/UserDefaults.h"
#include "engine/run/Director.h"
#include "player/DesktopSocial.h"

using engine::Shell;
using engine::ShellValue;
using Arguments = std::vector<ShellValue>;

namespace {
constexpr const char* device = "org/lumo/ext/Device";
constexpr const char* services = "org/lumo/ext/CppCallJava";

// Reads only the first argument. With no arguments, or with a first one that is not a string, the
// result is an empty text instead of an exception.
std::string textOf(const Arguments& arguments) {
    auto* text = arguments.empty() ? nullptr : std::get_if<std::string>(&arguments.front());
    return text ? *text : "";
}

/// Returns the device id. It is created at the first start and stored, because the game's account belongs to it.
std::string deviceId() {
    engine::UserDefaults* defaults = engine::UserDefaults::sharedUserDefault();
    std::string id = defaults->getStringForKey("desktop_device");
    if (!id.empty()) return id;
    std::random_device random;
    // The numbers are joined without padding, so the length varies: 7, 12345678, 90 and 5 give
    // 712345678905.
    for (int i = 0; i < 4; ++i) id += std::to_string(random() % 100000000);
    defaults->setStringForKey("desktop_device", id);
    defaults->flush();
    return id;
}

/// Returns the system's language as two letters.
std::string language() {
    const char* set = std::getenv("LANG");
    // Each test guards the next one: a text that ends early stops the chain before a character
    // past its end is read. de_DE.UTF-8 gives de, while C and POSIX give en.
    const bool isNamed = set && std::isalpha(set[0]) && std::isalpha(set[1]) && !std::isalpha(set[2]);
    return isNamed ? std::string(set, 2) : "en";
}

ShellValue openPage(const Arguments& arguments) {
    const std::string address = textOf(arguments);
    if (address.compare(0, 7, "http://") == 0 || address.compare(0, 8, "https://") == 0) SDL_OpenURL(address.c_str());
    return {};
}

/// Replaces the phone's camera and album: delivers the photo that the command line names, or else a picture from the game's data.
ShellValue pickPhoto(const Arguments&) {
    game::post("MSG_GetHeadImgUrl", engine::String::create(game::Settings::get("photo", "General/General_1.png")));
    return {};
}
}

void installDesktopShell() {
    auto answer = [](const char* type, const char* method, const std::string& text) {
        Shell::setFunction(type, method, [text](const Arguments&) { return text; });
    };
    installDesktopSocial();
    answer(device, "getLanguage", language());
    answer(device, "getVersionName", "1.0.0");
    answer(device, "getVersionCode", "1");
    Shell::setFunction(services, "getPublishChannelId",
                       [](const Arguments&) { return game::Settings::get("channel", game::channels::googlePlay); });
    Shell::setFunction(device, "getUid", [](const Arguments&) { return deviceId(); });
    Shell::setFunction(device, "hasEnoughSpace", [](const Arguments&) { return true; });
    Shell::setFunction(device, "showWebView", openPage);
    Shell::setFunction(services, "onUploadPhoto", pickPhoto);
    Shell::setFunction(services, "gotoMarket", openPage);
    Shell::setFunction(device, "clipboardSetText", [](const Arguments& arguments) {
        SDL_SetClipboardText(textOf(arguments).c_str());
        return ShellValue();
    });
    Shell::setFunction(device, "clipboardGetText", [](const Arguments&) {
        char* text = SDL_GetClipboardText();
        // The copy must come before SDL_free, because SDL leaves the buffer to the caller and it
        // is gone afterwards.
        const std::string copy = text ? text : "";
        SDL_free(text);
        return ShellValue(copy);
    });
}

void showUnsaved(const std::string& path) {
    // The task keeps its own copy of the path, since the caller's string may be gone when it runs.
    // The text is looked up inside the task, thus on the main thread.
    engine::Director::getInstance()->performOnMainThread(
        [path] { game::popups()->showNotice([text = game::lang("client.notSaved", path)] { game::YesNoDialog::showYesDialog(text); }); });
}
