#include "player/Options.h"

#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <sstream>

const char* Options::usage() {
    return "Usage: ./play [options]\n"
           "Opens the game in a window, with its local servers. The mouse is the finger, the wheel pinches, Escape is the back key.\n"
           "The city is saved as you play, and jobs go on while the game is closed. Runs with --screen, --shot or --new-player\n"
           "start afresh, save nothing and leave the saved game alone. A game from the first hut that is saved begins in the game:\n"
           "More > Account > Start a new game.\n"
           "\n"
           "  --size WxH         the window's size; 640x852 unless given, as large as the screen allows\n"
           "  --new-player       begins before the tutorial, not in the sample city\n"
           "  --master           shows the settings of a game master, with gift codes and the lists of servers,\n"
           "                     and makes the player king; in a saved game he stays king\n"
           "  --updates          lets the local servers offer newer data, a picture pack and the script package\n"
           "  --photo FILE       offers to upload a head picture among the portraits; the device answers with this file\n"
           "  --channel NAME     the store that the game came from; nstore asks to accept the terms\n"
           "  --screen NAME      opens this screen with samples as soon as the city is there; not with --web;\n"
           "                     with --shot FOLDER also several: NAME,NAME\n"
           "  --list             names of all screens\n"
           "  --name-views       prints the class of each popup that opens\n"
           "  --shot FILE.png    needs no display: saves the picture once it has settled, and ends\n"
           "  --shot FOLDER      the same for each screen, as FOLDER/NAME.png\n"
           "  --frames N         with --shot: saves it after N frames, counted from when the city is there\n"
           "  --tap X,Y[@FRAME]  touches this place of the picture, counted from its upper left corner; can be repeated\n"
           "  --at-once          counts frames from the launch, for pictures of the way to the city; a screen still waits for the city\n"
           "  --web URL          uses the web services at this address instead of the local servers\n"
           "  --token DIGITS     the access token for them\n"
           "  --server-only      runs the local servers without the game\n"
           "  --no-server        runs the game without the local servers\n"
           "  --help             this text\n";
}

Options Options::parse(int count, char** arguments, std::string& problem) {
    Options options;
    char rest = 0;
    auto scan = [&rest](const std::string& text, const char* format, auto*... values) {
        return std::sscanf(text.c_str(), format, values..., &rest) == static_cast<int>(sizeof...(values));
    };
    std::map<std::string, std::function<void()>> flags = {
        {"--updates", [&] { options.updates = true; }},    {"--master", [&] { options.gameMaster = true; }},
        {"--help", [&] { options.help = true; }},          {"--list", [&] { options.list = true; }},
        {"--at-once", [&] { options.atOnce = true; }},     {"--server-only", [&] { options.serverOnly = true; }},
        {"--no-server", [&] { options.noServer = true; }}, {"--new-player", [&] { options.newPlayer = true; }},
        {"--name-views", [&] { options.namesViews = true; }},
    };
    std::map<std::string, std::function<bool(const std::string&)>> values = {
        {"--size",
         [&](const std::string& value) {
             options.sizeGiven = true;
             return scan(value, "%dx%d%c", &options.width, &options.height) && options.width >= 64 && options.height >= 64 &&
                    options.width <= 8192 && options.height <= 8192;
         }},
        {"--screen",
         [&](const std::string& value) {
             std::istringstream names(value);
             for (std::string name; std::getline(names, name, ',');) options.screens.push_back(name);
             return !value.empty();
         }},
        {"--shot", [&](const std::string& value) { return !(options.shot = value).empty(); }},
        {"--frames", [&](const std::string& value) { return scan(value, "%d%c", &options.frames) && options.frames > 0; }},
        {"--tap",
         [&](const std::string& value) {
             Tap tap{0, 0, -1};
             bool read =
                 scan(value, "%f,%f%c", &tap.x, &tap.y) || (scan(value, "%f,%f@%d%c", &tap.x, &tap.y, &tap.frame) && tap.frame >= 0);
             options.taps.push_back(tap);
             return read;
         }},
        {"--photo", [&](const std::string& value) { return !(options.photo = value).empty(); }},
        {"--channel", [&](const std::string& value) { return !(options.channel = value).empty(); }},
        {"--web", [&](const std::string& value) { return !(options.web = value).empty(); }},
        {"--token",
         [&](const std::string& value) {
             options.token = value;
             return !value.empty() && value.find_first_not_of("0123456789") == std::string::npos;
         }},
    };
    for (int i = 1; i < count && problem.empty(); ++i) {
        std::string name = arguments[i];
        if (flags.count(name))
            flags[name]();
        else if (!values.count(name))
            problem = "unknown option " + name;
        else if (++i == count)
            problem = name + " needs a value";
        else if (!values[name](arguments[i]))
            problem = name + " cannot be " + arguments[i];
    }
    if (problem.empty() && !options.screens.empty() && !options.web.empty())
        problem = "--screen cannot go with --web: samples would act on a real account";
    const std::filesystem::path shot = options.shot;
    if (problem.empty() && options.screens.size() > 1 && (shot.empty() || shot.extension() == ".png"))
        problem = "several screens need --shot with a folder";
    return options;
}
