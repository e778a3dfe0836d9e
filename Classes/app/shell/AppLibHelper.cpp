#include "Classes/app/shell/AppLibHelper.h"

#include "engine/device/Shell.h"
#include "engine/device/UserDefaults.h"

namespace game {

void AppLibHelper::fbEventMainBuildingLevel(int level) {
    engine::UserDefaults* defaults = engine::UserDefaults::sharedUserDefault();
    const int reported = defaults->getIntegerForKey("catch_mb_level");
    defaults->setIntegerForKey("catch_mb_level", level);
    // An account that is already high when it comes to a new device has been reported elsewhere.
    if (reported ? level == reported : level != 1) return;
    engine::Shell::call("com/dro/vek/sns/FBUtil", "fbEventAchievedLevel", "(I)V", {level});
    if (level == 6) engine::Shell::call("com/dro/vek/jni/Jni", "trackEvent", "(Ljava/lang/String;)V", {std::string("reach_level_6")});
}

void AppLibHelper::sendPayLog(const std::string& amount, const std::string& itemId) {
    engine::Shell::call("com/dro/vek/jni/Jni", "sendPayLog", "(Ljava/lang/String;Ljava/lang/String;)V", {amount, itemId});
}

}
