/*
 * Provides the player's cooperation state and the helpers around allies and their marches. Code
 * that needs the state should fetch it through cooperation(), which first checks that it still
 * belongs to the player's present alliance. Allies and their marches are derived from the member
 * list and from tables.
 */
#include "server/alliance/Cooperation.h"

#include "Classes/model/city/cityTypes.h"
#include "server/Session.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/worldTime.h"

namespace server::alliances {

kept::Cooperation& cooperation(Session& session) {
    kept::Cooperation& state = session.player().of<kept::Cooperation>();
    const kept::Alliance* alliance = own(session);
    const int id = alliance ? alliance->id() : 0;
    // Compares alliances by id, with 0 for none, so leaving, joining and switching are noticed at
    // the next call and need no reset of their own.
    if (state.alliance() != id) {
        // These three values outlast a change of alliance, so they are saved before Clear() wipes
        // everything. A new field that should also survive must be added here.
        const int honour = state.honour(), pauseEnd = state.pause_end();
        const bool isPauseLocking = state.is_pause_locking();
        state.Clear();
        state.set_alliance(id);
        state.set_honour(honour);
        state.set_pause_end(pauseEnd);
        state.set_is_pause_locking(isPauseLocking);
    }
    return state;
}

std::vector<ExLiteUser> allies(Session& session) {
    std::vector<ExLiteUser> lords;
    // Players are left out, and with them the asking player himself.
    if (const kept::Alliance* alliance = own(session))
        for (const ExLiteUser& member : alliance->members())
            if (!session.realm().players.count(member.userid()) && !isLongAway(member)) lords.push_back(member);
    return lords;
}

bool isAlly(Session& session, const ExWorldPoint& tile) {
    kept::Alliance* alliance = own(session);
    return alliance && tile.user().userid() != session.player().uid && findMember(*alliance, tile.user().userid());
}

// A row's id is the building type plus the level.
const Row& buildingRow(Session& session, int type) { return tables::row("building", type + City(session.player()).levelOf(type)); }

ExWorldMarch marchOf(Session& session, const ExLiteUser& lord, const ExWorldPoint& target, int type, int seconds) {
    constexpr int partOfGarrison = 4;
    ExWorldPoint home = Land(session).at(lord.pos());
    *home.mutable_user() = lord;
    // Needs the user set above, by whose id it finds the alliance.
    markTile(session.realm(), home);
    ExWorldMarch march = setOut(session.player(), home, target, MarchType(type), worldTime()).wire();
    // Replaces the finish time from setOut, so the caller decides how long the march takes.
    march.set_finishtm(worldTime() + seconds);
    *march.mutable_army() = garrisonOf(lord.citylv());
    // Sends a quarter of each kind, plus one so that no kind is empty: 100 soldiers become 26, and
    // 3 become 1.
    for (ExMarchArmy& kind : *march.mutable_army()) kind.set_count(1 + kind.count() / partOfGarrison);
    return march;
}

ExWorldMarch4Aln briefly(const ExWorldMarch& march) {
    ExWorldMarch4Aln brief;
    brief.set_id(march.id());
    brief.set_userid(march.user().userid());
    brief.set_fromgridid(march.fromgridid());
    brief.set_targridid(march.targridid());
    brief.set_tartype(march.tartype());
    brief.set_marchtype(march.marchtype());
    // A march whose time is up is reported as arrived, even if its stored state has not been
    // updated yet.
    brief.set_marchstate(march.finishtm() <= worldTime() ? AtTarget : march.marchstate());
    brief.set_starttm(march.starttm());
    brief.set_finishtm(march.finishtm());
    *brief.mutable_army() = march.army();
    return brief;
}

int headCount(const Soldiers& soldiers) {
    int count = 0;
    for (const ExMarchArmy& kind : soldiers) count += kind.count();
    return count;
}

// Takes the castle's level as that of the embassy.
int roomForGuards(const ExLiteUser& lord) { return int(tables::row("building", game::FUN_BUILD_EMBASSY + lord.citylv()).number("para3")); }

}
