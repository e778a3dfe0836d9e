/*
 * Announces unavailable features, and lets a caller stop early when the shared `NetController` has
 * no answerer.
 */
#include "Classes/view/guiExt/comingSoon.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/net/NetController.h"

namespace game {

void sayComingSoon() { flyHintById(texts::availableLater); }

bool warnIfComingSoon() {
    const bool isAnswered = NetController::shared()->hasAnswerer();
    if (!isAnswered) sayComingSoon();
    return !isAnswered;
}

}
