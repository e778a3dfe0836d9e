/*
 * Turns the JSON text of a battle report into the objects of BattleObjectManager. The top level is
 * JSON, but troops, generals and steps are packed into strings: ';' separates entries, '|' the
 * fields of an entry and '_' the parts of an id. The text counts sides, kinds, indexes and
 * positions from 1, while the objects count from 0. parseBattleReport fills in the players and
 * totals first and the steps last, because the steps are filed by round in a list that is sized
 * from the round limit.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/troops/BattleObjectManager.h"
#include "engine/device/Files.h"
#include "engine/device/Json.h"

namespace game {

namespace {
// Limits the number of rounds, because a report is external input and each round uses memory.
constexpr int lastPossibleRound = 10000;
// The entry of a general has no field for forces, so this number serves as both the current and
// the maximum forces.
constexpr int generalForces = 9999;
constexpr int firstHitField = 6, firstHitDelay = 6, firstSkillField = 4;
constexpr int fallbackSample = 3;

/// The parts of a text between separators, including empty parts. Parts beyond the end read as empty.
class Fields {
public:
    // Starting with one empty piece means that there is always a last piece to append to. Empty
    // text therefore has size 1, and "a||b" has size 3.
    Fields(const std::string& text, char separator) : m_pieces(1) {
        for (const char letter : text) {
            if (letter == separator)
                m_pieces.emplace_back();
            else
                m_pieces.back() += letter;
        }
    }
    int size() const { return static_cast<int>(m_pieces.size()); }
    std::string text(int index) const { return index < size() ? m_pieces[index] : ""; }
    // Missing or unreadable text gives 0. The limit is applied before the value is narrowed to
    // int, and leaves room for small sums such as the "- 1" of the callers.
    int number(int index) const {
        constexpr long long limit = 1000000000;
        return static_cast<int>(std::clamp(std::strtoll(text(index).c_str(), nullptr, 10), -limit, limit));
    }

private:
    std::vector<std::string> m_pieces;
};

// Empty entries are skipped, so a ';' at the end of the text does not add a blank unit or step.
std::vector<Fields> entriesOf(const std::string& text) {
    std::vector<Fields> entries;
    const Fields all(text, ';');
    for (int i = 0; i < all.size(); ++i)
        if (!all.text(i).empty()) entries.emplace_back(all.text(i), '|');
    return entries;
}

// "1_2_3" gives side 0, kind 1 and index 2. If the id does not have exactly three parts, the three
// variables keep the values they had.
void readId(const std::string& id, int& side, int& kind, int& index) {
    const Fields parts(id, '_');
    if (parts.size() != 3) return;
    side = parts.number(0) - 1;
    kind = parts.number(1) - 1;
    index = parts.number(2) - 1;
}

// Hits are pairs of a type and a value from field 6 on. Without a known type in field 6, the step
// has no hits at all. The place of a pair also sets its time: in a step of round 10, the pair at
// field 6 lands in round 16 and the pair at field 8 in round 18. A last type without a value is
// dropped.
void readHits(const Fields& fields, BattleResult& step) {
    const auto isHit = [&](int field) { return fields.text(field) == "sh" || fields.text(field) == "bj"; };
    if (!isHit(firstHitField)) return;
    for (int field = firstHitField; field + 1 < fields.size(); field += 2)
        if (isHit(field))
            step.hurtList.push_back({step.round + firstHitDelay + field - firstHitField, fields.text(field), fields.number(field + 1)});
}

// Each skill hit takes three fields: the id of the unit that is hit, the type and the value. An
// incomplete group at the end is dropped.
void readSkillHits(const Fields& fields, BattleResult& step) {
    for (int field = firstSkillField; field + 2 < fields.size(); field += 3) {
        SkillHurtResult& hit = step.skillhHurtEffs.emplace_back();
        readId(fields.text(field), hit.side, hit.kind, hit.index);
        hit.hurtType = fields.text(field + 1);
        hit.value = fields.number(field + 2);
    }
}

/// Format of one kind of step in a battle report, such as a move: for each value, the index of the field that contains it. 0 means that
/// steps of this kind do not have the value.
struct Grammar {
    const char* op;
    int round, target, duration, total, reference;
};
// Index 0 can mean "no value" because field 0 holds the actor's id or, for "xj", the name of the
// step itself.
constexpr Grammar grammars[] = {
    {"mv", 5, 4, 6, 0, 0}, {"gj", 3, 2, 4, 5, 0}, {"jn", 3, 4, 0, 6, 2}, {"xj", 1, 3, 0, 5, 2}, {"sk", 3, 0, 0, 0, 2}};

// Returns null for an unknown kind of step or a round outside 0 to lastPossibleRound; the caller
// skips such a step and reads on.
Ref<BattleResult> readStep(const Fields& fields) {
    const Ref<BattleResult> step = adopt(new BattleResult);
    // An "xj" step has no actor: its name stands in field 0, where other steps have an id. Since
    // "xj" is not a three-part id, readId leaves the actor unchanged.
    step->op = fields.text(0) == "xj" ? "xj" : fields.text(1);
    const Grammar* grammar =
        std::find_if(std::begin(grammars), std::end(grammars), [&](const Grammar& each) { return step->op == each.op; });
    if (grammar == std::end(grammars)) return nullptr;
    step->round = fields.number(grammar->round);
    // The round becomes an index into battleSequences, so a negative one would reach outside the
    // list and a huge one would make it grow without limit.
    if (step->round < 0 || step->round > lastPossibleRound) return nullptr;

    readId(fields.text(0), step->actorSide, step->actorKind, step->actorIndex);
    if (grammar->target) readId(fields.text(grammar->target), step->targetSide, step->targetKind, step->targetIndex);
    if (grammar->duration) step->duration = std::clamp(fields.number(grammar->duration), 0, lastPossibleRound);
    if (grammar->total) step->total = fields.number(grammar->total);
    if (grammar->reference) step->refId = fields.text(grammar->reference);
    if (step->op == "mv") step->attackPos = {fields.number(2) - 1, fields.number(3) - 1};
    // The kinds differ in what follows the fixed fields. "jn" is left out because its field 6 is
    // the total, not the type of a hit.
    if (step->op == "sk")
        readSkillHits(fields, *step);
    else if (step->op != "jn")
        readHits(fields, *step);
    return step;
}

// Files the steps by round and replaces maxRound by the latest end of a step. With maxRound 5 the
// list starts with rounds 0 to 6; a step in round 8 extends it to 9 entries and, if it lasts 3
// rounds, sets maxRound to 11. If no step ends after round 0, the reported maxRound stays.
void readSteps(const std::string& text, BattleObjectManager& battle) {
    battle.battleSequences.assign(battle.maxRound + 2, {});
    int end = 0;
    for (const Fields& fields : entriesOf(text)) {
        const Ref<BattleResult> step = readStep(fields);
        if (!step) continue;
        end = std::max(end, step->round + step->duration);
        if (step->round >= static_cast<int>(battle.battleSequences.size())) battle.battleSequences.resize(step->round + 1);
        battle.battleSequences[step->round].results.push_back(step);
    }
    if (end > 0) battle.maxRound = end;
}

int intOf(const Json& object, const char* name, int otherwise = 0) { return static_cast<int>(object.getInt(name, otherwise)); }

// The position is limited before 1 is subtracted, so a missing or negative one becomes -1.
Ref<BattleHero> heroOf(const Fields& fields, int forces, int maxForces) {
    constexpr int lastPosition = 1000;
    const Ref<BattleHero> hero = adopt(new BattleHero);
    hero->postion = std::clamp(fields.number(0), 0, lastPosition) - 1;
    hero->arm = fields.number(1);
    hero->initForces = hero->currForces = forces;
    hero->maxForces = maxForces;
    return hero;
}
}

std::string BattleManager::sampleReport(int number) {
    return Files::shared()->getString("battle/sample_" + std::to_string(number) + ".json");
}

// A troop's entry is position, arm, forces, maximum forces and two grid coordinates; a general's
// is position, arm and level.
Ref<BattlePlayer> BattleManager::createBPlayer(const Json& data, int side) {
    if (!data.isObject()) return nullptr;
    const Ref<BattlePlayer> player = adopt(new BattlePlayer);
    player->playerid = data.getString("playerid");
    player->playername = data.getString("playername");
    player->playerlevel = intOf(data, "playerlevel", 1);
    player->pic = data.getString("pic");
    player->side = side;
    player->reputation = intOf(data.item("arenaRWD"), "reputation");
    for (const Fields& fields : entriesOf(data.getString("member"))) {
        player->member.push_back(heroOf(fields, fields.number(2), fields.number(3)));
        player->member.back()->grid = {fields.number(4) - 1, fields.number(5) - 1};
    }
    for (const Fields& fields : entriesOf(data.getString("general"))) {
        player->generals.push_back(heroOf(fields, generalForces, generalForces));
        player->generals.back()->level = fields.number(2);
    }
    return player;
}

bool BattleManager::parseBattleReport(Object* answer) {
    std::string text = m_report.empty() ? sampleReport(fallbackSample) : m_report;
    // An answer that is a Dictionary takes precedence over the stored report; with any other
    // object, the stored report or the sample is used.
    if (const auto* given = dynamic_cast<Dictionary*>(answer)) text = given->stringForKey("report");
    const Json document = Json::parse(text, "a battle report");
    if (!document.isObject()) return false;
    // Stored only once the text has proved to be a JSON object, so a damaged report does not
    // replace the last readable one.
    m_report = text;

    BattleObjectManager& battle = *BattleObjectManager::shared();
    battle.attacker = createBPlayer(document.item("attacker"), 0);
    battle.defender = createBPlayer(document.item("defender"), 1);
    const Json fight = document.item("battlereport");
    battle.winside = intOf(fight, "winside");
    battle.battleType = intOf(fight, "battleType");
    // Limited because readSteps allocates a list of this length; it must be set before that call.
    battle.maxRound = std::clamp(intOf(fight, "maxRound"), 0, lastPossibleRound);
    battle.fround = intOf(fight, "fround");
    battle.attForces = intOf(fight, "attlost");
    battle.defForces = intOf(fight, "deflost");
    battle.attRemainForces = intOf(fight, "attRemainForces");
    battle.defRemainForces = intOf(fight, "defRemainForces");
    readSteps(fight.getString("report"), battle);
    post("city_resources_update");
    return true;
}

}
