// The lord's skill trees: spending points and getting them back.
#include <algorithm>

#include "Classes/model/store/ItemIds.h"
#include "Classes/net/operations.h"
#include "DcePlayerModify.pb.h"
#include "DseInit.pb.h"
#include "DsePlayerModify.pb.h"
#include "server/Answers.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/lord/Skills.pb.h"

namespace server {

namespace {
int levelOf(const PlayerState& player, int skill) {
    const auto& levels = player.of<kept::Skills>().levels();
    const auto found = levels.find(skill);
    return found == levels.end() ? 0 : found->second;
}

// Each level costs one point, so the sum of the levels is what has been spent: skills at levels 3
// and 2 make 5. No separate count is stored.
int spentPoints(const PlayerState& player) {
    int spent = 0;
    for (const auto& learned : player.of<kept::Skills>().levels()) spent += learned.second;
    return spent;
}

bool isOpen(const PlayerState& player, const Row& skill) {
    const auto ways = pairs(skill.text("condition_skill"));
    // One fulfilled condition is enough, unlike in research. The test for an empty list is needed
    // because `any_of` returns false for it, which would lock skills without conditions.
    return ways.empty() || std::any_of(ways.begin(), ways.end(), [&](const auto& way) { return levelOf(player, way.first) >= way.second; });
}

int saveSkill(Session& session, const DcePlayerModify& request, DsePlayerModify&) {
    PlayerState& player = session.player();
    const Row& skill = tables::row("talent", request.talentid());
    // Skills rise one level at a time: from level 2, only a request for 3 is accepted. A request
    // that arrives twice therefore can't spend two points.
    if (!skill || request.talentlv() != levelOf(player, request.talentid()) + 1) return NotNow;
    if (request.talentlv() > skill.number("max_lv")) return HighestLevel;
    if (!isOpen(player, skill)) return NeedsOther;
    // "endowment" is the total number of points at the lord's level. One must still be free: with
    // 10 given and 10 spent, the request is refused.
    if (spentPoints(player) >= rowOfLevel(player.level).number("endowment")) return NotNow;
    (*player.of<kept::Skills>().mutable_levels())[request.talentid()] = request.talentlv();
    return Granted;
}

int resetSkills(Session& session, const DcePlayerModify& request, DsePlayerModify& reply) {
    PlayerState& player = session.player();
    // Checked before the payment, so that nobody pays for a reset without effect.
    if (spentPoints(player) == 0) return NotNow;
    City city(player);
    // The id in the request only chooses between item and gold; the item taken is the one for
    // skill resets whatever the id is.
    if (request.itemid()) {
        if (const Refusal refusal = city.takeItem(game::itemIds::skillReset)) return refusal;
        reply.mutable_item()->set_id(game::itemIds::skillReset);
        reply.mutable_item()->set_count(player.items[game::itemIds::skillReset]);
    } else if (const Refusal refusal = city.payGold(tables::row("goods", game::itemIds::skillReset).number("price"), request.gold())) {
        return refusal;
    }
    // Clearing the levels also returns the points, since `spentPoints` is derived from them.
    player.of<kept::Skills>().clear_levels();
    reply.add_money(player.gold);
    return Granted;
}

void tellSkills(Session& session, DseInit& init) {
    for (const auto& learned : session.player().of<kept::Skills>().levels()) {
        ExTalent& told = *init.add_talent();
        told.set_id(learned.first);
        told.set_level(learned.second);
    }
}

void addEffect(const PlayerState& player, int id, double& sum) {
    for (const auto& learned : player.of<kept::Skills>().levels()) {
        const Row& skill = tables::row("talent", learned.first);
        // The table has percentages, and the result is a fraction. With a base of 5 and 2 more for
        // each further level, level 3 adds (5 + 2 * 2) / 100 = 0.09. The value is added to `sum`,
        // so what is already in it is kept.
        if (skill.number("para1") == id) sum += (skill.real("base") + (learned.second - 1) * skill.real("add")) / 100;
    }
}

const Operations<DcePlayerModify, DsePlayerModify> saving({op::player::SaveTalent}, saveSkill);
const Operations<DcePlayerModify, DsePlayerModify> resetting({op::player::ResetTalents}, resetSkills);
const OnLogIn telling(tellSkills);
const OnEffect adding(addEffect);
}

}
