#include "Classes/model/drafts.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "engine/device/UserDefaults.h"

namespace game {

namespace {
std::string keyOf(const std::string& page) { return "draft." + data()->playerInfo.uid + "." + page; }
}

std::string drafts::get(const std::string& page) { return defaults()->getStringForKey(keyOf(page)); }

void drafts::keep(const std::string& page, const std::string& text) {
    UserDefaults* settings = defaults();
    if (text.empty())
        settings->removeKey(keyOf(page));
    else
        settings->setStringForKey(keyOf(page), text);
}

void drafts::change(const std::function<void()>& step) {
    post("draft.keep");
    step();
    post("draft.show");
}

void drafts::giveBack(const std::string& page, const std::string& text) {
    change([&] {
        const std::string typed = get(page);
        keep(page, text + (typed.empty() || typed.front() == ' ' ? "" : " ") + typed);
    });
}

void drafts::takeOut(const std::string& page, const std::string& text) {
    change([&] {
        const std::string typed = get(page);
        if (typed == text)
            keep(page, "");
        else if (typed.compare(0, text.size() + 1, text + " ") == 0)
            keep(page, typed.substr(text.size() + 1));
    });
}

std::string drafts::pageOfChat(int channel, const std::string& boardId) { return "chat." + std::to_string(channel) + "." + boardId; }

}
