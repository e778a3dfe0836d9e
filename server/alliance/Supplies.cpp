// Resources and soldiers sent to an ally, and the allies' soldiers in the player's city.
#include "Classes/model/city/cityTypes.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/net/operations.h"
#include "DceAllianceOpt.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseAllianceOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "ExMailData.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/city/City.h"
#include "server/mail/Mail.h"
#include "server/world/Land.h"
#include "server/world/Marches.h"
#include "server/world/Reports.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
constexpr int tradedKinds = 3, ironCode = 2;
constexpr int troopsTurnedBack = 105929, cartsTurnedBack = 105934, noMemberThere = 105933;

// Sending resources to an ally

Refusal startTrade(Session& session, kept::March& march, const DceWorldOpt& request, DseWorldOpt&) {
    PlayerState& player = session.player();
    const ExWorldPoint& target = march.wire().tarpt();
    if (!isAlly(session, target)) return Refusal(NoMember);
    const auto terms = pairs(buildingRow(session, game::FUN_BUILD_EMBASSY).text("para4"));
    if (!City(player).levelOf(game::FUN_BUILD_EMBASSY) || terms.empty()) return NoSuchBuilding;
    const auto& amounts = request.marchuse().res();
    if (amounts.size() > tradedKinds) return NotNow;
    double load = 0;
    for (int code = 0; code < amounts.size(); ++code) {
        if (amounts[code] < 0 || amounts[code] > player.resources[size_t(code)]) return TooFewResources;
        if (code == ironCode && amounts[code] && target.user().citylv() < constant("building_base", IronLevel)) return NotNow;
        load += double(amounts[code]) * constant("resources_weight", code + 1);
        player.resources[size_t(code)] -= amounts[code];
        march.add_load(amounts[code]);
        march.mutable_wire()->mutable_traderes()->add_res(int(amounts[code]));
    }
    march.mutable_wire()->mutable_traderes()->set_taxrate(rules::tradeTax(terms[0].second, player.effects()));
    return load > 0 && load <= rules::tradeLoad(terms[0].first, player.effects()) ? Granted : NotNow;
}

void handOver(const kept::March& march, PlayerState& receiver, int time) {
    constexpr int whole = 100;
    const ExWorldMarch& wire = march.wire();
    ExMail mail;
    mail.set_type(Deliveries);
    mail.set_time(time);
    ExMail4AlnTradeMailContent& delivery = *mail.mutable_alntrademail()->add_content();
    delivery.set_time(time);
    delivery.set_grid(wire.fromgridid());
    delivery.set_userid(wire.user().userid());
    delivery.set_name(wire.user().nickname());
    delivery.set_pic(wire.user().pic());
    for (int code = 0; code < march.load_size(); ++code) {
        const std::int64_t amount = march.load(code) * (whole - wire.traderes().taxrate()) / whole;
        receiver.resources[size_t(code)] += amount;
        delivery.add_rescnt(int(amount));
    }
    fileMail(receiver, mail);
}

/// Delivers the load. Another player receives a report; a neighbour sends a letter of thanks.
void unload(Session& session, const kept::March& march, const std::string& receiverUid, int time) {
    if (const auto receiver = session.realm().players.find(receiverUid); receiver != session.realm().players.end())
        return handOver(march, receiver->second, time);
    ExMail letter = letterFrom(receiverUid);
    if (letter.senderid().empty()) return;
    addLine(letter, receiverUid, "Your carts have arrived. Thank you, they come at the right time!");
    deliverMail(session, letter);
}

/// Reports that a march has turned back because the target's lord is no ally any more.
void tellReturn(Session& session, const kept::March& march) {
    tell(session, march, op::worldNews::MarchRecalled);
    deliverMail(session, noticeOf(march.wire().marchtype() == Trade ? cartsTurnedBack : troopsTurnedBack, noMemberThere));
}

/// Handles the arrival of a delivery. If the target's lord is no ally any more, the carts bring their load back.
void deliver(Session& session, kept::March& march, int time) {
    const ExWorldPoint target = Land(session).at(march.wire().targridid());
    const bool isWelcome = isAlly(session, target);
    if (isWelcome) {
        unload(session, march, target.user().userid(), time);
        march.clear_load();
    }
    turnHome(session.player(), march, time);
    isWelcome ? tell(session, march, op::worldNews::MarchChanged) : tellReturn(session, march);
}

// The player's soldiers in an ally's city

int guardsAt(Session& session, int tile) {
    int count = 0;
    for (const kept::March& march : session.player().of<kept::Marches>().march())
        if (march.wire().marchtype() == Reinforce && march.wire().targridid() == tile) count += headCount(march.wire().army());
    return count;
}

/// Answers only for the city's main tile, as a live server may do.
int tellRoom(Session& session, const DceWorldOpt& request, DseWorldOpt& reply) {
    const ExWorldPoint target = Land(session).at(request.gridid());
    if (!isAlly(session, target) || target.gridid() != request.gridid()) return NoMember;
    reply.set_curreinforcearmycnt(guardsAt(session, target.gridid()));
    reply.set_maxreinforcearmycnt(roomForGuards(target.user()));
    return Granted;
}

