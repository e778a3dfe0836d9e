/*
 * Ties the name "push.adreward" to a handler that, outside the tutorial, asks the popup controller
 * to show a confirmation.
 */
#include "Classes/receive/quests/AdRewardPush.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/net/PushBase.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
const PushEntry s_entry("push.adreward", &AdRewardPush::handleResponse);
}

void AdRewardPush::handleResponse(Dictionary* push) {
    if (!push || guide()->isInTutorial()) return;
    // The dialog is created inside the callback, when the popup controller runs it.
    popups()->showNotice([] { YesNoDialog::showConfirmCloseAllView(lang(texts::advertisementRewardArrived), lang(texts::ok)); });
}

}
