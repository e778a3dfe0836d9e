// The `main` of all benchmarks.
#include <benchmark/benchmark.h>

#include <cstdio>

#include "engine/device/Files.h"

int main(int count, char** arguments) {
    if (!engine::Files::shared()->isFileExist("local/text_en.ini")) {
        std::fputs("The game's data is missing: start the benchmark in the folder that contains \"data\".\n", stderr);
        return 1;
    }
    benchmark::Initialize(&count, arguments);
    // `Initialize` has removed the arguments it knows from the list, so whatever is left besides
    // the program's name is a mistake and ends the run.
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
    return 0;
}
