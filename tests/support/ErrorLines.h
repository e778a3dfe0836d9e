#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "engine/device/Log.h"

/// Collects error lines during its lifetime, for tests that do not use `Stage`.
class ErrorLines {
public:
    ErrorLines() {
        engine::log::setListener([this](engine::log::Level level, const std::string& line) {
            std::lock_guard<std::mutex> lock(m_mutex);
            if (level == engine::log::Level::Error) m_lines.push_back(line);
        });
    }
    ~ErrorLines() { engine::log::setListener(nullptr); }
    /// Returns the error lines since the last call.
    std::vector<std::string> take() {
        std::lock_guard<std::mutex> lock(m_mutex);
        return std::exchange(m_lines, {});
    }

private:
    std::mutex m_mutex;
    std::vector<std::string> m_lines;
};
