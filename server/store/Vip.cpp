#include "server/store/Vip.h"

#include <algorithm>

#include "Classes/Ext/numbers.h"
#include "DseInit.pb.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/store/Vip.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
constexpr int rowOfLevel0 = 7000;
/// Numbers of the values in the constants "vip".
enum DailyPoints { PointsWithVip = 1, PointsWithoutVip };

bool isOn(const PlayerState& player) { return player.of<kept::Vip>().endtime() > worldTime(); }

int levelOf(const PlayerState& player) {
    int level = 0;
    while (const Row& next = tables::row("vip", rowOfLevel0 + level + 1)) {
        if (next.number("point") > player.of<kept::Vip>().points()) break;
        ++level;
    }
    return level;
}

/// Adds VIP points for the first log-in of each day, except on the player's first day.
void logIn(Session& session, DseInit& init) {
    PlayerState& player = session.player();
    kept::Vip& vip = player.of<kept::Vip>();
    const bool isNewDay = vip.has_rewardedday() && vip.rewardedday() < worldTime() / day;
    vip.set_rewardedday(worldTime() / day);
    gainVip(player, isNewDay ? int(constant("vip", isOn(player) ? PointsWithVip : PointsWithoutVip)) : 0, 0, *init.mutable_vip());
}

void addEffect(const PlayerState& player, int id, double& sum) {
    if (!isOn(player)) return;
    for (const auto& [effect, value] : pairs(tables::row("vip", rowOfLevel0 + levelOf(player)).text("effect")))
        if (effect == id) sum += value;
}

const OnLogIn greeting(logIn);
const OnEffect bonuses(addEffect);
}

void gainVip(PlayerState& player, int points, int seconds, ExVip& standing) {
    kept::Vip& vip = player.of<kept::Vip>();
    vip.set_points(game::plus(vip.points(), points));
    if (seconds > 0) vip.set_endtime(game::plus(std::max(vip.endtime(), worldTime()), seconds));
    standing.set_score(vip.points());
    standing.set_level(levelOf(player));
    standing.set_vipendtime(vip.endtime());
}

int vipValue(const PlayerState& player, const char* key) {
    return isOn(player) ? int(tables::row("vip", rowOfLevel0 + levelOf(player)).number(key)) : 0;
}

}
