/*
 * Passes news about the connection on to the game's popups and hints. Callers reach the methods
 * through `shared`, which returns the replacement set by `use` or else the one normal object. The
 * two dialogs with a button are also kept above other popups.
 */
#include "Classes/net/ConnectionDialogs.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/guiExt/FlySystemUpdateHint.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"

namespace game {

namespace {
// Not owned: whoever calls `use` must keep the object alive until another one or null is set.
ConnectionDialogs* s_other = nullptr;

void keepOnTop(YesNoDialog* dialog) {
    if (!dialog) return;
    dialog->keepOnTop();
    DoubleTapGuard::protectDialog();
}
}

ConnectionDialogs* ConnectionDialogs::shared() {
    static ConnectionDialogs product;
    return s_other ? s_other : &product;
}

void ConnectionDialogs::use(ConnectionDialogs* other) { s_other = other; }

void ConnectionDialogs::offerReconnect(Callback* reconnect) {
    keepOnTop(YesNoDialog::showVariableTitle(lang(texts::connectionLost), reconnect, lang(texts::ok)));
}

// `textId` is looked up with `lang`, whereas `tell` takes a finished text.
void ConnectionDialogs::endGame(const std::string& textId) {
    Callback* quit = Callback::create(GameController::getInstance(), &GameController::quitGame);
    keepOnTop(YesNoDialog::showVariableTitle(lang(textId), quit, lang(texts::ok), true));
}

bool ConnectionDialogs::isQuestionOpen() const {
    // A question hidden by the "city destroyed" screen cannot be answered, so it does not count as open.
    return popups()->getKeptOnTop() || (!CityCrashView::isShown() && dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView()));
}

void ConnectionDialogs::tell(const std::string& text) { CCCommonUtils::flyText(text); }

// `minutes` only appears in the text, and the hint gets `time` separately, so the caller must make
// the two agree.
void ConnectionDialogs::announceStop(double time, int minutes) {
    CCCommonUtils::flySystemUpdateHint(time, false, lang(texts::serverOfflineInMinutes, std::to_string(minutes)), FLY_HINT_SERVER_STOP, "");
}

}
