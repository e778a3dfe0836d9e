#pragma once

namespace engine {
class Dictionary;
}

namespace game {

class MailInfo;

namespace mailContents {
/// Reads what has come for a mail that is here, as its kind wants it.
void read(MailInfo& mail, engine::Dictionary* contents);
}

}
