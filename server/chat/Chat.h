#pragma once

class DsePushChat;

namespace server {

/// What a client hears first: the latest lines of the kingdom.
DsePushChat latestChat();

}
