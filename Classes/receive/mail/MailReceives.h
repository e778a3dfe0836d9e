#pragma once

class DseMailOpt;
class DseMailPush;

namespace engine {
class Dictionary;
class Object;
}

namespace game {

/// Answers to the mail's requests.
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

/// A mail that has come just now.
class MailPushReceive {
public:
    static void handleResponse(const DseMailPush& push);
};

/// Files a new mail, however it came.
class MailPush {
public:
    static void handleResponse(engine::Dictionary* mail);
};

}
