/*
 * Turns the command line into an Options value and holds the help text. The parser looks up each
 * argument in two tables, one for plain flags and one for options that take the next argument as
 * their value; the functions in these tables write straight into the result. Checks between
 * options follow after the loop, because options may come in any order. The first error ends the
 * work, and the caller must look at the problem text before using the result.
 */
#include "player/Options.h"

#include <cstdio>
#include <filesystem>
#include <functional>
#include <map>
#include <sstream>

const char* Options::usage() {
    return "Usage: ./play [options]\n"
           "Opens the game in a window, with its local servers. The mouse taps and drags, the wheel zooms and scrolls, Escape goes back.\n"
           "The city is saved as you play, and jobs go on while the game is closed. Runs with --screen, --shot or --new-player\n"
           "start with sample data, save nothing and do not change the saved game. To start a new game that is saved, choose in the\n"
           "game: More > Account > Start a new game.\n"
           "\n"
           "  --size WxH         the window's size; by default 640x852, enlarged or reduced to fit the display\n"
           "  --new-player       starts before the tutorial instead of in the sample city; this game is not saved\n"
           "  --master           shows the settings of a game master, with gift codes and the lists of servers,\n"
           "                     and makes the player king; in a saved game he stays king\n"
           "  --updates          lets the local servers offer newer data, picture packs and the script package\n"
           "  --photo FILE       adds the upload of a head picture to the portraits; the simulated device uploads this file\n"
           "  --channel NAME     the app store from which the game was installed; with nstore, the game asks to accept its terms\n"
           "  --screen NAME      opens this screen with sample data once the city has loaded; not with --web;\n"
           "                     with --shot FOLDER also several: NAME,NAME\n"
           "  --list             lists the names of all screens\n"
           "  --name-views       prints the class of each popup that opens, and messages for developers\n"
           "  --shot FILE.png    saves a screenshot once the screen no longer moves, and exits; needs no display\n"
           "  --shot FOLDER      saves a screenshot of each screen as FOLDER/NAME.png\n"
           "  --frames N         with --shot: saves it after N frames, counted from when the city or the screen has opened\n"
           "  --tap X,Y[@FRAME]  taps this place, counted from the upper left corner of the window (tests count from the lower left);\n"
           "                     can be repeated\n"
           "  --at-once          counts frames from the launch, for screenshots of the loading screens;\n"
           "                     with --screen, still from when the screen has opened\n"
           "  --web URL          uses the web services at this address instead of the local servers\n"
           "  --token DIGITS     the access token for these web services\n"
           "  --server-only      runs the local servers without the game\n"
           "  --no-server        runs the game without the local servers\n"
           "  --help             shows this text\n"
           "\n"
           "The variable LANG sets the language: LANG=de ./play --screen NAME. A saved game keeps the language of its first start, until\n"
           "you choose another one in the game: More > Language.\n";
}

// The problem text must be empty at the call, as a text already in it keeps the loop from reading
// any argument. If it is set on return, the options may be half filled or hold a rejected value.
Options Options::parse(int count, char** arguments, std::string& problem) {
    Options options;
    char rest = 0;
    // Accepts a text only if it matches as a whole. Each format must end in %c, which fills rest
    // if something is left over and so makes the count one too high. For two values, 640x852 gives
    // 2 and passes; 640x852p gives 3 and 640 gives 1, and both fail.
    auto scan = [&rest](const std::string& text, const char* format, auto*... values) {
        return std::sscanf(text.c_str(), format, values..., &rest) == static_cast<int>(sizeof...(values));
    };
    std::map<std::string, std::function<void()>> flags = {
        {"--updates", [&] { options.updates = true; }},
        {"--master", [&] { options.gameMaster = true; }},
        {"--help", [&] { options.help = true; }},
        {"--list", [&] { options.list = true; }},
        {"--at-once", [&] { options.atOnce = true; }},
        {"--server-only", [&] { options.serverOnly = true; }},
        {"--no-server", [&] { options.noServer = true; }},
        {"--new-player", [&] { options.newPlayer = true; }},
        {"--name-views", [&] { options.namesViews = true; }},
    };
    std::map<std::string, std::function<bool(const std::string&)>> values = {
        {"--size",
         [&](const std::string& value) {
             // Keeps the player from fitting the window to the display, so that the given size is
             // used as it is.
             options.sizeGiven = true;
             return scan(value, "%dx%d%c", &options.width, &options.height) && options.width >= 64 && options.height >= 64 &&
                    options.width <= 8192 && options.height <= 8192;
         }},
        {"--screen",
         [&](const std::string& value) {
             std::istringstream names(value);
             // A repeated option adds its names to the list. An empty name between two commas is
             // kept: a,,b gives three entries.
             for (std::string name; std::getline(names, name, ',');) options.screens.push_back(name);
             return !value.empty();
         }},
        {"--shot", [&](const std::string& value) { return !(options.shot = value).empty(); }},
        {"--frames", [&](const std::string& value) { return scan(value, "%d%c", &options.frames) && options.frames > 0; }},
        {"--tap",
         [&](const std::string& value) {
             Tap tap{0, 0, -1};
             // The first format fails on 10,20@30, because %c takes the @; the second one then
             // reads all three numbers. A negative frame is refused, so −1 can only mean that none
             // was given.
             bool read =
                 scan(value, "%f,%f%c", &tap.x, &tap.y) || (scan(value, "%f,%f@%d%c", &tap.x, &tap.y, &tap.frame) && tap.frame >= 0);
             // The order counts: the player dates a tap without a frame 24 frames after the one
             // before it. Two such taps alone are due in frames 24 and 48.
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
        // The lookup must come first, because [] would add an empty function for an unknown name,
        // and calling that throws. For an option with a value, i moves on to the value; if it
        // reaches the count, nothing is read.
        if (flags.count(name))
            flags[name]();
        else if (!values.count(name))
            problem = "unknown option " + name + "; --help lists the options";
        else if (++i == count)
            problem = name + " needs a value";
        else if (!values[name](arguments[i]))
            problem = name + " cannot be " + arguments[i] + "; --help explains it";
    }
    if (problem.empty() && !options.screens.empty() && !options.web.empty())
        problem = "--screen cannot go with --web: samples would act on a real account";
    const std::filesystem::path shot = options.shot;
    // One picture file cannot hold several screens: with two names, --shot out passes, while
    // --shot out.png or no --shot is a problem. A single screen may use either form.
    if (problem.empty() && options.screens.size() > 1 && (shot.empty() || shot.extension() == ".png"))
        problem = "several screens need --shot with a folder";
    return options;
}
