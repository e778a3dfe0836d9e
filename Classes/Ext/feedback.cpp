#include "Classes/Ext/feedback.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/SoundController.h"

namespace game {

void flyHintById(const std::string& textId) { CCCommonUtils::flyHint("", "", lang(textId)); }

void playTapSound() { SoundController::sharedSound()->playEffects("ui_confirm"); }

}
