#pragma once

#include <string>

namespace game::drafts {

/// What the player has typed on a page and not sent. It outlives the page, which closes when he looks at another app.
std::string get(const std::string& page);
void keep(const std::string& page, const std::string& text);
/// Each channel of the chat is a page of its own, and so is each alliance's message board.
std::string pageOfChat(int channel, const std::string& boardId);

}
