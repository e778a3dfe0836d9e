#include "Classes/Ext/feedback.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/texts.h"

namespace game {

void showHint(const std::string& text) { CCCommonUtils::flyHint("", "", text); }

void flyHintById(const std::string& textId) { showHint(lang(textId)); }

void playSound(const std::string& name) { SoundController::sharedSound()->playEffects(name); }

void playTapSound() { playSound("ui_confirm"); }

bool isBlank(const std::string& text) { return text.find_first_not_of(" \r\n") == std::string::npos; }

static void warnAboutMessage(const std::string& reason) {
    // Move the scene back to its normal place first. It may still be moved up for the keyboard, and the hint would then be outside the
    // screen.
    if (Scene* scene = Director::getInstance()->getRunningScene()) scene->setPositionY(0);
    CCCommonUtils::flyHint("icon_Chat.png", lang(texts::messages), reason);
}

bool warnIfBlank(const std::string& text) {
    if (!isBlank(text)) return false;
    warnAboutMessage(lang(texts::writeSomethingFirst));
    return true;
}

bool warnIfTooLong(const std::string& text, int mostCharacters) {
    if (utf8::length(text) <= static_cast<std::size_t>(mostCharacters)) return false;
    warnAboutMessage(lang("client.messageTooLong", CC_CMDITOA(mostCharacters)));
    return true;
}

}
