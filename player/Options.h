#pragma once

#include <string>
#include <vector>

/// What the command line asks of the player.
struct Options {
    struct Tap {
        float x, y;  // in the picture's pixels, from its upper left corner
        int frame;   // −1: a moment after the one before
    };
    int width = 640, height = 852;
    bool sizeGiven = false;
    std::vector<std::string> screens;
    bool list = false, atOnce = false, newPlayer = false;
    std::string shot;
    int frames = 0;  // 0: until the picture has settled
    std::vector<Tap> taps;
    std::string web, token, photo, channel;
    bool gameMaster = false;
    bool updates = false;
    bool namesViews = false;
    bool serverOnly = false, noServer = false;
    bool help = false;

    /// A run that starts from the samples and leaves nothing behind.
    bool isTrial() const { return !screens.empty() || !shot.empty() || newPlayer; }

    static const char* usage();
    /// Says in `problem` what cannot be understood.
    static Options parse(int count, char** arguments, std::string& problem);
};
