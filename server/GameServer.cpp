/*
 * Holds the realm of the local server, along with the simulated faults, connection settings and
 * request counts that go with its sessions. The public functions here lock m_mutex; some of them
 * nest, as when changeRealm calls save, so the mutex must be recursive. The hooks accept, received
 * and work take no lock themselves. Incoming data goes to the session's frames, and work then
 * ticks the sessions and saves a changed realm.
 */
#include "GameServer.h"

#include <algorithm>

#include "engine/run/Clock.h"
#include "server/Session.h"
#include "server/city/City.h"
#include "server/state/Realm.pb.h"
#include "server/worldTime.h"

namespace server {

namespace {
/// Returns by how many seconds the server's clock must be ahead of the device's, so that it does not go back behind the saved time.
int neededLead(const kept::Clock& saved) {
    const int device = static_cast<int>(engine::clock::seconds());
    // A device clock at or past the saved time needs no lead. Otherwise the larger value wins:
    // with device time 800, saved time 1000 and an old lead of 300, the gap is 200, so the lead
    // stays 300.
    return device >= saved.time() ? 0 : std::max(saved.time() - device, saved.ahead_of_device());
}
}

bool GameServer::keepIn(RealmFile file) {
    std::lock_guard lock(m_mutex);
    // The file is stored before it is read, so one that holds no realm still becomes the target of
    // later saves. The realm in memory then stays as it is.
    std::optional<Realm> kept = m_file.emplace(std::move(file)).read();
    if (kept) m_realm = std::move(*kept);
    aheadOfDevice = neededLead(m_realm.of<kept::Clock>());
    return kept.has_value();
}

void GameServer::save() {
    std::lock_guard lock(m_mutex);
    if (m_file) {
        auto& clock = m_realm.of<kept::Clock>();
        clock.set_time(worldTime());
        clock.set_ahead_of_device(aheadOfDevice);
        m_file->write(m_realm);
    }
    // Cleared even without a file, or else work would call save again on each pass.
    m_isChanged = false;
}

// Saves at once, unlike changePlayer, whose change reaches the file only with a later save.
void GameServer::changeRealm(const std::function<void(Realm&)>& change) {
    std::lock_guard lock(m_mutex);
    change(m_realm);
    save();
}

void GameServer::addPlayer(PlayerState player) {
    std::lock_guard lock(m_mutex);
    m_realm.players[player.uid] = std::move(player);
}

bool GameServer::hasPlayer(const std::string& uid) const {
    std::lock_guard lock(m_mutex);
    return m_realm.players.count(uid) > 0;
}

// Settles only the copy, so the stored player stays as it was. An unknown user id makes `at`
// throw; hasPlayer tells beforehand.
PlayerState GameServer::player(const std::string& uid) const {
    std::lock_guard lock(m_mutex);
    PlayerState state = m_realm.players.at(uid);
    City::settle(state);
    return state;
}

void GameServer::changePlayer(const std::string& uid, const std::function<void(PlayerState&)>& change) {
    std::lock_guard lock(m_mutex);
    change(m_realm.players.at(uid));
}

void GameServer::push(const Message& message) {
    std::lock_guard lock(m_mutex);
    for (auto& connection : m_connections) {
        auto& session = static_cast<Session&>(*connection);
        if (session.isReady()) session.push(message);
    }
    wake();
}

// Unlike push, this does not skip sessions that are not ready, and it sends within the call.
void GameServer::pushNamed(const std::string& name, const std::string& json) {
    std::lock_guard lock(m_mutex);
    for (auto& connection : m_connections) {
        auto& session = static_cast<Session&>(*connection);
        session.pushNamed(name, json);
        session.sendPushes();
    }
}

engine::Dictionary* GameServer::answerCommand(const std::string& name, engine::Dictionary* params) {
    std::lock_guard lock(m_mutex);
    // Counted even if no client is connected. Commands have no operation code, so they count under
    // 0.
    ++m_counts[{name, 0}];
    if (m_connections.empty()) return nullptr;
    wake();
    return static_cast<Session&>(*m_connections.back()).answerCommand(name, params);
}

void GameServer::setCarrier(Carrier carrier) {
    std::lock_guard lock(m_mutex);
    m_carrier = std::move(carrier);
}

void GameServer::refuseNext(const std::string& request, int code, int operation, double seconds) {
    SimulatedFault fault{request, operation};
    fault.refusal = code;
    fault.late = seconds;
    addFault(fault);
}

void GameServer::answerLate(const std::string& request, double seconds, int operation) {
    SimulatedFault fault{request, operation};
    fault.late = seconds;
    addFault(fault);
}

void GameServer::breakNext(const std::string& request, int operation) {
    SimulatedFault fault{request, operation};
    fault.broken = true;
    addFault(fault);
}

void GameServer::leaveOutNext(const std::string& request, const std::string& field, int operation) {
    SimulatedFault fault{request, operation};
    fault.leftOut = field;
    addFault(fault);
}

void GameServer::closeInsteadOfHearing(const std::string& request, int operation) {
    SimulatedFault fault{request, operation};
    fault.isLost = true;
    addFault(fault);
}

void GameServer::closeInsteadOfAnswering(const std::string& request, int operation) {
    SimulatedFault fault{request, operation};
    fault.closes = true;
    addFault(fault);
}

void GameServer::behave() {
    std::lock_guard lock(m_mutex);
    m_faults.clear();
}

void GameServer::closeConnections() {
    std::lock_guard lock(m_mutex);
    for (auto& connection : m_connections) connection->drop();
    wake();
}

// Open connections get the limit here, later ones through accept.
void GameServer::sendInPieces(size_t bytes) {
    std::lock_guard lock(m_mutex);
    m_pieceSize = bytes;
    for (auto& connection : m_connections) connection->pieceSize = bytes;
}

void GameServer::keepOrder() {
    std::lock_guard lock(m_mutex);
    m_isInOrder = true;
    for (auto& connection : m_connections) connection->isInOrder = true;
}

void GameServer::joinFrames(int count) {
    std::lock_guard lock(m_mutex);
    m_joined = count;
}

int GameServer::connectionCount() const {
    std::lock_guard lock(m_mutex);
    return int(m_connections.size());
}

// Reads a single entry and adds nothing up: the total of a request is an entry of its own, under
// code 0.
int GameServer::requestCount(const std::string& request, int operation) const {
    std::lock_guard lock(m_mutex);
    const auto found = m_counts.find({request, operation});
    return found == m_counts.end() ? 0 : found->second;
}

std::map<std::pair<std::string, int>, int> GameServer::requestCounts() const {
    std::lock_guard lock(m_mutex);
    return m_counts;
}

void GameServer::addFault(SimulatedFault fault) {
    std::lock_guard lock(m_mutex);
    m_faults.push_back(std::move(fault));
}

// Removes and returns the oldest matching fault, so two faults queued for the same request affect
// two requests in turn. A fault with operation 0 matches any code. If none matches, the result has
// default values, which simulate nothing. The caller must hold m_mutex.
GameServer::SimulatedFault GameServer::takeFault(const std::string& request, int operation) {
    const auto found = std::find_if(m_faults.begin(), m_faults.end(), [&](const SimulatedFault& each) {
        return each.request == request && (each.operation == 0 || each.operation == operation);
    });
    if (found == m_faults.end()) return {request, operation};
    const SimulatedFault fault = *found;
    m_faults.erase(found);
    return fault;
}

// The casts to Session in this class rely on this function creating no other kind of connection.
std::unique_ptr<TcpServer::Connection> GameServer::accept() {
    auto session = std::make_unique<Session>(*this);
    session->pieceSize = m_pieceSize;
    session->isInOrder = m_isInOrder;
    return session;
}

void GameServer::received(Connection& connection) { static_cast<Session&>(connection).readFrames(); }

void GameServer::work() {
    const std::int64_t now = engine::clock::seconds();
    // Ticks the sessions at most once for each reading of the clock in seconds. If three seconds
    // pass between two calls, they get one tick, not three.
    if (std::exchange(m_lastTick, now) != now)
        for (auto& connection : m_connections) static_cast<Session&>(*connection).tick();
    // Save before the answers are sent, so that nothing that a client was granted can be lost. Changes made by ticks need not be
    // saved: ticks can repeat them.
    if (m_isChanged) save();
}

}
