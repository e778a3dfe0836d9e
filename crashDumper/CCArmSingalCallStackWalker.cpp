#include "crashDumper/CCArmSingalCallStackWalker.h"

#include <fcntl.h>
#include <ucontext.h>
#include <unistd.h>

#include "crashDumper/CCCrashDump.h"
#include "crashDumper/CCRegionMap.h"

namespace game {

#if defined(__x86_64__)
namespace {
/// Returns a word of this process's memory, or 0 if the address is not readable.
std::uintptr_t wordAt(std::uintptr_t address) {
    std::uintptr_t word = 0;
    int memory = open("/proc/self/mem", O_RDONLY | O_CLOEXEC);
    if (memory < 0) return 0;
    bool read = pread(memory, &word, sizeof word, static_cast<off_t>(address)) == sizeof word;
    close(memory);
    return read ? word : 0;
}
}
#endif

CCArmSingalCallStackWalker::CCArmSingalCallStackWalker(const void* context) {
    const mcontext_t& machine = static_cast<const ucontext_t*>(context)->uc_mcontext;
#if defined(__arm__)
    const unsigned long* registers = &machine.arm_r0;
    for (int i = 0; i < 11; ++i) m_r[i] = registers[i];
    m_fp = machine.arm_fp;
    m_ip = machine.arm_ip;
    m_sp = machine.arm_sp;
    m_lr = machine.arm_lr;
    m_pc = machine.arm_pc;
#elif defined(__aarch64__)
    for (int i = 0; i < 11; ++i) m_r[i] = machine.regs[i];
    m_fp = machine.regs[29];
    m_ip = machine.regs[16];
    m_sp = machine.sp;
    m_lr = machine.regs[30];
    m_pc = machine.pc;
#elif defined(__x86_64__)
    static const int names[] = {REG_RAX, REG_RBX, REG_RCX, REG_RDX, REG_RSI, REG_RDI, REG_R8, REG_R9, REG_R10, REG_R12, REG_R13};
    auto value = [&](int name) { return static_cast<std::uintptr_t>(machine.gregs[name]); };
    for (int i = 0; i < 11; ++i) m_r[i] = value(names[i]);
    m_fp = value(REG_RBP);
    m_ip = value(REG_R11);
    m_sp = value(REG_RSP);
    m_pc = value(REG_RIP);
    // This processor has no link register, so use the word on top of the stack instead. That word is the return address only in functions
    // that store nothing on the stack, such as those that copy and measure texts.
    m_lr = wordAt(m_sp);
#else
#error "Add the registers of this processor."
#endif
}

void CCArmSingalCallStackWalker::dump() const {
    CCCrashDump* dump = CCCrashDump::sharedDump();
    auto number = [](std::uintptr_t value) { return static_cast<unsigned long>(value); };
    for (int i = 0; i < 8; i += 4)
        dump->appendFormat("    arm_r%d:0x%08lX    arm_r%d:0x%08lX    arm_r%d:0x%08lX    arm_r%d:0x%08lX", i, number(m_r[i]), i + 1,
                           number(m_r[i + 1]), i + 2, number(m_r[i + 2]), i + 3, number(m_r[i + 3]));
    dump->appendFormat("    arm_r8:0x%08lX    arm_r9:0x%08lX    arm_r10:0x%08lX", number(m_r[8]), number(m_r[9]), number(m_r[10]));

    const CCRegionMap* map = CCRegionMap::sharedRegionMap();
    struct {
        const char* name;
        std::uintptr_t value;
        bool isCode;  // whether the value is an address of code, which is shown relative to the start of its region
    } rows[] = {{"fp", m_fp, false}, {"ip", m_ip, true}, {"sp", m_sp, false}, {"lr", m_lr, true}, {"pc", m_pc, true}};
    for (auto& row : rows) {
        const CCRegionMap::Region* region = map->getRegionInfoByAddr(row.value);
        std::uintptr_t shown = region && row.isCode ? row.value - region->start : row.value;
        if (region)
            dump->appendFormat("    arm_%s:0x%08lX               %s", row.name, number(shown), region->path);
        else
            dump->appendFormat("    arm_%s:0x%08lX", row.name, number(shown));
    }
}

}
