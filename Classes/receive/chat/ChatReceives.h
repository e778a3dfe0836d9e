#pragma once

class DseBanUserChat;
class DseChatRecord;
class DsePushChat;

namespace game {

/// Handler for new chat messages.
class ChatReceive {
public:
    static void handleResponse(const DsePushChat& push);
};

/// Handler for a page of earlier chat messages.
class ChatRecordReceive {
public:
    static void handleResponse(const DseChatRecord& reply);
};

/// Handler for the reply to blocking or unblocking a player.
class ChatBanReceive {
public:
    static void handleResponse(const DseBanUserChat& reply);
};

}
