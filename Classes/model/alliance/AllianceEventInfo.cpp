/*
 * Turns rows of the alliance's log into readable text. `parse` stores the kind and the raw
 * parameters, and `getContent` later looks up the wording for that kind and has `fillings` pick
 * and format the parameters for its placeholders. Building the text of an attack also sets the
 * event's coordinates, so they are valid only after `getContent`.
 */
#include "Classes/model/alliance/AllianceEventInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"

namespace game {

namespace {
struct Wording {
    const char* textId;
    // Exact length that the parameter list must have before `fillings` may read it.
    unsigned parameters;
};
using Event = AllianceEventInfo;
// Each count is one more than the highest index that `fillings` reads for the kind: a siege reads
// `word(5)`, so it needs 6. Change both together.
const std::map<int, Wording> wordings = {{Event::MineAttacked, {texts::attackedWhileGathering, 7}},
                                         {Event::CityAttacked, {texts::memberCityWasAttacked, 6}},
                                         {Event::Research, {texts::allianceResearchBegun, 3}},
                                         {Event::Joined, {texts::memberJoined, 2}},
                                         {Event::Left, {texts::memberLeft, 2}},
                                         {Event::Siege, {texts::playerRepelledMonsters, 6}},
                                         {Event::TerritoryBegun, {texts::territoryBegun, 3}},
                                         {Event::TerritoryBuilt, {texts::territoryCompleted, 3}}};
}

AllianceEventInfo* AllianceEventInfo::create() {
    auto* event = new AllianceEventInfo;
    event->autorelease();
    return event;
}

void AllianceEventInfo::parse(const Dictionary* row) {
    flag = false;
    time = row->intForKey("ct");
    // The time is also kept as a string to serve as the key, so two entries with the same "ct"
    // have the same key.
    key = row->stringForKey("ct");
    kind = row->intForKey("t");
    m_params = row->arrayForKey("p") ? row->arrayForKey("p") : Array::create();
}

std::string AllianceEventInfo::getContent() {
    // The list is still null if the event was never parsed, or if `setParams` was given null.
    if (!m_params) m_params = Array::create();
    if (kind == Announcement || kind == Notice) return text;
    const auto wording = wordings.find(kind);
    if (wording == wordings.end()) return "";
    std::vector<std::string> words;
    if (m_params->count() == wording->second.parameters) words = fillings();
    // Pads to the four values that the call below passes. A member who joined gives one word and
    // three empty ones; a list of the wrong length gives four empty ones.
    words.resize(4);
    return LocalController::shared()->TextINIManager()->getObjectByKey(wording->second.textId, "4", words[0], words[1], words[2], words[3]);
}

std::vector<std::string> AllianceEventInfo::fillings() {
    switch (kind) {
        case MineAttacked: return {word(1), CCCommonUtils::getResourceProductByType(m_params->intAt(2)), takePlace(3), playerAt(5)};
        case CityAttacked: return {word(1), takePlace(2), playerAt(4)};
        case Research: return {word(1), CCCommonUtils::getNameById(word(2))};
        case Siege: return {word(1), CCCommonUtils::getNameById(word(5))};
        case TerritoryBegun:
        case TerritoryBuilt: return {word(0), territoryName()};
        default: return {word(1)};
    }
}

// Reads two parameters, `first` and the one after it. With `first` = 3, "120" and "45" at indexes
// 3 and 4 give "120,45", and set `x` to 120 and `y` to 45.
std::string AllianceEventInfo::takePlace(int first) {
    x = m_params->intAt(first);
    y = m_params->intAt(first + 1);
    return word(first) + "," + word(first + 1);
}

std::string AllianceEventInfo::playerAt(int first) const { return nameWithAlliance(word(first + 1), word(first)); }

// Parameter 1 selects the type of building. For "18", parameter 2 is the type of mine; for the
// others it is a number that goes into the title. Unknown values give an empty name.
std::string AllianceEventInfo::territoryName() const {
    static const std::map<std::string, const char*> numbered = {{"14", texts::numberedFortress}, {"20", texts::numberedTower}};
    static const std::map<std::string, const char*> mines = {
        {"3", texts::territoryFarm}, {"0", texts::territorySawmill}, {"2", texts::territoryIronMine}, {"1", texts::territorySilverMine}};
    const std::string building = word(1), which = word(2);
    if (building == "18") return mines.count(which) ? lang(mines.at(which)) : "";
    // The size check must come with the comparisons, because strings compare by character: "10"
    // also lies between "1" and "5".
    const bool isNumber = which.size() == 1 && which >= "1" && which <= "5";
    return isNumber && numbered.count(building) ? lang(numbered.at(building), which) : "";
}

}
