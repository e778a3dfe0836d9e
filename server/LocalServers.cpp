/*
 * Runs the game server and the web services as one unit, from opening the saved realm to saving it
 * at the end. `start` locks the file, creates both servers, loads or founds the realm and opens
 * the ports, in this order. `serveNamedCommands`, `offerDownloads` and `step` use the servers that
 * `start` creates, so they must come after it. `stop` undoes everything, and the destructor calls
 * it too.
 */
#include "server/LocalServers.h"

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "Classes/command/account/SessionCommands.h"
#include "Classes/net/NetController.h"
#include "Classes/net/PushBase.h"
#include "engine/base/Dictionary.h"
#include "engine/device/Json.h"
#include "engine/run/Director.h"
#include "server/Downloads.h"
#include "server/Hooks.h"

namespace server {

namespace {
void handOver(const std::string& name, const std::string& json) {
    engine::Dictionary* push = engine::Dictionary::create();
    push->setString(name, "cmd");
    if (engine::Object* params = engine::Json::parse(json, name).toObject()) push->setObject(params, "params");
    game::PushBase::handleResponse(push);
}
}

LocalServers::LocalServers() = default;

LocalServers::~LocalServers() { stop(); }

bool LocalServers::start(const Options& options) {
    m_options = options;
    // If the file is a link, use its target: saving replaces the file, and would otherwise replace the link.
    std::error_code error;
    // This fails if the file does not exist yet or no file is given. The path then stays as it was
    // passed.
    if (const auto target = std::filesystem::canonical(options.file, error); !error) m_options.file = target;
    const std::string& file = m_options.file;
    if (!file.empty() && m_lock.emplace(file).isRefused()) return false;
    m_game = std::make_unique<GameServer>(options.token);
    m_web = std::make_unique<WebServices>(*m_game);
    // Founding is skipped when `keepIn` succeeds, so that the first account is not added to a kept
    // realm again.
    if (file.empty() || !m_game->keepIn({file, options.reportUnsaved})) foundRealm();
    if (!m_game->listen(options.gamePort) || !m_web->listen(options.webPort)) return false;
    m_isRunning = true;
    if (options.stepped) return true;
    m_game->startThread();
    m_web->startThread();
    return true;
}

void LocalServers::foundRealm() {
    // Add the player and his account in a single change: the realm is saved after each one, and the file must never hold a player
    // without an account.
    m_game->changeRealm([this](Realm& realm) {
        OnNewRealm::run(realm);
        realm.addPlayer(uid, openId, m_options.newPlayer ? Realm::Start::New : Realm::Start::Sample);
        WebServices::addAccount(realm, openId, uid);
    });
}

void LocalServers::stop() {
    if (std::exchange(m_serving, nullptr)) game::NetController::shared()->setAnswerer(nullptr);
    // After a failed start this returns early and keeps `m_lock`, so that `isGameInUse` can still
    // tell the reason. It also makes a second call harmless.
    if (!std::exchange(m_isRunning, false)) return;
    downloads::offerAt("");
    m_web->stop();
    m_game->stop();
    m_game->save();
    // Comes after the last save, so that no other process can take the file before it is complete.
    m_lock.reset();
}

void LocalServers::serveNamedCommands() {
    m_serving = std::make_shared<bool>();
    game::NetController::shared()->setAnswerer(
        [this](const std::string& name, engine::Dictionary* params) { return m_game->answerCommand(name, params); });
    // Holds only a weak pointer, so that `stop` can end the serving by resetting `m_serving`. The
    // inner function copies the name and the JSON, because it runs later, when the references may
    // no longer be valid.
    m_game->setCarrier([serving = std::weak_ptr(m_serving)](const std::string& name, const std::string& json) {
        engine::Director::getInstance()->performOnMainThread([=] {
            if (!serving.expired()) handOver(name, json);
        });
    });
}

void LocalServers::offerDownloads() {
    downloads::offerAt(m_web->address());
    game::announceDownloads(downloads::packs());
}

void LocalServers::step() {
    m_web->step();
    m_game->step();
}

int runUntilInterrupted(const LocalServers::Options& options) {
    // Block the signals before any thread starts. The threads inherit this, so that only `sigwait` below receives the signals.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    LocalServers servers;
    if (!servers.start(options)) {
        std::fprintf(stderr, "The port is taken.\n");
        return 1;
    }
    std::printf("game server: 127.0.0.1:%d, token %s\nweb services: %s\n", servers.game().port(), servers.token().c_str(),
                servers.web().address().c_str());
    // Without this, a program that reads the output through a pipe might not see the port while
    // the process waits.
    std::fflush(stdout);
    int signal;
    sigwait(&signals, &signal);
    // Leaving the function destroys `servers`, which stops them and saves the realm.
    return 0;
}

}
