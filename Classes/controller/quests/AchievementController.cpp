/*
 * Keeps the player's achievements and medals, and reports achievements to Google Play. Of each
 * series of achievements, only one step is stored, under the key of the series, while `m_claimed`
 * collects the ids of all steps known to be claimed. Server updates pass through
 * updateAchievement, which decides whether a step replaces the stored one; medal levels can then
 * be derived from the stored steps. The report to Google Play needs the achievement list, so it
 * waits until takeList has run.
 */
#include "Classes/controller/quests/AchievementController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/command/quests/AchievementCommands.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Json.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
constexpr const char* gameService = "com/dro/vek/util/MyGooglePlusUtil";
// updateMyMedalInfo regards a medal as obtained from this level on.
constexpr int obtainedLevel = 3;

Ref<AchievementController> s_instance;
// Checks for an instance first, so that logging out does not create one.
const PurgeAtLogOut s_purge([] {
    if (s_instance) s_instance->purgeData();
});

std::vector<std::string> rowsOf(const char* table) {
    const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey(table);
    return rows ? rows->keys() : std::vector<std::string>();
}

// Returns the keys of the records that pass the test. Several getters below need just the count of
// the result.
template <class Records, class Test>
Array* keysOf(const Records& records, Test counts) {
    Array* keys = Array::create();
    for (const auto& [key, record] : records)
        if (counts(record)) keys->addObject(String::create(key));
    return keys;
}

/// Whether a step replaces the one that its series shows: the lowest unclaimed visible step or, if all are claimed, the highest.
bool replaces(const AchievementInfo& step, const AchievementInfo& shown) {
    // An invisible step never replaces another one, and a visible step always replaces an
    // invisible one.
    if (!step.isVisible || !shown.isVisible) return step.isVisible;
    const bool isShownClaimed = shown.state == AchievementInfo::Claimed;
    if (step.state == AchievementInfo::Claimed) return isShownClaimed && step.showLevel >= shown.showLevel;
    // If unclaimed step 3 is shown, unclaimed step 2 replaces it but step 4 does not. If the shown
    // step is claimed, any visible unclaimed step replaces it.
    return isShownClaimed || step.showLevel < shown.showLevel;
}

// Starts with all medals of the table, so the result also contains those not yet obtained. Entries
// with an id that the table lacks are ignored.
std::map<std::string, MedalInfo> medalsWith(const Array* obtained) {
    std::map<std::string, MedalInfo> medals;
    for (const std::string& id : rowsOf("medal")) medals[id].initData(id);
    for (unsigned i = 0; obtained && i < obtained->count(); ++i) {
        const Dictionary* entry = obtained->dictAt(i);
        const auto medal = entry ? medals.find(entry->stringForKey("id")) : medals.end();
        if (medal == medals.end()) continue;
        medal->second.level = entry->intForKey("level");
        medal->second.isObtained = true;
    }
    return medals;
}
}

AchievementController* AchievementController::getInstance() {
    if (!s_instance) {
        s_instance = adopt(new AchievementController);
        // Registered once, together with the instance. purgeData only empties the instance, so the
        // observer survives a logout.
        news()->addObserver(s_instance.get(), &AchievementController::postCompleteAchievement, "onResponsed3rdPlatform");
    }
    return s_instance;
}

void AchievementController::purgeData() {
    achievements.clear();
    myMedals.clear();
    otherMedals.clear();
    m_claimed.clear();
    // Without a list, a report to Google Play is postponed until the next one arrives.
    m_hasList = false;
    m_isFirstOpen = true;
}

// Getters

std::string AchievementController::getKeyByItemId(const std::string& id) const { return CCCommonUtils::getPropById(id, "series"); }

// Returns the keys of the series, not the ids of their steps.
Array* AchievementController::getVisbleAchievement() const {
    return keysOf(achievements, [](const AchievementInfo& step) { return step.isVisible; });
}

