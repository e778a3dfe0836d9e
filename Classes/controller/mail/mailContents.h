#pragma once

namespace engine {
class Dictionary;
}

namespace game {

class MailInfo;

namespace mailContents {
/// Decodes received contents into the mail, according to the mail's type.
void read(MailInfo& mail, engine::Dictionary* contents);
}

}
