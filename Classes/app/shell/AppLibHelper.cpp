/*
 * Passes the player's progress and payments to static Java methods of the Android shell, and reads
 * the legal texts from local files. An init step takes the main building's level, reports it if it
 * is new on this device, and submits it as a score. The last level seen is kept in the user
 * defaults, so repeats are recognised after a restart.
 */
#include "Classes/app/shell/AppLibHelper.h"

#include <sstream>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
const std::string trackers = "com/dro/vek/jni/Jni", social = "com/dro/vek/sns/FBUtil";
// A JNI signature: two strings in, nothing returned. It must match the Java method exactly, or the
// method isn't found.
const std::string twoTexts = "(Ljava/lang/String;Ljava/lang/String;)V";
constexpr int trackedLevel = 6, termsOfService = 1;

void reportCityLevel(Dictionary*) {
    const int level = buildings()->getMainCityLv();
    AppLibHelper::fbEventMainBuildingLevel(level);
    AppLibHelper::updatePlatformScore(level);
}
// A static object, so the step is registered during start-up without a call from elsewhere.
const InitStepEntry s_step(26, &reportCityLevel);
}

void AppLibHelper::sendPayLog(const std::string& amount, const std::string& itemId) {
    Shell::call(trackers, "sendPayLog", twoTexts, {amount, itemId});
}

void AppLibHelper::sendAdjustTrack(const std::string& event) { Shell::call(trackers, "trackEvent", "(Ljava/lang/String;)V", {event}); }

void AppLibHelper::updatePlatformScore(int score) {
    if (data()->isGoogle()) Shell::call("com/dro/vek/util/MyGooglePlusUtil", "submitScore", "(I)V", {score});
}

void AppLibHelper::fbEventCompletedRegistration() { Shell::call(social, "fbEventCompletedRegistration", "()V"); }

void AppLibHelper::fbEventCompletedTutorial() { Shell::call(social, "fbEventCompletedTutorial", "()V"); }

void AppLibHelper::fbEventAchievedLevel(int level) { Shell::call(social, "fbEventAchievedLevel", "(I)V", {level}); }

void AppLibHelper::fbEventPurchase(const std::string& first, const std::string& second) {
    Shell::call(social, "fbEventPurchase", twoTexts, {first, second});
}

void AppLibHelper::fbEventMainBuildingLevel(int level) {
    const int reported = defaults()->getIntegerForKey("catch_mb_level");
    // Stored before the test, so a level that is not reported still becomes the basis for the next
    // one. With nothing stored, level 5 is only saved; level 6 is then reported and also tracked.
    defaults()->setIntegerForKey("catch_mb_level", level);
    // Report each level only once. If the first level that this device sees is above 1, do not report it: another device has already done
    // so.
    if (reported ? level == reported : level != 1) return;
    fbEventAchievedLevel(level);
    if (level == trackedLevel) sendAdjustTrack("reach_level_6");
}

std::vector<std::string> AppLibHelper::getServiceTerms(int kind) {
    std::string text;
    // Every kind except 1 gives the privacy policy. An empty text gives an empty list.
    Files::shared()->read(kind == termsOfService ? "local/terms_of_service.txt" : "local/privacy_policy.txt", text);
    std::istringstream file(text);
    std::vector<std::string> lines;
    for (std::string line; std::getline(file, line);) lines.push_back(line);
    return lines;
}

}