Refusal startGuarding(Session& session, kept::March& march, const DceWorldOpt&, DseWorldOpt&) {
    const ExWorldPoint& target = march.wire().tarpt();
    if (!isAlly(session, target)) return Refusal(NoMember);
    return guardsAt(session, target.gridid()) + headCount(march.wire().army()) <= roomForGuards(target.user()) ? Granted : Refusal(NoRoom);
}

void standGuard(Session& session, kept::March& march, int time) {
    if (isAlly(session, Land(session).at(march.wire().targridid()))) {
        stay(march);
        tell(session, march, op::worldNews::MarchWon);
    } else {
        turnHome(session.player(), march, time);
        tellReturn(session, march);
    }
}

/// Whether the march stays with a lord who is no ally any more, or at the throne of a king who is none.
bool isWithStranger(Session& session, const ExWorldMarch& march) {
    if (march.marchstate() != AtTarget) return false;
    // Ask for the present king: he can be another one than when the march set out.
    if (march.tartype() == ThronePoint) return Land(session).isRival(Land(session).at(march.targridid()));
    return (march.marchtype() == Reinforce || march.marchtype() == JoinRally) && !isAlly(session, march.tarpt());
}

void withdrawFromStrangers(Session& session) {
    for (kept::March& march : *session.player().of<kept::Marches>().mutable_march()) {
        if (!isWithStranger(session, march.wire())) continue;
        turnHome(session.player(), march, worldTime());
        tell(session, march, op::worldNews::MarchRecalled);
    }
}

// Allies' soldiers in the player's city

/// Lets two allies send soldiers to guard the player's city, once he is in an alliance and has an embassy.
void sendGuards(Session& session) {
    constexpr size_t senders = 2;
    kept::Cooperation& state = cooperation(session);
    const std::vector<ExLiteUser> lords = allies(session);
    if (state.has_had_guards() || lords.empty() || !City(session.player()).levelOf(game::FUN_BUILD_EMBASSY)) return;
    state.set_has_had_guards(true);
    const int room = rules::roomForAllies(int(buildingRow(session, game::FUN_BUILD_EMBASSY).number("para3")), session.player().effects());
    for (size_t i = 0; i < std::min(senders, lords.size()); ++i) {
        ExWorldMarch& guard = *state.add_guards() = marchOf(session, lords[i], Land(session).at(session.player().gridId), Reinforce, 0);
        for (ExMarchArmy& kind : *guard.mutable_army()) kind.set_count(std::min(kind.count(), room / int(senders) / guard.army_size()));
    }
}

void enlistGuards(Session& session, Side& defenders) {
    for (const ExWorldMarch& guard : guards(session)) defenders.enlist(guard);
}

void countGuards(Session& session, const Side&, const Side& defenders, int) {
    if (defenders.user.uid() != session.player().uid) return;
    // One ally can have several marches among the guards. The helpers are in the order of the guards, so look on from the last one found.
    auto helper = defenders.helpers.begin();
    for (ExWorldMarch& guard : *cooperation(session).mutable_guards()) {
        const auto isHis = [&](const Side& each) { return each.user.uid() == guard.user().userid(); };
        helper = std::find_if(helper, defenders.helpers.end(), isHis);
        if (helper == defenders.helpers.end()) return;
        *guard.mutable_army() = survivorsOf(*helper++);
    }
}

int listGuards(Session& session, const DceAllianceOpt&, DseAllianceOpt& reply) {
    if (!own(session)) return InNone;
    for (const ExWorldMarch& guard : guards(session)) {
        ExAlnReinforceInfo& entry = *reply.add_reinforceinfo();
        *entry.mutable_user() = guard.user();
        *entry.mutable_march() = briefly(guard);
    }
    return Granted;
}

int dismissGuard(Session& session, const DceAllianceOpt& request, DseAllianceOpt&) {
    return sendGuardHome(session, request.marchid()) ? Granted : MarchIsOver;
}

const MarchKind trading(Trade, startTrade, deliver);
const MarchKind guarding(Reinforce, startGuarding, standGuard);
const Operations<DceWorldOpt, DseWorldOpt> asking({op::world::RoomForGuards}, tellRoom);
const Operations<DceAllianceOpt, DseAllianceOpt> listing({op::alliance::ListGuards}, listGuards),
    dismissing({op::alliance::SendGuardHome}, dismissGuard);
const OnDefence defending(enlistGuards);
const OnBattle counting(countGuards);
const OnTick withdrawing(withdrawFromStrangers);
}

const google::protobuf::RepeatedPtrField<ExWorldMarch>& guards(Session& session) {
    sendGuards(session);
    return cooperation(session).guards();
}

bool sendGuardHome(Session& session, int marchId) {
    auto& guards = *cooperation(session).mutable_guards();
    const auto guard = std::find_if(guards.begin(), guards.end(), [marchId](const ExWorldMarch& each) { return each.id() == marchId; });
    if (guard == guards.end()) return false;
    guards.erase(guard);
    return true;
}

}
