#pragma once

#include "Classes/engine.h"

namespace game {

/// Unread and all mails of each kind.
class MailCountObj : public Object {
public:
};

}
