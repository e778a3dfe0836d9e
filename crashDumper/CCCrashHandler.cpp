#include "crashDumper/CCCrashHandler.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>

#include "crashDumper/CCArmSingalCallStackWalker.h"
#include "crashDumper/CCCrashDump.h"
#include "crashDumper/CCRegionMap.h"

namespace game {

namespace {
constexpr std::size_t stackSize = 8192;
/// Number that is added to each character of a crash id. To read the id, subtract the number again.
constexpr char crashIdShift = 7;

void install(int signal, int flags, bool masksItself, struct sigaction* previous, void (*handler)(int, siginfo_t*, void*)) {
    struct sigaction action = {};
    action.sa_sigaction = handler;
    action.sa_flags = flags;
    sigemptyset(&action.sa_mask);
    if (masksItself) sigaddset(&action.sa_mask, signal);
    if (sigaction(signal, &action, previous) != 0) ::signal(signal, SIG_DFL);
}

/// Writes the crash id: the offsets of the fault and of its caller in their code regions, with `crashIdShift` added to each character.
void writeCrashId(char (&id)[40], std::uintptr_t pc, std::uintptr_t lr) {
    const CCRegionMap* map = CCRegionMap::sharedRegionMap();
    std::snprintf(id, sizeof id, "%08lX%08lX", static_cast<unsigned long>(map->getOffsetInRegionMappingByAddr(pc)),
                  static_cast<unsigned long>(map->getOffsetInRegionMappingByAddr(lr)));
    for (char* c = id; *c; ++c) *c = static_cast<char>(*c + crashIdShift);
}

/// Calls the signal handler that was installed before this one. Returns true if it has handled the fault, so that the thread can continue
/// at another address.
bool callPrevious(const struct sigaction& previous, int signal, siginfo_t* info, void* context) {
    if (previous.sa_handler == SIG_DFL || previous.sa_handler == SIG_IGN) return false;
    std::uintptr_t place = CCArmSingalCallStackWalker(context).getPC();
    if (previous.sa_flags & SA_SIGINFO)
        previous.sa_sigaction(signal, info, context);
    else
        previous.sa_handler(signal);
    return CCArmSingalCallStackWalker(context).getPC() != place;
}
}

CCCrashHandler::CCCrashHandler() = default;

// The handler is never destroyed, because the process may still crash while it ends.
CCCrashHandler* CCCrashHandler::sharedHandler() {
    static auto* instance = new CCCrashHandler;
    return instance;
}

void CCCrashHandler::init(const std::string& folder) {
    m_file = CCFileDumpper(folder + "zd_crash.log");
    m_process = getpid();
    m_thread = static_cast<int>(syscall(SYS_gettid));
    CCCrashDump::sharedDump();
    CCRegionMap* map = CCRegionMap::sharedRegionMap();
    map->refresh();
    if (const CCRegionMap::Region* own = map->getRegionInfoByAddr(reinterpret_cast<std::uintptr_t>(&writeCrashId))) {
        m_codeStart = own->start;
        m_codeEnd = own->end;
    }
    if (m_stack) return;

    // Add the system's minimum for a signal stack: on some processors, the saved registers take more space than the handler itself.
    std::size_t size = stackSize + static_cast<std::size_t>(std::max(0L, sysconf(_SC_MINSIGSTKSZ)));
    m_stack.reset(new char[size]);
    stack_t stack = {};
    stack.ss_sp = m_stack.get();
    stack.ss_size = size;
    sigaltstack(&stack, nullptr);
    install(SIGSEGV, SA_ONSTACK | SA_SIGINFO, false, &m_previous, cbCrashHandler);
}

const char* CCCrashHandler::getSignalDesc(int signal) {
    static const char* const descriptions[32] = {
        "NULL:Undefined",
        "SIGHUP:terminal line hangup",
        "SIGINT:interrupt program",
        "SIGQUIT:quit program",
        "SIGILL:illegal instruction",
        "SIGTRAP:trace trap",
        "SIGABRT:abort()",
        "SIGEMT:emulate instruction executed",
        "SIGFPE:floating-point exception",
        "SIGKILL:kill program",
        "SIGBUS:bus error",
        "SIGSEGV:segmentation violation",
        "SIGSYS:non-existent system call invoked",
        "SIGPIPE:write on a pipe with no reader",
        "SIGALRM:real-time timer expired",
        "SIGTERM:software termination signal",
        "SIGURG:urgent condition present on socket",
        "SIGSTOP:stop (cannot be caught or ignored)",
        "SIGTSTP:stop signal generated from keyboard",
        "SIGCONT:continue after stop",
        "SIGCHLD:child status has changed",
        "SIGTTIN:background read attempted from control terminal",
        "SIGTTOU:background write attempted to control terminal",
        "SIGIO:I/O is possible on a descriptor",
        "SIGXCPU:cpu time limit exceeded",
        "SIGXFSZ:file size limit exceeded",
        "SIGVTALRM:virtual time alarm",
        "SIGPROF:profiling timer alarm",
        "SIGWINCH:window size change",
        "SIGINFO:status request from keyboard",
        "SIGUSR1:user defined signal 1",
        "SIGUSR2:user defined signal 2",
    };
    return descriptions[signal >= 0 && signal < 32 ? signal : 0];
}

void CCCrashHandler::cbCrashHandler(int signal, siginfo_t* info, void* context) {
    struct sigaction current;
    if (sigaction(signal, nullptr, &current) == 0 && !(current.sa_flags & SA_SIGINFO)) {
        // Another library has installed this handler again, but without SA_SIGINFO, so the details of the fault are missing. Install it
        // properly and return: the fault then occurs again, with its details.
        install(signal, SA_SIGINFO, true, nullptr, cbCrashHandler);
        return;
    }
    const CCCrashHandler* handler = sharedHandler();
    handler->report(signal, info, context);
    if (!callPrevious(handler->m_previous, signal, info, context)) ::signal(signal, SIG_DFL);
}

void CCCrashHandler::report(int signal, const siginfo_t* info, const void* context) const {
    CCArmSingalCallStackWalker registers(context);
    std::uintptr_t pc = registers.getPC(), lr = registers.getLR();
    // Ignore faults outside the game's own code before using anything that threads share: a JVM causes faults on purpose, often and on many
    // threads at once.
    if (!isOwnCode(pc) && !isOwnCode(lr)) return;
    CCRegionMap* map = CCRegionMap::sharedRegionMap();
    map->refresh();
    char crashId[40];
    writeCrashId(crashId, pc, lr);

    auto number = [](const void* pointer) { return reinterpret_cast<unsigned long>(pointer); };
    CCCrashDump* dump = CCCrashDump::sharedDump();
    dump->appendFormat("[PC:%s LR:%s]Process crash with signal %s, fault address 0x%08lX, CrashID:%s", map->getAddressDesc(pc).text,
                       map->getAddressDesc(lr).text, getSignalDesc(signal), number(info->si_addr), crashId);
    dump->appendFormat("    si_signo %d", info->si_signo);
    dump->appendFormat("    si_errno %d", info->si_errno);
    dump->appendFormat("    si_code %d", info->si_code);
    dump->appendFormat("    si_pid %d", info->si_pid);
    dump->appendFormat("    si_uid %d", static_cast<int>(info->si_uid));
    dump->appendFormat("    si_status %d", info->si_status);
    dump->appendFormat("    si_addr 0x%08lX", number(info->si_addr));
    dump->appendFormat("    sigval si_value 0x%08lX", number(info->si_value.sival_ptr));
    dump->appendFormat("    si_band %ld", static_cast<long>(info->si_band));
    dump->appendFormat("    uc 0x%08lX", number(context));
    dumpProcInfo();
    registers.dump();
    m_file.deleteFile();
    m_file.write(dump->text());
    dump->clear();
}

void CCCrashHandler::dumpProcInfo() const {
    char name[256] = "";
    int file = open("/proc/self/cmdline", O_RDONLY | O_CLOEXEC);
    if (file >= 0) {
        if (read(file, name, sizeof name - 1) < 0) name[0] = '\0';
        close(file);
    }
    CCCrashDump* dump = CCCrashDump::sharedDump();
    dump->appendFormat("*** *** *** *** *** *** *** *** *** *** *** *** *** *** *** *** ");
    dump->appendFormat("Crashed process: %s(%d)", name, m_process);
    dump->appendFormat("Crashed thread: %d", m_thread);
}

bool CCCrashHandler::isOwnCode(std::uintptr_t address) const { return m_codeStart <= address && address < m_codeEnd; }

}
