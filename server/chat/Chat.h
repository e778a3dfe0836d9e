#pragma once

class DsePushChat;

namespace server {

struct Realm;

/// What a client hears first: the latest lines of the kingdom.
DsePushChat latestChat(Realm& realm);

}
