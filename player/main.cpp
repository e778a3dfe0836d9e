/*
 * Reads the options, then either answers at once (usage, list of screens, servers alone) or
 * prepares a game and hands control to `Player`, whose result becomes the exit code. The
 * preparation goes in order: the folder for the files, the local servers, then the settings that
 * name the server and token. All of these settings are written before `Player` is created. Bad
 * options end with 2, a failed start with 1.
 */
#include <SDL_main.h>

#include <cstdio>
#include <filesystem>
#include <optional>

#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/account/ServerChoice.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"
#include "player/DesktopShell.h"
#include "player/Options.h"
#include "player/Player.h"
#include "player/TrialDevice.h"
#include "server/LocalServers.h"
#include "server/kingdom/Court.h"
#include "server/store/Purchases.h"

int main(int count, char** arguments) {
    std::string problem;
    Options options = Options::parse(count, arguments, problem);
    // An unknown screen replaces a problem that `parse` has found; of several unknown screens, the
    // last is reported.
    for (const std::string& screen : options.screens)
        if (!game::ViewTable::find(screen)) problem = "no screen is named " + screen + "; --list shows the names";
    if (!problem.empty()) {
        std::fprintf(stderr, "%s\n", problem.c_str());
        return 2;
    }
    if (options.help) {
        std::fputs(Options::usage(), stdout);
        return 0;
    }
    if (options.list) {
        for (auto* entry : game::ViewTable::all()) std::puts(entry->name.c_str());
        return 0;
    }
    if (!engine::Files::shared()->isFileExist("local/text_en.ini")) {
        std::fputs("The game's data is missing: start the game in the folder that contains \"data\".\n", stderr);
        return 1;
    }
    if (options.serverOnly) return server::runUntilInterrupted({});

    // Messages for developers, such as "$update error code:1", would make each start look like a failed one.
    if (!options.namesViews) engine::log::setLevel(engine::log::Level::Warning);
    // A trial run simulates a new device. With other servers (`--web`), it uses the real device's files, because the account belongs to it.
    std::optional<TrialDevice> trialDevice;
    // Declared before the servers and thus destroyed after them, so the temporary folder still
    // exists while they shut down.
    if (options.isTrial() && options.web.empty()) trialDevice.emplace(options.newPlayer || options.atOnce);

    server::LocalServers servers;
    if (options.web.empty() && !options.noServer) {
        server::LocalServers::Options wishes;
        wishes.newPlayer = options.newPlayer;
        // Depends on the writable folder, so it must come after the choice of the device above. A
        // trial leaves the file name at its default.
        if (!options.isTrial()) wishes.file = engine::Files::shared()->getWritablePath() + "realm.bin";
        wishes.reportUnsaved = &showUnsaved;
        if (!servers.start(wishes)) {
            std::fputs(servers.isGameInUse() ? "The game is already open in another window.\n" : "The local servers cannot start.\n",
                       stderr);
            return 1;
        }
        servers.serveNamedCommands();
        if (!options.isTrial()) servers.game().changeRealm(server::advertiseOffers);
        if (options.gameMaster)
            servers.game().changeRealm([](server::Realm& realm) { server::enthrone(realm, server::LocalServers::uid); });
        // Forget a server that was chosen before the last exit: the local server now has another port.
        game::ServerChoice().take();
        game::Settings::set("web", servers.web().address());
        game::Settings::set("token", servers.token());
        if (options.updates) servers.offerDownloads();
    }
    if (!options.web.empty()) game::Settings::set("web", options.web);
    // Comes after the local servers' settings, so that a token from the options replaces theirs.
    if (!options.token.empty()) game::Settings::set("token", options.token);
    if (options.gameMaster) game::Settings::set("gameMaster", "1");
    if (!options.channel.empty()) game::Settings::set("channel", options.channel);
    if (!options.photo.empty()) {
        game::Settings::set("photo", std::filesystem::absolute(options.photo));
        game::Settings::set("ownPictures", "1");
    }
    // The temporary `Player` is destroyed at the end of this statement, before the servers and the
    // trial folder.
    return Player(options).run();
}
