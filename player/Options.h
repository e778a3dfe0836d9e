#pragma once

#include <string>
#include <vector>

/// The command line options of the desktop app; `usage` describes them.
struct Options {
    struct Tap {
        float x, y;  // Pixels from the upper left corner of the picture.
        int frame;   // Frame in which the tap begins, counted like `frames`; −1: shortly after the previous tap.
    };
    int width = 640, height = 852;
    bool sizeGiven = false;
    std::vector<std::string> screens;
    bool list = false, atOnce = false, newPlayer = false;
    std::string shot;
    int frames = 0;  // Frames to run before the screenshot; 0: wait until the screen no longer moves.
    std::vector<Tap> taps;
    std::string web, token, photo, channel;
    bool gameMaster = false;
    bool updates = false;
    bool namesViews = false;
    bool serverOnly = false, noServer = false;
    bool help = false;

    /// Whether a run with the local servers starts with sample data and saves nothing.
    bool isTrial() const { return !screens.empty() || !shot.empty() || newPlayer; }

    static const char* usage();
    /// Parses the command line. If an argument is invalid, `problem` receives the error message.
    static Options parse(int count, char** arguments, std::string& problem);
};
