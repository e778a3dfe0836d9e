/*
 * Tracks one alliance research and its share in the common totals, research()->allianceEffects.
 * The constructor takes the fixed values of a row, SetInfoFromServer loads the donation offers and
 * optionally the progress, and UpdatePushInfo applies a later change. Of these, only
 * UpdatePushInfo adjusts the totals; the other ways of changing para2 leave them alone.
 */
#include "Classes/model/lord/AllianceScienceInfo.h"

#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/lord/numbersIn.h"

namespace game {

AllianceScienceInfo::AllianceScienceInfo(Dictionary* row)
    : id(row->intForKey("id")),
      name(row->stringForKey("name")),
      description(row->stringForKey("description")),
      icon(row->stringForKey("icon")),
      floor(row->intForKey("floor")),
      donate(row->intForKey("donate")),
      points(row->intForKey("points")),
      maxLevel(row->intForKey("max_lv")),
      hide(row->intForKey("hide")) {}

void AllianceScienceInfo::SetInfoFromServer(Dictionary* data, bool onlyDonation) {
    const std::pair<const char*, int*> offers[] = {{"highRes", &highRes},
                                                   {"highNum", &highNum},
                                                   {"highContribute", &highContribute},
                                                   {"highProgress", &highProgress},
                                                   {"midRes", &midRes},
                                                   {"midNum", &midNum},
                                                   {"midContribute", &midContribute},
                                                   {"midProgress", &midProgress},
                                                   {"lowRes", &lowRes},
                                                   {"lowNum", &lowNum},
                                                   {"lowContribute", &lowContribute},
                                                   {"lowProgress", &lowProgress},
                                                   {"midAvailable", &midAvailable},
                                                   {"highAvailable", &highAvailable}};
    // A missing key sets its value to 0, so no part of an earlier offer survives.
    for (const auto& [key, value] : offers) *value = data->intForKey(key);
    if (!onlyDonation) takeProgress(data);
}

void AllianceScienceInfo::UpdatePushInfo(Dictionary* data) {
    // After a log-in, the ids of the effects are unknown until the first notification.
    if (para1.empty()) para1 = data->stringForKey("para1");
    // The old para2 is taken as already included in the totals, so only the difference is added: a
    // change from 5 to 7.5 adds 2.5 to each effect. This must happen before takeProgress
    // overwrites para2.
    if (data->stringForKey("para2") != para2) addToEffects(static_cast<float>(data->doubleForKey("para2") - text::toDouble(para2)));
    takeProgress(data);
}

void AllianceScienceInfo::takeProgress(const Dictionary* data) {
    level = data->intForKey("level");
    currentProgress = data->intForKey("currentPro");
    neededProgress = data->intForKey("needPro");
    star = data->intForKey("star");
    // A time that is missing or 0 keeps the earlier one, unlike the other fields here, which are
    // overwritten in any case.
    if (data->intForKey("startTime") > 0) startTime = data->intForKey("startTime");
    if (data->intForKey("finishTime") > 0) finishTime = data->intForKey("finishTime");
    para1 = data->stringForKey("para1");
    para2 = data->stringForKey("para2");
    nextPara2 = data->stringForKey("nextPara2");
}

void AllianceScienceInfo::addToEffects(float value) const {
    // With para1 "101;102", the value is added to both totals. A negative value takes a bonus
    // back.
    for (int effect : numbersIn(para1, ";")) research()->allianceEffects[effect] += value;
}

void AllianceScienceInfo::clearDonations() {
    // The value -1 keeps a cleared offer apart from one with resource number 0. midAvailable and
    // highAvailable are not reset.
    highRes = midRes = lowRes = noResource;
    highNum = midNum = lowNum = 0;
    highContribute = midContribute = lowContribute = 0;
    highProgress = midProgress = lowProgress = 0;
}

// The common totals are not reduced here. To withdraw the bonus, call addToEffects with the
// negated para2 beforehand, because it needs the ids in para1.
void AllianceScienceInfo::clearProgress() {
    clearDonations();
    level = star = currentProgress = neededProgress = startTime = finishTime = 0;
    para1 = para2 = nextPara2 = "";
}

}
