#pragma once

class DseBanUserChat;
class DseChatRecord;
class DsePushChat;

namespace game {

/// New lines.
class ChatReceive {
public:
    static void handleResponse(const DsePushChat& push);
};

/// Older lines of the channel that was asked for.
class ChatRecordReceive {
public:
    static void handleResponse(const DseChatRecord& reply);
};

/// A player whose lines are shown no more, or again.
class ChatBanReceive {
public:
    static void handleResponse(const DseBanUserChat& reply);
};

}
