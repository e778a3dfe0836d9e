#pragma once

#include <functional>

/// The way from any thread of the shell to the one that runs the frames and owns the game's state.
namespace game::frameThread {

/// The calling thread runs the frames from now on.
void claim();
/// At once on that thread; from another one, at the end of a frame.
void run(std::function<void()> work);
/// The same, and returns when it is done. While no frames run it gives up after a while, and the work is never done.
void runAndWait(const std::function<void()>& work);

}
