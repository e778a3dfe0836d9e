#pragma once

class DseMailOpt;
class DseMailPush;

namespace engine {
class Dictionary;
class Object;
}

namespace game {

/// Handler for the replies to mail requests.
class MailOptReceive {
public:
    static void handleResponse(const DseMailOpt& reply, int index);

private:
    static engine::Object* playerOrAllianceMailBack(const DseMailOpt& reply);
    static engine::Object* getMailListBack(const DseMailOpt& reply);
    static engine::Object* openMailBack(const DseMailOpt& reply);
    static engine::Object* OpenAllianceMailBack(const DseMailOpt& reply);
    static engine::Object* openDialogMailBack(const DseMailOpt& reply);
    static engine::Object* getReportBack(const DseMailOpt& reply);
    static engine::Object* markReadBack(const DseMailOpt& reply);
    static engine::Object* getMailRewardBack(const DseMailOpt& reply);
    static engine::Object* deleteMailBack(const DseMailOpt& reply);
    static engine::Object* deleteAllBack(const DseMailOpt& reply);
};

/// Handler for new mails that arrive as wire messages.
class MailPushReceive {
public:
    static void handleResponse(const DseMailPush& push);
};

/// Stores a new mail, whether it arrived as a wire message or as a named event.
class MailPush {
public:
    static void handleResponse(engine::Dictionary* mail);
};

}
