#pragma once

#include <signal.h>

#include <cstdint>
#include <memory>
#include <string>

#include "crashDumper/CCFileDumpper.h"

namespace game {

/// Writes a report if the game's own code causes a segmentation fault, and then lets the process end as usual.
///
/// `init` allocates everything that a report needs, because a signal handler must not allocate memory.
class CCCrashHandler {
public:
    static CCCrashHandler* sharedHandler();
    /// Installs the handler. Reports go to "zd_crash.log" in this folder, which must end in "/".
    void init(const std::string& folder);
    static const char* getSignalDesc(int signal);

private:
    CCCrashHandler();
    static void cbCrashHandler(int signal, siginfo_t* info, void* context);
    void report(int signal, const siginfo_t* info, const void* context) const;
    void dumpProcInfo() const;
    bool isOwnCode(std::uintptr_t address) const;

    CCFileDumpper m_file{""};
    std::uintptr_t m_codeStart = 0, m_codeEnd = 0;  // address range of the game's code
    std::unique_ptr<char[]> m_stack;
    struct sigaction m_previous = {};
    int m_process = 0, m_thread = 0;
};

}
