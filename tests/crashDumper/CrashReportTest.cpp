/*
 * Exercises the crash reporter by letting child processes fault and then reading, in the parent,
 * the log file they leave behind. The fixture forks, installs the handler in the child and hands
 * back the wait status, so a test can check both how the process ended and what was written. The
 * later tests call the region map, the report buffer and the call stack directly in the test's own
 * process.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>

#include "crashDumper/CCCallStack.h"
#include "crashDumper/CCCrashDump.h"
#include "crashDumper/CCCrashHandler.h"
#include "crashDumper/CCRegionMap.h"
#include "engine/device/Files.h"
#include "engine/device/Log.h"

using namespace game;

namespace {
/// Causes a fault in the game's library, by retaining an invalid object.
__attribute__((no_sanitize("undefined"))) void crashInside() { reinterpret_cast<engine::Object*>(16)->retain(); }

/// Causes a fault in this program's own code.
__attribute__((noinline, no_sanitize("address", "undefined"))) void crashOutside() {
    // Volatile keeps the compiler from dropping the store. Address 16 lies in no mapped region, so
    // the write faults.
    volatile int* nothing = reinterpret_cast<volatile int*>(16);
    *nothing = 1;
}

struct CrashReportTest : testing::Test {
    CrashReportTest() {
        engine::Files::shared()->createDirectory(folder);
        // Without this, a report from an earlier test would make the check that no file exists
        // fail.
        file.deleteFile();
    }
    /// Installs the crash handler in a child process, calls `crash` there, and returns how the process ended.
    int inChild(void (*crash)(), void (*previous)(int) = SIG_DFL) {
        pid_t child = fork();
        if (child == 0) {
            // Comes before init, so that `previous` is already in place when the crash handler is
            // installed.
            signal(SIGSEGV, previous);
            CCCrashHandler::sharedHandler()->init(folder);
            crash();
            // Reached only if `crash` returns. The child must not go on to run the parent's
            // remaining tests.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        return status;
    }
    std::string folder = engine::Files::shared()->getWritablePath();
    // Declared after `folder`, because members are initialised in this order and the path is built
    // from it.
    CCFileDumpper file{folder + "zd_crash.log"};
};
}

TEST_F(CrashReportTest, ReportsWhereTheGameCrashed) {
    file.write("the last report, which is longer than any other\n");
    int status = inChild(crashInside);
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGSEGV) << "the signal must still end the process";
    std::string text = file.read();
    EXPECT_EQ(text.find("[PC:0x"), 0u) << text;
    // Of the fault address only the leading zeros are compared, which leaves room for the offset
    // of the member that retain() touches.
    for (const char* part : {"]Process crash with signal SIGSEGV:segmentation violation, fault address 0x000000", "\n    si_signo 11\n",
                             "\n    si_code ", "\nCrashed process: ", "CrashReportTest(", "\nCrashed thread: ", "\n    arm_r0:0x",
                             "\n    arm_r8:0x", "\n    arm_pc:0x", "libgame.so"})
        EXPECT_NE(text.find(part), std::string::npos) << part << " in " << text;
    EXPECT_EQ(text.find("the last report"), std::string::npos);
}

TEST_F(CrashReportTest, FaultsOutsideTheGameAreNotReported) {
    EXPECT_TRUE(WIFSIGNALED(inChild(crashOutside)));
    EXPECT_FALSE(file.isFileExist());
    // Status 42 can come only from this handler.
    int status = inChild(crashOutside, [](int) { _exit(42); });
    EXPECT_EQ(WEXITSTATUS(status), 42) << "the earlier handler must be called";
    EXPECT_TRUE(WIFSIGNALED(inChild(crashOutside, SIG_IGN)));
}

TEST_F(CrashReportTest, RegionsIncludeTheirEndAddress) {
    CCRegionMap* map = CCRegionMap::sharedRegionMap();
    map->refresh();
    auto address = reinterpret_cast<std::uintptr_t>(&engine::log::info);
    const CCRegionMap::Region* region = map->getRegionInfoByAddr(address);
    ASSERT_TRUE(region);
    EXPECT_TRUE(std::strstr(region->path, "libgame.so")) << region->path;
    EXPECT_EQ(map->getOffsetInRegionMappingByAddr(region->start + 255), 255u);
    EXPECT_STREQ(map->getAddressDesc(region->start + 255).text, "0x000000FF");
    EXPECT_TRUE(map->getRegionInfoByAddr(region->end));
    EXPECT_EQ(map->getRegionInfoByAddr(16), nullptr);
    // An address in no region comes back unchanged.
    EXPECT_EQ(map->getOffsetInRegionMappingByAddr(16), 16u);
}

TEST_F(CrashReportTest, LongLinesAndLongReportsAreCut) {
    CCCrashDump* dump = CCCrashDump::sharedDump();
    for (int i = 0; i < 5; ++i) dump->appendFormat("%s", std::string(20000, 'x').c_str());
    // A line is cut after 16384 characters. Two such lines with their line ends take 32770, and a
    // third would pass the 40000 checked next.
    EXPECT_EQ(std::strchr(dump->text(), '\n') - dump->text(), 16384);
    EXPECT_LT(std::strlen(dump->text()), 40000u);
    dump->clear();
    EXPECT_STREQ(dump->text(), "");
}

TEST_F(CrashReportTest, CallStacksContainTheirCallers) {
    const CCCallStack whole(1000);
    const auto caller = reinterpret_cast<std::uintptr_t>(__builtin_return_address(0));
    // Ignore the lowest bit: on ARM it is no part of the return address, but indicates the processor's mode.
    const auto isCaller = [caller](std::uintptr_t address) { return (address ^ caller) <= 1; };
    EXPECT_EQ(std::count_if(whole.getAddresses().begin(), whole.getAddresses().end(), isCaller), 1);
    // The argument limits the number of addresses.
    EXPECT_EQ(CCCallStack(2).getAddresses().size(), 2u);
}
