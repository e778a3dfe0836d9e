#pragma once

class DseMailOpt;
class DseMailPush;

namespace game {

/// Answers to the mail's requests.
class MailOptReceive {
public:
    static void handleResponse(const DseMailOpt& reply, int index);
};

/// A mail that has come just now.
class MailPushReceive {
public:
    static void handleResponse(const DseMailPush& push);
};

}
