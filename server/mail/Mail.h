#pragma once

#include <array>
#include <map>

class ExMail;

namespace server {

struct PlayerState;

/// What waits for a new lord.
std::map<int, ExMail> firstMails();
/// Conversations, reports and notices, as the inbox groups them.
std::array<int, 3> unreadMails(const PlayerState& player);

}
