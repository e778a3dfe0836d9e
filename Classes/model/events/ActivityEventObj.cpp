/*
 * Builds an event from two sources: the server's data, which may be partial, and the event's table
 * row, which is looked up by id. Phases are objects of the same class, so parsing an event parses
 * its phases through `create`. The current phase is not stored but found from the world time at
 * each call, and its `scorePanel` then selects the scoring rules.
 */
#include "Classes/model/events/ActivityEventObj.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
// A missing key leaves the known list in place, so an answer with only the ranking does not lose
// the rewards.
void takeList(const Dictionary* data, const std::string& key, Ref<Array>& list) {
    if (Array* present = data->arrayForKey(key)) list = present;
}

/// Reads the name of an image. If the data has none, keeps the known image, because the answer with the previous rankings contains no
/// images. If no image is known, `usual` is used.
void takePicture(const Dictionary* data, const std::string& key, const char* usual, std::string& picture) {
    take(data, key, picture);
    if (picture.empty()) picture = usual;
}
}

// The event is autoreleased: a caller that keeps it must hold a `Ref`, as `m_phases` does. Without
// data, it has its default values.
ActivityEventObj* ActivityEventObj::create(const Dictionary* data) {
    auto* event = new ActivityEventObj;
    event->autorelease();
    event->parse(data);
    return event;
}

void ActivityEventObj::parse(const Dictionary* data) {
    if (!data) return;
    // "name" is read twice: as a number into `nameId` here, and as the key of the translated
    // `name` below.
    const std::pair<const char*, int*> numbers[] = {{"startTime", &startTime}, {"endTime", &endTime}, {"scorePanel", &scorePanel},
                                                    {"name", &nameId},         {"loopNum", &loopNum}, {"panelType", &panelType},
                                                    {"rank", &rank},           {"score", &score}};
    for (const auto& [key, member] : numbers) take(data, key, *member);
    // The id must be read before the table lookups below, which all use it. If the data has none,
    // they use the id from an earlier call.
    take(data, "id", id);
    take(data, "exchange", exchange);
    take(data, "rewardRank", rewardRank);
    if (data->has("name")) name = lang(data->stringForKey("name"));

    // "reward" and "rank" also occur in the server's data with another meaning. The table's texts
    // go to `staticReward` and `staticRank`, so they do not overwrite the reward list and the
    // rank.
    const std::pair<const char*, std::string*> attributes[] = {{"desc", &descDia},          {"desc_info", &desc_info},
                                                               {"activityid", &activityid}, {"Advertise_pic", &Advertise_pic},
                                                               {"story", &story},           {"num", &num},
                                                               {"events", &events},         {"edge", &edge},
                                                               {"stage", &stage},           {"reward", &staticReward},
                                                               {"rank", &staticRank},       {"rank_reward", &rank_reward}};
    for (const auto& [key, member] : attributes) *member = CCCommonUtils::getPropById(id, key);
    desc = descDia.empty() ? "" : lang(descDia);
    sort = text::toInt(CCCommonUtils::getPropById(id, "sort"));

    takeList(data, "rewardLst", m_rankRewards);
    takeList(data, "reward", m_stageRewards);
    takeList(data, "rankLst", m_rankList);
    takeList(data, "rankLstData", m_rankHistory);
    takePicture(data, "actIcon", "huodong_icon_jianzao", actIcon);
    takePicture(data, "actPopImage", "huodong_bg_01.png", actPopImage);
    takePicture(data, "actBgPic", "huodong_bg_01.png", actBgPic);

    const Array* list = data->arrayForKey("listAct");
    // Without "listAct" the known phases stay; an empty list removes them.
    if (!list) return;
    // The phases are created anew, not updated. A pointer from `getCurrentPhase` may therefore be
    // invalid after the next parse unless the caller holds a `Ref`.
    m_phases.clear();
    for (unsigned i = 0; i < list->count(); ++i)
        if (const Dictionary* phase = list->dictAt(i)) m_phases.push_back(create(phase));
}

int ActivityEventObj::getCurrentLevelActivity() const {
    const int now = data()->getWorldTime();
    if (now < startTime) return 0;
    const auto running = std::find_if(m_phases.begin(), m_phases.end(), [now](const Ref<ActivityEventObj>& phase) {
        // Both ends belong to the phase. If one phase ends in the second in which the next begins,
        // the earlier in the list is chosen.
        return phase->startTime <= now && now <= phase->endTime;
    });
    const int passed = static_cast<int>(running - m_phases.begin());
    // With three phases and the second running, `passed` is 1 and the result 2. If none is
    // running, `passed` is 3 and the limit turns 4 into 3. Without phases, the limit gives 0.
    return std::min(passed + 1, static_cast<int>(m_phases.size()));
}

ActivityEventObj* ActivityEventObj::getCurrentPhase() const {
    const int level = getCurrentLevelActivity();
    return level ? m_phases[level - 1].get() : nullptr;
}

std::string ActivityEventObj::getEventIdString() const {
    const ActivityEventObj* phase = getCurrentPhase();
    if (!phase) return "";
    const Dictionary* table = CCRapidXMLParser::getInstance()->getGroupByKey("activity_score");
    std::vector<std::string> rules;
    for (const std::string& rule : table->keys())
        if (table->dictForKey(rule)->intForKey("type") == phase->scorePanel) rules.push_back(rule);
    // Rules with the same "order" stay in the sequence of the table's keys.
    std::stable_sort(rules.begin(), rules.end(), &sortEventId);
    std::string ids;
    // The last id is followed by a separator too: rules 5 and 8 give "5|8|".
    for (const std::string& rule : rules) ids += rule + "|";
    return ids;
}

bool ActivityEventObj::sortEventId(const std::string& a, const std::string& b) {
    // Compares as numbers, since as text "10" would come before "9".
    return text::toInt(CCCommonUtils::getPropById(a, "order")) < text::toInt(CCCommonUtils::getPropById(b, "order"));
}

Dictionary* ActivityEventObj::toDic() const {
    // `panelType` is passed as "type", while `parse` reads it from "panelType".
    return rowOf({{"name", name},
                  {"type", panelType},
                  {"startTime", startTime},
                  {"endTime", endTime},
                  {"id", id},
                  {"desc", desc},
                  {"descDia", descDia},
                  {"desc_info", desc_info},
                  {"sort", sort},
                  {"activityid", activityid},
                  {"Advertise_pic", Advertise_pic},
                  {"exchange", exchange},
                  {"story", story},
                  {"num", num}});
}

}
