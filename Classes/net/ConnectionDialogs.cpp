#include "Classes/net/ConnectionDialogs.h"

#include "Classes/app/notBuilt.h"
#include "Classes/engine.h"

namespace game {

namespace {
ConnectionDialogs* s_other = nullptr;
}

ConnectionDialogs* ConnectionDialogs::shared() {
    static ConnectionDialogs product;
    return s_other ? s_other : &product;
}

void ConnectionDialogs::use(ConnectionDialogs* other) { s_other = other; }

void ConnectionDialogs::offerReconnect(Callback*) { notBuilt("YesNoDialog E100005"); }

void ConnectionDialogs::endGame(const std::string& textId) { notBuilt("YesNoDialog " + textId); }

bool ConnectionDialogs::isQuestionOpen() const { return false; }

void ConnectionDialogs::tell(const std::string& text) { log::warning("%s", text.c_str()); }

void ConnectionDialogs::announceStop(double, int) { notBuilt("flySystemUpdateHint 105324"); }

}
