// Program `paint RECIPES OUT [WORD]`: generates the game's images, fonts, particle files and sounds from their recipes.
#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "tools/art/Font.h"
#include "tools/art/Parallel.h"
#include "tools/art/Particles.h"
#include "tools/art/Sheet.h"
#include "tools/art/Sound.h"
#include "tools/art/WorldMap.h"

namespace {

using Write = void (*)(const art::Section&, const art::Recipes&, const std::string& folder);

// The keys also decide which sections `main` turns into jobs: a heading that starts with another
// word, such as `model`, `map` or `colours`, is only input for others.
const std::map<std::string, Write> writers = {{"sheet", art::writeSheet}, {"font", art::writeFont},           {"sound", art::writeSound},
                                              {"music", art::writeSound}, {"particles", art::writeParticles}, {"tmx", art::writeWorldMap}};

std::string read(const std::filesystem::path& path) {
    // A file that can't be opened yields an empty string rather than an error. `main` relies on
    // this: a section without a record never matches its fingerprint, so it is painted.
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

/// Returns the source text of everything that affects all sections: colours, places, and this tool's own code. If it changes, everything is
/// painted again.
std::string sharedSource(const art::Recipes& recipes) {
    std::string source;
    for (const auto& section : recipes.sections)
        if (section.heading.word(0) == "colours" || section.heading.word(0) == "places") source += section.source;
    std::vector<std::filesystem::path> paths;
    for (const auto& entry : std::filesystem::directory_iterator(ART_SOURCES)) paths.push_back(entry.path());
    // The order of a directory listing is unspecified, so sort it; otherwise the same sources
    // could give another fingerprint and repaint everything.
    std::sort(paths.begin(), paths.end());
    for (const auto& path : paths) source += read(path);
    return source;
}

/// Returns the source text of a section and of all models and maps that it uses. If it changes, the section is painted again.
std::string sourceOf(const art::Section& section, const art::Recipes& recipes) {
    std::string source;
    // Names already looked up. This ends the search when models refer to each other in a circle,
    // and adds a model used twice only once.
    std::set<std::string> known;
    std::vector<const art::Section*> open{&section};
    const auto want = [&](const std::string& name) {
        if (name.empty() || !known.insert(name).second) return;
        for (const auto& model : recipes.sections)
            if ((model.heading.word(0) == "model" || model.heading.word(0) == "map") && model.heading.word(1) == name)
                open.push_back(&model);
    };
    while (!open.empty()) {
        const art::Section* next = open.back();
        open.pop_back();
        source += next->source;
        for (const auto& entry : next->entries) {
            want(entry.line.text("of"));
            // Any word after the first may name a model, as in `stand MODEL u,v`. Coordinates and
            // other words are looked up too, but add nothing unless a model or map has that name.
            for (std::size_t i = 1; i < entry.line.wordCount(); ++i) want(entry.line.word(i));
            for (const auto& detail : entry.details) want(detail.text("of"));
        }
    }
    return source;
}

// One section to paint. `section` points into the recipes, which must outlive the job; `name` is
// the path of its record file, and `fingerprint` is the text stored there after painting.
struct Job {
    const art::Section* section;
    std::string name;
    std::string fingerprint;
};

}

int main(int count, char** arguments) {
    if (count < 3) {
        std::fprintf(stderr, "paint RECIPES OUT [WORD]\n  WORD: paints only the sections whose heading contains it\n");
        return 2;
    }
    const std::string out = arguments[2], wanted = count > 3 ? arguments[3] : "";
    try {
        const art::Recipes recipes = art::Recipes::read(arguments[1]);
        const std::string shared = sharedSource(recipes);
        const std::filesystem::path record = std::filesystem::path(out) / "painted";
        std::vector<Job> jobs;
        for (const auto& section : recipes.sections) {
            const std::string kind = section.heading.word(0), name = kind + " " + section.heading.word(1);
            // The word is searched in kind and name together, so `sheet` selects all sheets. An
            // empty word is found in every name.
            if (!writers.count(kind) || name.find(wanted) == std::string::npos) continue;
            std::string file = section.heading.word(1);
            // Records lie side by side in one folder, so a `sheet` named `a/b` gets the record
            // `sheet.a.b`.
            std::replace(file.begin(), file.end(), '/', '.');
            const Job job{&section, record / (kind + "." + file),
                          std::to_string(std::hash<std::string>{}(shared + sourceOf(section, recipes)))};
            // A given word forces painting, even if the record is up to date.
            if (wanted.empty() && read(job.name) == job.fingerprint) continue;
            jobs.push_back(job);
            std::filesystem::create_directories((std::filesystem::path(out) / section.heading.word(1)).parent_path());
        }
        // `painted` must exist before the jobs run, because opening a record for writing doesn't
        // create its folder.
        for (const char* folder : {"sounds/background", "sounds/effects", "painted"})
            std::filesystem::create_directories(std::filesystem::path(out) / folder);

        bool failed = false;
        std::mutex report;
        const auto paint = [&](const Job& job) {
            try {
                writers.at(job.section->heading.word(0))(*job.section, recipes, out);
                // Written only once the writer has returned, so a changed section that fails keeps
                // its outdated record and is tried again on the next run.
                std::ofstream(job.name) << job.fingerprint;
            } catch (const std::exception& error) {
                // Jobs can fail on several threads at once; the lock guards `failed` as well as
                // the message. The other jobs carry on.
                const std::lock_guard<std::mutex> lock(report);
                std::fprintf(stderr, "paint: %s: %s\n", job.section->heading.word(1).c_str(), error.what());
                failed = true;
            }
        };
        // Start with the largest sections, which take longest.
        std::stable_sort(jobs.begin(), jobs.end(),
                         [](const Job& a, const Job& b) { return a.section->source.size() > b.section->source.size(); });
        art::inParallel(jobs.size(), [&](std::size_t i) { paint(jobs[i]); });
        return failed ? 1 : 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "paint: %s\n", error.what());
        return 1;
    }
}
