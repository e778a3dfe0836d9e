#include "Classes/controller/account/LogOut.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/UDPLogger.h"
#include "Classes/net/request/account.h"

namespace game {

namespace {
std::vector<void (*)()>& purges() {
    static std::vector<void (*)()> list;
    return list;
}

/// Replaces the global model, but keeps the values that do not depend on the player's account in the game.
void renewGlobalData() {
    const GlobalData* old = data();
    const int serverChoice = old->serverChoice, cityStyle = old->cityStyle;
    const bool isLoginStarted = old->isLoginStarted;
    std::string GlobalData::*const kept[] = {&GlobalData::gcmRegisterId, &GlobalData::fromCountry, &GlobalData::publishChannel,
                                             &GlobalData::clientVersion, &GlobalData::platformUid};
    std::vector<std::string> texts;
    for (auto member : kept) texts.push_back(old->*member);
    GlobalData::purgeData();

    data()->serverChoice = serverChoice;
    data()->cityStyle = cityStyle;
    data()->isLoginStarted = isLoginStarted;
    for (std::size_t i = 0; i < texts.size(); ++i) data()->*kept[i] = texts[i];
}

bool s_isLeaving = false;

void leave() {
    // Reset `s_isLeaving` only after closing the connection. Closing it fails the log-out request, whose handler calls `logOut` again: the
    // flag prevents a second log-out.
    NetManager::getInstance()->CloseConnect();
    s_isLeaving = false;
    UDPLogger::shared()->isEnabled = false;
    // Closing the open views must not open queued ones.
    popups()->setCanPush(false);
    // Leave the old scene before the model is replaced, because the city's nodes point into the model. Enter the loading scene after that,
    // because it writes to the new model.
    scenes()->clearLastScene(SCENE_ID_LOADING);
    scenes()->removeGUI();
    if (Layer* popups = scenes()->findLayerByLevel(2)) popups->setPositionY(0);
    for (auto purge : purges()) purge();
    GameController::purgeData();
    renewGlobalData();
    scenes()->gotoLoading();
}
}

PurgeAtLogOut::PurgeAtLogOut(void (*purge)()) { purges().push_back(purge); }

void logOut() {
    if (!s_isLeaving) Director::getInstance()->performOnMainThread(&leave);
    s_isLeaving = true;
}

void requestLogOut() {
    if (!NetManager::getInstance()->isConnected()) return logOut();
    request::logout(Outcome().blocking().failed(&logOut));
    GameController::getInstance()->logOutSoon();
}

}
