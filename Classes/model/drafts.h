#pragma once

#include <string>

namespace game::drafts {

/// What the player has typed on a page and not sent. It outlives the page, which closes when he looks at another app.
std::string get(const std::string& page);
void keep(const std::string& page, const std::string& text);

}
