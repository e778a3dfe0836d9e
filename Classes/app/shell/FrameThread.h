#pragma once

#include <functional>

/// Passes work from any thread of the shell to the frame thread, which runs the frames and owns the game's state.
namespace game::frameThread {

/// Makes the calling thread the frame thread.
void claim();
/// Runs the work on the frame thread: at once if called there, otherwise at the end of a frame.
void run(std::function<void()> work);
/// Like `run`, but waits until the work is done. If no frames run, gives up after a while; the work is then never done.
void runAndWait(const std::function<void()>& work);

}
