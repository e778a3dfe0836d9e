// A missing particle file shows a default glow, and a missing sound is silent, so nobody notices either while playing. Each name that these
// tests report needs a line in data/art.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

using Names = std::set<std::string>;
using Lines = std::vector<std::string>;

/// Returns all lines with a quoted text from the sources and layouts below `folder`. Skips files that do not contain `word`.
Lines linesOf(const fs::path& folder, const std::string& word) {
    Lines lines;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".ccbi") continue;
        std::stringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        if (text.str().find(word) == std::string::npos) continue;
        for (std::string line; std::getline(text, line);)
            if (line.find('"') != std::string::npos && line[0] != '#') lines.push_back(line);
    }
    return lines;
}

/// Returns the text of the pattern's first capture group, for each match.
Names matches(const Lines& lines, const std::regex& pattern) {
    Names found;
    for (const std::string& line : lines)
        for (std::sregex_iterator each(line.begin(), line.end(), pattern), end; each != end; ++each) found.insert((*each)[1]);
    return found;
}

Names matches(const Lines& lines, const char* pattern) { return matches(lines, std::regex(pattern)); }

Names family(const std::string& stem, int first, int last) {
    Names names;
    for (int number = first; number <= last; ++number) names.insert(stem + std::to_string(number));
    return names;
}

/// Returns the names of the numbered files that a line of code uses: `"Stem_", 2, 6` means Stem_2 to Stem_6, `"Stem_", {1, 3}` means Stem_1
/// and Stem_3, `"Stem_", 3` or a loop up to 3 means Stem_1 to Stem_3. Any other line uses only Stem_1.
Names membersOf(const std::string& stem, const std::string& line) {
    static const std::regex range(R"(^, (\d+), (\d+))"), list(R"(^, \{([\d, ]+)\})"), count(R"(^, (\d+)\))"), loop(R"(<= (\d+);)");
    const std::string rest = line.substr(line.find('"' + stem + '"') + stem.size() + 2);
    std::smatch found;
    if (std::regex_search(rest, found, range)) return family(stem, std::stoi(found[1]), std::stoi(found[2]));
    if (std::regex_search(rest, found, count) || std::regex_search(line, found, loop)) return family(stem, 1, std::stoi(found[1]));
    if (!std::regex_search(rest, found, list)) return family(stem, 1, 1);
    Names names;
    for (const std::string& number : matches({found[1]}, R"((\d+))")) names.insert(stem + number);
    return names;
}

Names particlesInCalls(const Lines& lines) {
    const std::regex call(R"((create\w*Particle|addParticles?|addEffects?|addSparks|addEdge|sparkle)\()");
    // Skip other quoted texts in these lines: keys of dictionaries, members of layouts, and timelines.
    const std::regex name(R"re((?:Key\(|Timeline\(|\[|\.text\(|== )"[^"]*"|"([A-Za-z][\w -]*)")re");
    Names names;
    for (const std::string& line : lines) {
        if (!std::regex_search(line, call)) continue;
        for (const std::string& each : matches({line}, name))
            if (!each.empty()) names.merge(each.back() == '_' || each.back() == '-' ? membersOf(each, line) : Names{each});
    }
    return names;
}

std::string lacking(const Names& names, const std::string& folder, const std::string& ending) {
    std::string lines;
    for (const std::string& name : names)
        if (!fs::exists("build/package/" + folder + name + ending)) lines += name + "\n";
    return lines;
}

}

TEST(ParticlesAndSoundsTest, UsedParticleFilesExist) {
    const Lines code = linesOf("Classes", "Particle");
    Names named = particlesInCalls(code);
    EXPECT_GT(named.size(), 150u) << "the calls are no longer found";
    // Also collect the names in rows of tables, such as the effects of each flag.
    named.merge(matches(code, R"re(\{"([A-Z][\w ]*_(\d+|L|R))"[,}])re"));
    named.merge(matches(linesOf("data/ccbi", "<Particle "), R"re(<Particle name="(\w+)")re"));
    EXPECT_EQ(lacking(named, "particle/", ".plist"), "");
}

/// Checks that series of numbered particle files are complete. The test above finds only names and counts in the same line of code.
TEST(ParticlesAndSoundsTest, ParticleFamiliesAreComplete) {
    const std::vector<std::pair<Lines, int>> families = {
        // Attacks of monsters
        {{"rock_", "RockGolem_"}, 10},
        {{"FireBossDeath_"}, 9},
        {{"Griffin_LD_", "Griffin_RD_"}, 6},
        {{"rm_LD_", "rm_RD_"}, 5},
        {{"Crown_", "FireBossAttack_LD_", "FireBossAttack_RD_", "Shixianggui_LD_", "Shixianggui_RD_"}, 4},
        // The map
        {{"CityCollapse_", "CityMove_"}, 6},
        {{"CityBoss_"}, 5},
        {{"Collapse_L_", "Collapse_D_", "Collapse_R_", "Collapse_U_"}, 4},
        {{"Slave_"}, 3},
        // The city
        {{"Harvest_"}, 10},
        {{"GuideRegional_", "Construction_"}, 8},
        {{"SmithyFire_"}, 4},
        {{"CityMining_", "Collection_expF_"}, 3},
        {{"CityLumbering_"}, 2},
        // Screens
        {{"VIP-"}, 10},
        {{"ScienceOut_"}, 8},
        {{"Collection_exp_", "Collection_fig_"}, 5},
        {{"SkillIconGlowR_", "SkillIconGlowG_", "SkillIconGlowB_", "SkillIconGlowW_", "UiFire_", "FireFlicker_", "FireGrow_", "Appear_"},
         4},
        {{"SkillBG_R_", "SkillBG_G_", "SkillBG_B_", "line_vertick_", "line_horizontal_"}, 2}};
    for (const auto& [stems, count] : families)
        for (const std::string& stem : stems) EXPECT_EQ(lacking(family(stem, 1, count), "particle/", ".plist"), "");
}

TEST(ParticlesAndSoundsTest, UsedSoundsExist) {
    const Lines code = linesOf("Classes", "Sound");
    Names effects = matches(code, R"re((?:playEffects|playSound|setClickSound)\("(\w+)")re");
    // Also collect the sounds in rows of tables, which are recognised by the first word of their name.
    effects.merge(matches(code, R"re("((ui|city|world|harvest)_[a-z]+)")re"));
    effects.merge(matches(linesOf("data/ccbi", "sound="), R"re(sound="(\w+)")re"));
    EXPECT_GT(effects.size(), 50u) << "the calls are no longer found";
    EXPECT_EQ(lacking(effects, "sounds/effects/", ".ogg"), "");

    const Names music = matches(code, R"re((?:playBGMusic|loadMusicByName)\("(\w+)")re");
    EXPECT_FALSE(music.empty());
    EXPECT_EQ(lacking(music, "sounds/background/", ".ogg"), "");
}
