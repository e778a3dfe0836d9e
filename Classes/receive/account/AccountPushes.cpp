/*
 * Maps the names of account pushes to their handlers, which show a dialog, notify the screens or
 * update the player's data. Both pushes that end a session go through `endGame` and differ only in
 * the text. Handlers that read parameters do nothing if the push has none.
 */
#include "Classes/receive/account/AccountPushes.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/GameController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/lord/PlayerReceives.h"
#include "Classes/receive/namedPush.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {

// "push.user.update" needs the lambda because its handler takes the parameters rather than the
// whole push. "user.same" and "push.user.off" share one handler.
const PushEntry s_entries[] = {
    {"init", &PushInit::handleResponse},
    {"init.error", &PushInitError::handleResponse},
    {"push.user.off", &PushUserOff::handleResponse},
    {"user.same", &PushUserOff::handleResponse},
    {"push.user.gm.off", &PushUserGmOff::handleResponse},
    {"push.bs", &EmailConfirmPush::handleResponse},
    {"push.picVer.update", &CustomPicPush::handleResponse},
    {"push.user.update", [](Dictionary* push) { UserDataUpdatePush::handleResponse(paramsOf(push)); }},
    {"player.info", &PlayerInfoPush::handleResponse},
};

constexpr int lastVersionInReview = 3000000;

void endGame(const std::string& message) {
    // Pausing first stops the scheduled updates while the dialog waits. The dialog's callback
    // quits the game.
    Director::getInstance()->pause();
    YesNoDialog::showVariableTitle(message, Callback::create(GameController::getInstance(), &GameController::quitGame), lang(texts::ok),
                                   true);
    DoubleTapGuard::protectDialog();
}
}

void PushInitError::handleResponse(Dictionary*) { post("LoginInitError"); }

void PushUserOff::handleResponse(Dictionary*) { endGame(lang(texts::loggedInElsewhere)); }

void PushUserGmOff::handleResponse(Dictionary*) { endGame(lang(texts::connectionLost)); }

void EmailConfirmPush::handleResponse(Dictionary* push) {
    if (!paramsOf(push)) return;
    // The flag is stored before the notification, so that screens which respond to it already read
    // 1.
    defaults()->setIntegerForKey("email_Confirm", 1);
    defaults()->flush();
    post("UserBindOK");
}

void CustomPicPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    PlayerInfo& player = data()->playerInfo;
    // Without the test of "uid", a push about another player would change this player's picture
    // version.
    if (!params || !params->has("picVer") || params->stringForKey("uid") != player.uid) return;
    player.picVer = params->intForKey("picVer");
    // The new version is stored in any case, but the hint and the notifications follow only above
    // the limit: 3000000 stays silent, 3000001 does not.
    if (player.picVer <= lastVersionInReview) return;
    flyHintById(texts::photoNotAccepted);
    postAll({"msg_change_player_pic", "MSG_UPLOADIMAGE_BACK"});
}

void PlayerInfoPush::handleResponse(Dictionary* push) {
    Dictionary* params = paramsOf(push);
    if (!params) return;
    data()->playerInfo.updateInfo(params);
    // The data is updated even if the HUD does not exist yet; only the redraw depends on it.
    if (UIComponent::exists()) hud()->setUserData();
}

}
