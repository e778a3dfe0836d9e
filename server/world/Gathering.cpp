// Marches that stay on open land: to gather on a field, or to camp.
#include "server/Session.h"
#include "server/world/Home.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/Reports.h"

namespace server {

namespace {
constexpr int wireSpeed = 100000;

/// Resources a second; iron and stone come slowly.
int speedOn(const ExWPResMine& field) {
    constexpr int base = 15, forALevel = 5, firstRare = 2, rareDivisor = 4;
    return (base + forALevel * field.level()) / (field.restype() < firstRare ? 1 : rareDivisor);
}

bool isFree(const ExWorldPoint& point, PointType type) { return point.pttype() == type && !point.has_user(); }

void findItTaken(Session& session, kept::March& march, int time) {
    turnHome(session.player(), march, time);
    tell(session, march, MarchLost);
}

Refusal startGathering(Session&, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    return isFree(march.wire().tarpt(), FieldPoint) ? Granted : TileIsTaken;
}

void reachField(Session& session, kept::March& march, int time) {
    ExWorldPoint point = Land(session).at(march.wire().targridid());
    if (!isFree(point, FieldPoint)) return findItTaken(session, march, time);
    ExWPResMine& field = *point.mutable_res();
    const int speed = speedOn(field);
    field.set_speed(speed * wireSpeed);
    field.set_maxget(std::min(loadOf(march.wire().army()), field.initvalue() - field.costvalue()));
    field.set_startcollecttm(time);
    fillOwner(session.player(), point);
    *march.mutable_wire()->mutable_tarpt() = point;
    stay(march, time + (field.maxget() + speed - 1) / speed);
    tell(session, march, MarchWon);
}

void leaveField(Session& session, kept::March& march, int time) {
    ExWPResMine& field = *march.mutable_wire()->mutable_tarpt()->mutable_res();
    const int gathered = int(std::min<std::int64_t>(field.maxget(), std::int64_t(speedOn(field)) * (time - field.startcollecttm())));
    Land(session).take(march.wire().targridid(), gathered);
    march.mutable_load()->Resize(int(session.player().resources.size()), 0);
    march.set_load(field.restype(), gathered);
    field.set_costvalue(field.costvalue() + gathered);
    // This is how a client hears that the field is gone.
    if (field.costvalue() >= field.initvalue()) field.set_initvalue(0);
}

Refusal startCamping(Session&, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    if (!isFree(march.wire().tarpt(), EmptyPoint)) return TileIsTaken;
    march.mutable_wire()->set_tartype(CampPoint);
    return Granted;
}

void reachCampsite(Session& session, kept::March& march, int time) {
    const bool hasRoom = isFree(Land(session).at(march.wire().targridid()), EmptyPoint);
    reportCamp(session, march, hasRoom, time);
    if (!hasRoom) return findItTaken(session, march, time);
    stay(march);
    tell(session, march, MarchWon);
}

const MarchKind gathering(Gather, startGathering, reachField, leaveField);
const MarchKind camping(Occupy, startCamping, reachCampsite);
}

}
