// Marches that stay on open land: to gather on a field, or to camp.
#include <cmath>

#include "Classes/model/rules/amounts.h"
#include "Classes/net/operations.h"
#include "DseWorldPush.pb.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/mail/Mail.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/worldTime.h"

namespace server {

namespace {
// Speeds are sent as whole numbers, in units of 1 / 100000 per second: 2000000 means 20 per
// second.
constexpr int wireSpeed = 100000;
constexpr int nothingGathered = 105931, fieldWasTaken = 105932;

// Adds what has been gathered at the present speed to curget, the amount from before the last
// change of speed. Without such a change, the time runs from the start. The product needs 64 bits:
// at a speed of 2000000, an hour already gives 7200000000.
int gatheredBy(const ExWPResMine& field, int time) {
    const int since = field.lastcacutm() ? field.lastcacutm() : field.startcollecttm();
    return int(std::min<std::int64_t>(field.maxget(), field.curget() + std::int64_t(field.speed()) * (time - since) / wireSpeed));
}

/// Returns the time at which the soldiers are fully loaded or the field is empty.
int endOfGathering(const ExWPResMine& field, int time) {
    // Rounded up, so that the full amount has been reached by then: 1010 units at 20 per second
    // take 51 seconds. The speed must not be 0.
    return time + int(std::ceil(double(field.maxget() - gatheredBy(field, time)) * wireSpeed / field.speed()));
}

bool isFree(const ExWorldPoint& point, PointType type) { return point.pttype() == type && !point.has_user(); }

void findItTaken(Session& session, kept::March& march, int time) {
    turnHome(session.player(), march, time);
    tell(session, march, op::worldNews::MarchLost);
}

Refusal startGathering(Session&, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    return isFree(march.wire().tarpt(), FieldPoint) ? Granted : TileIsTaken;
}

// Checks the tile again, because someone may have settled there during the march. The march then
// keeps its own copy of the field, and leaveField and changePace work on that copy.
void reachField(Session& session, kept::March& march, int time) {
    ExWorldPoint point = Land(session).at(march.wire().targridid());
    if (!isFree(point, FieldPoint)) {
        findItTaken(session, march, time);
        return deliverMail(session, noticeOf(nothingGathered, fieldWasTaken));
    }
    ExWPResMine& field = *point.mutable_res();
    const auto load = int(loadOf(session.player(), march.wire().army()) / constant("resources_weight", field.restype() + 1));
    field.set_speed(gatheringSpeed(session.player(), field));
    // The soldiers stop at their load or at what the field still holds, whichever is less. The
    // speed, this limit and the start must be set before endOfGathering reads them.
    field.set_maxget(std::min(load, field.initvalue() - field.costvalue()));
    field.set_startcollecttm(time);
    fillOwner(session.player(), point);
    *march.mutable_wire()->mutable_tarpt() = point;
    stay(march, endOfGathering(field, time));
    tell(session, march, op::worldNews::MarchWon);
}

// Works at whatever time the march leaves, even before it is fully loaded. The amount is taken
// from the map and also booked in the march's copy of the field.
void leaveField(Session& session, kept::March& march, int time) {
    ExWPResMine& field = *march.mutable_wire()->mutable_tarpt()->mutable_res();
    const int gathered = gatheredBy(field, time);
    Land(session).take(march.wire().targridid(), gathered);
    // The list needs an entry for each resource before one of them can be set by its index.
    march.mutable_load()->Resize(int(session.player().resources.size()), 0);
    march.set_load(field.restype(), gathered);
    field.set_costvalue(field.costvalue() + gathered);
    // An initial value of 0 tells the client that the field is gone.
    if (field.costvalue() >= field.initvalue()) field.set_initvalue(0);
}

/// Updates marches that are already gathering when the player's gathering speed changes.
void changePace(Session& session) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) {
        const ExWorldMarch& wire = march.wire();
        if (wire.matchgroup() != OwnMarch || wire.marchtype() != Gather || wire.marchstate() != AtTarget) continue;
        ExWPResMine& field = *march.mutable_wire()->mutable_tarpt()->mutable_res();
        const int speed = gatheringSpeed(session.player(), field);
        if (speed == field.speed()) continue;
        // Settle the amount at the old speed before changing the time and the speed. After 100
        // seconds at 20 per second, curget becomes 2000; 50 more seconds at 25 per second then
        // give 3250. With the new speed set first, the past would be counted at 25 as well.
        field.set_curget(gatheredBy(field, worldTime()));
        field.set_lastcacutm(worldTime());
        field.set_speed(speed);
        // The march was due for the old speed, so its end must be moved too.
        march.set_due(endOfGathering(field, worldTime()));
        DseWorldPush news;
        news.set_type(op::worldNews::GatheringSpeedChanged);
        news.add_march()->set_id(wire.id());
        *news.mutable_worldpoint() = wire.tarpt();
        session.pushAfter(news);
    }
}

Refusal startCamping(Session&, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    if (!isFree(march.wire().tarpt(), EmptyPoint)) return TileIsTaken;
    march.mutable_wire()->set_tartype(CampPoint);
    return Granted;
}

void reachCampsite(Session& session, kept::March& march, int time) {
    const bool hasRoom = isFree(Land(session).at(march.wire().targridid()), EmptyPoint);
    // The report is made in both cases, whether the soldiers can camp or have to turn back.
    reportCamp(session, march, hasRoom, time);
    if (!hasRoom) return findItTaken(session, march, time);
    stay(march);
    tell(session, march, op::worldNews::MarchWon);
}

const MarchKind gathering(Gather, startGathering, reachField, leaveField);
const OnChange pacing(changePace);
const MarchKind camping(Occupy, startCamping, reachCampsite);
}

int gatheringSpeed(const PlayerState& player, const ExWPResMine& field) {
    // Iron and stone are gathered more slowly than wood and food.
    constexpr int base = 15, forALevel = 5, firstRare = 2, rareDivisor = 4;
    // The division drops the remainder: a field of level 3 gives 30 for wood, but 30 / 4 = 7 for
    // stone, before the player's bonuses.
    const int plain = (base + forALevel * field.level()) / (field.restype() < firstRare ? 1 : rareDivisor);
    return int(std::lround(plain * wireSpeed * rules::gatheringFactor(field.restype(), player.effects())));
}

}