// Counts the series whose shown step is complete but not yet claimed.
int AchievementController::getRewardAchieve() const {
    return keysOf(achievements, [](const AchievementInfo& step) { return step.state == AchievementInfo::Complete; })->count();
}

// The share of all steps that are claimed or wait for their reward. With 40 steps in the table, 16
// claimed and 4 waiting, the result is 20 / 40 = 0.5. It is limited to 1, and is 0 if the table is
// empty.
float AchievementController::getAchieveProgress() const {
    const size_t all = rowsOf("achievement").size();
    return all ? static_cast<float>(std::min(getRewardAchieve() + m_claimed.size(), all)) / all : 0;
}

Array* AchievementController::getMyMedalInfo() const {
    return keysOf(myMedals, [](const MedalInfo& medal) { return medal.id > 0; });
}

Array* AchievementController::getOtherMedalInfo() const {
    return keysOf(otherMedals, [](const MedalInfo&) { return true; });
}

int AchievementController::getMedalComCnt() const {
    return keysOf(myMedals, [](const MedalInfo& medal) { return medal.isObtained; })->count();
}

std::string AchievementController::getMedalIconName(const std::string& id, int) const {
    return id.empty() ? "" : CCCommonUtils::getPropById(id, "icon_main") + ".png";
}

// Leaves `colors` empty if the player has no record of the medal.
void AchievementController::getMedalIconColor(const std::string& id, std::map<int, std::vector<float>>& colors) const {
    static const std::map<int, std::vector<float>> styles[] = {
        {{1, {255, 100, 0, 100, 0, 0, 0, 0}}, {2, {200, 50, 0, 100, 5, 0, 10, 0}}},
        {{1, {0, 150, 255, 100, 0, 0, 5, 0}}, {2, {0, 150, 255, 100, 0, 0, 5, 0}}},
        {{1, {100, 50, 255, 100, 0, 0, 0, 0}}, {2, {55, 35, 255, 100, 0, 0, 10, 0}}}};
    colors.clear();
    const auto medal = myMedals.find(id);
    if (medal == myMedals.end()) return;
    const int style = medal->second.colorStyle;
    // Styles other than 1 and 2 use the first entry. This assignment copies the entry, so the
    // division below does not alter the shared table.
    colors = styles[style == 1 || style == 2 ? style : 0];
    for (auto& [number, color] : colors)
        for (float& share : color) share /= 255;
}

// Updates from the server

void AchievementController::takeList(const Array* list) {
    // Must be set before the report, which would otherwise be postponed again.
    m_hasList = true;
    updateAchievement(list);
    if (m_isReportPending) postCompleteAchievementToGoogle();
}

// Merges one step into its series. A row whose id belongs to no series is ignored.
void AchievementController::updateAchievement(const Dictionary* row, bool notify) {
    const std::string id = row ? row->stringForKey("id") : "", series = getKeyByItemId(id);
    if (series.empty()) return;
    const auto shown = achievements.find(series);
    const bool isKnown = shown != achievements.end(), isSame = isKnown && shown->second.id == id;
    // An update of the shown step builds on the stored record; a different step starts from an
    // empty one.
    AchievementInfo step = isSame ? shown->second : AchievementInfo();
    step.updateData(row);
    // Recorded before the step can be rejected, because claimed steps count for the progress and
    // the report even if their series shows another one.
    if (step.state == AchievementInfo::Claimed) m_claimed.insert(id);
    if (isKnown && !isSame && !replaces(step, shown->second)) return;
    achievements[series] = step;
    if (notify) post("achievementStateChange");
}

void AchievementController::updateAchievement(const Array* steps) {
    // The single updates stay silent, so that observers get one event for the whole list.
    for (unsigned i = 0; steps && i < steps->count(); ++i) updateAchievement(steps->dictAt(i), false);
    post("achievementStateChange");
}

