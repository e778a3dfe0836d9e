#pragma once

#include <functional>

/// Functions that pass work to the frame thread, which runs the frames and is the only one that may access the game's state. The Android
/// shell calls the game on other threads, too.
namespace game::frameThread {

/// Makes the calling thread the frame thread.
void claim();
/// Runs the function on the frame thread: at once if the caller is on that thread, otherwise at the end of a frame.
void run(std::function<void()> work);
/// Like `run`, but waits until the function has run. If it has not begun after two seconds, returns without running it.
void runAndWait(const std::function<void()>& work);

}
