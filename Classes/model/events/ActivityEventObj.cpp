#include "Classes/model/events/ActivityEventObj.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
void takeList(const Dictionary* data, const std::string& key, Ref<Array>& list) {
    if (Array* present = data->arrayForKey(key)) list = present;
}

void takePicture(const Dictionary* data, const std::string& key, const char* usual, std::string& picture) {
    picture = data->has(key) ? data->stringForKey(key) : usual;
}
}

void ActivityEventObj::parse(const Dictionary* data) {
    if (!data) return;
    const std::pair<const char*, int*> numbers[] = {{"startTime", &startTime}, {"endTime", &endTime}, {"scorePanel", &scorePanel},
                                                    {"name", &nameId},         {"loopNum", &loopNum}, {"panelType", &panelType},
                                                    {"rank", &rank},           {"score", &score}};
    for (const auto& [key, member] : numbers) take(data, key, *member);
    take(data, "id", id);
    take(data, "exchange", exchange);
    take(data, "rewardRank", rewardRank);
    if (data->has("name")) name = lang(data->stringForKey("name"));

    const std::pair<const char*, std::string*> attributes[] = {{"desc", &descDia},          {"desc_info", &desc_info},
                                                               {"activityid", &activityid}, {"Advertise_pic", &Advertise_pic},
                                                               {"story", &story},           {"num", &num},
                                                               {"events", &events},         {"edge", &edge},
                                                               {"stage", &stage},           {"reward", &staticReward},
                                                               {"rank", &staticRank},       {"rank_reward", &rank_reward}};
    for (const auto& [key, member] : attributes) *member = CCCommonUtils::getPropById(id, key);
    desc = lang(descDia);
    sort = text::toInt(CCCommonUtils::getPropById(id, "sort"));

    takeList(data, "rewardLst", rankRewards);
    takeList(data, "reward", stageRewards);
    takeList(data, "rankLst", rankList);
    takeList(data, "rankLstData", rankHistory);
    takePicture(data, "actIcon", "huodong_icon_jianzao", actIcon);
    takePicture(data, "actPopImage", "huodong_bg_01.png", actPopImage);
    takePicture(data, "actBgPic", "huodong_bg_01.png", actBgPic);

    const Array* list = data->arrayForKey("listAct");
    if (!list) return;
    phases.clear();
    for (unsigned i = 0; i < list->count(); ++i)
        if (const Dictionary* phase = list->dictAt(i)) phases.push_back(adopt(new ActivityEventObj(phase)));
}

int ActivityEventObj::getCurrentLevelActivity() const {
    const int now = GlobalData::shared()->getWorldTime();
    if (now < startTime) return 0;
    const auto running = std::find_if(phases.begin(), phases.end(), [now](const Ref<ActivityEventObj>& phase) {
        return phase->startTime <= now && now <= phase->endTime;
    });
    const int passed = static_cast<int>(running - phases.begin());
    return std::min(passed + 1, static_cast<int>(phases.size()));
}

std::string ActivityEventObj::getEventIdString() const {
    const int phase = getCurrentLevelActivity();
    if (!phase) return "";
    const Dictionary* rules = CCRapidXMLParser::getInstance()->getGroupByKey("activity_score");
    std::multimap<int, std::string> ordered;
    for (const std::string& rule : rules->keys()) {
        const Dictionary* row = rules->dictForKey(rule);
        if (row->intForKey("type") == phases[static_cast<std::size_t>(phase - 1)]->scorePanel)
            ordered.emplace(row->intForKey("order"), row->stringForKey("id"));
    }
    std::string ids;
    for (const auto& [order, rule] : ordered) ids += rule + "|";
    return ids;
}

}