// The order matters: the shown step must be claimed before `next` is merged. If step 2 were still
// unclaimed, replaces() would reject step 3 because of its higher level. The medals come last, as
// they are derived from the step that is then shown.
void AchievementController::markClaimed(const std::string& id, const Dictionary* next) {
    if (const auto shown = achievements.find(getKeyByItemId(id)); shown != achievements.end())
        shown->second.state = AchievementInfo::Claimed;
    m_claimed.insert(id);
    updateAchievement(next, false);
    post("achievementStateChange");
    updateMyMedalInfo();
}

void AchievementController::refreshAllAchievementVisibleFlag() {
    bool hasChanged = false;
    // The operator |= does not short-circuit, so each step is refreshed even after a change has
    // been found.
    for (auto& [series, step] : achievements) hasChanged |= step.refreshVisibleFlag();
    if (hasChanged) post("achievementVisibleChange");
}

void AchievementController::initMedalInfo(const Array* medals) {
    myMedals = medalsWith(medals);
    // Without a list from the server, the levels are derived from the achievements.
    if (!medals) updateMyMedalInfo();
}

void AchievementController::updateMyMedalInfo() {
    for (const auto& [series, step] : achievements) {
        const auto [entry, isNew] = myMedals.try_emplace(step.medal);
        MedalInfo& medal = entry->second;
        if (isNew) medal.initData(step.medal);
        // An unclaimed step proves only the level below it: step 3 gives level 2 while unclaimed
        // and level 3 once claimed. The maximum keeps a higher level that is already known.
        medal.level = std::max(medal.level, step.state == AchievementInfo::Claimed ? step.level : step.level - 1);
        if (medal.level >= obtainedLevel) medal.isObtained = true;
    }
    post("ACHIEVEMENT_MEDAL_GET");
}

void AchievementController::getOtherMedalInfo(const Array* medals) { otherMedals = medalsWith(medals); }

// Requests

void AchievementController::getDataFromServer() { (new AchieveGetCommand)->sendAndRelease(); }

void AchievementController::getMedalDataFormServer() { (new MedalInitCommand)->sendAndRelease(); }

void AchievementController::firstOpenPopup() {
    // Sends the command at the first opening only, until purgeData resets the flag.
    if (std::exchange(m_isFirstOpen, false)) (new AchieveFindCmd)->sendAndRelease();
}

void AchievementController::changePlayerMedalId() { (new MedalSaveCommand(data()->medal))->sendAndRelease(); }

// Reports the step to Google Play along with the request, without waiting for the server's answer.
void AchievementController::getReward(const std::string& id) {
    doWhenComplete(id);
    (new AchieveGetRewardCommand(id))->sendAndRelease();
}

// Achievements on Google Play

void AchievementController::doWhenComplete(const std::string& id) {
    if (data()->isGoogle())
        Shell::call(gameService, "unlockAchievements", "(Ljava/lang/String;)V", {CCCommonUtils::getPropById(id, "gp_id")});
}

void AchievementController::doOpenGooglePlay() {
    if (data()->isGoogle()) Shell::call(gameService, "openLeaderBoards", "()V");
}

void AchievementController::doOpenGooglePlayAchievement() {
    if (data()->isGoogle()) Shell::call(gameService, "openAchievements", "()V");
}

// Without the achievement list, this only notes that a report is due, and takeList calls it again.
// Otherwise it sends the level of the main city and each claimed step.
void AchievementController::postCompleteAchievementToGoogle() {
    m_isReportPending = !m_hasList;
    if (m_isReportPending) return;
    AppLibHelper::updatePlatformScore(buildings()->getMainCityLv());
    for (const std::string& id : m_claimed) doWhenComplete(id);
}

void AchievementController::postCompleteAchievement(Object* message) {
    const auto* json = dynamic_cast<String*>(message);
    // Other objects and other messages are ignored: the cast yields null for anything but a
    // String, and only the Google login starts a report.
    if (json && Json::parse(json->text()).getString("msgId") == "login_sucess_google") postCompleteAchievementToGoogle();
}

}
