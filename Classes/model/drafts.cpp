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

std::string drafts::pageOfChat(int channel, const std::string& boardId) { return "chat." + std::to_string(channel) + "." + boardId; }

}
