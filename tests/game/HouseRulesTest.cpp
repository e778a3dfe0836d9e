// Checks the rules for source files that ARCHITECTURE.md describes.
#include <algorithm>
#include <cctype>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

/// Removes the comments, because they may quote names that the code does not use.
std::string withoutComments(std::istream& source) {
    std::string code, line;
    while (std::getline(source, line)) {
        bool isQuoted = false;
        for (size_t at = 0; at < line.size(); ++at) {
            if (line[at] == '\\')
                ++at;
            else if (line[at] == '"')
                isQuoted = !isQuoted;
            else if (!isQuoted && line.compare(at, 2, "//") == 0)
                line.resize(at);
        }
        code += line + "\n";
    }
    return code;
}

std::map<std::string, std::string> sourcesBelow(const fs::path& folder, const std::set<std::string>& endings = {".cpp", ".h"}) {
    std::map<std::string, std::string> sources;
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!endings.count(entry.path().extension())) continue;
        std::ifstream source(entry.path());
        sources[entry.path().generic_string()] = withoutComments(source);
    }
    return sources;
}

using Counts = std::map<std::string, int>;

/// Counts how often each short text between quotation marks occurs.
Counts allQuoted(const std::map<std::string, std::string>& sources) {
    constexpr size_t longestName = 60;
    Counts counts;
    for (const auto& [path, text] : sources)
        for (size_t start = text.find('"'), end; start != std::string::npos; start = end) {
            end = text.find('"', start + 1);
            if (end != std::string::npos && end - start < longestName) ++counts[text.substr(start + 1, end - start - 1)];
        }
    return counts;
}

/// Counts the string literals between each `opening` and the next character of `ends`. Skips literals to which the code appends something.
Counts quotedBehind(const std::map<std::string, std::string>& sources, const std::string& opening, const char* ends) {
    Counts counts;
    for (const auto& [path, text] : sources)
        for (size_t at = text.find(opening); at != std::string::npos; at = text.find(opening, at + 1)) {
            const size_t end = text.find_first_of(ends, at + opening.size());
            for (size_t start = text.find('"', at); start < end; start = text.find('"', start + 1)) {
                const size_t close = text.find('"', start + 1);
                if (close == std::string::npos) break;
                if (text.compare(close, 3, "\" +") != 0) ++counts[text.substr(start + 1, close - start - 1)];
                start = close;
            }
        }
    return counts;
}

/// Returns one line for each fault: a name that appears nowhere else in the sources and is not in `known`, or a name in `known` that needs
/// no exception any more.
std::string alone(const Counts& names, const Counts& all, const std::set<std::string>& known) {
    std::string lines;
    for (const auto& [name, count] : names)
        if (all.at(name) <= count && !known.count(name)) lines += name + "\n";
    for (const std::string& name : known)
        if (!names.count(name) || all.at(name) > names.at(name)) lines += name + " needs no exception any more\n";
    return lines;
}

/// The quoted words in the layout files, such as names of members and of other layouts.
class LayoutWords {
public:
    LayoutWords() {
        for (const auto& file : sourcesBelow("data/ccbi", {".ccbi"})) m_layouts[fs::path(file.first).stem()] = allQuoted({file});
    }
    std::set<std::string> behind(const Counts& names) const {
        std::set<std::string> words;
        gather(names, words);
        return words;
    }

    std::set<std::string> all() const {
        std::set<std::string> words;
        for (const auto& layout : m_layouts)
            for (const auto& word : layout.second) words.insert(word.first);
        return words;
    }

private:
    void gather(const Counts& names, std::set<std::string>& words) const {
        // Code may complete the name of a layout at run time, so the start of a name also counts if it has at least this many letters.
        constexpr size_t shortestBeginning = 10;
        for (const auto& each : names) {
            const std::string name = each.first.substr(0, each.first.find(".ccbi"));
            for (auto layout = m_layouts.lower_bound(name); layout != m_layouts.end() && layout->first.rfind(name, 0) == 0; ++layout) {
                if (layout->first != name && name.size() < shortestBeginning) break;
                if (!words.insert("layout " + layout->first).second) continue;
                for (const auto& word : layout->second) words.insert(word.first);
                gather(layout->second, words);
            }
        }
    }
    std::map<std::string, Counts> m_layouts;
};

/// Adds to the code a call of `member` for each name in a `BIND_MEMBERS`.
std::string withMembers(const std::string& code) {
    static const std::regex list(R"(BIND_MEMBERS\(layout, ([^)]*)\))"), name(R"(\w+)");
    std::string members;
    for (std::sregex_iterator found(code.begin(), code.end(), list), end; found != end; ++found)
        members += std::regex_replace((*found)[1].str(), name, ".member(\"$&\"");
    return code + members;
}

/// Whether the words of the layouts contain the member's name. Layouts write the numbered members of rows as "m_icon{n}".
bool holds(const std::set<std::string>& words, const std::string& member) {
    if (words.count(member)) return true;
    return std::any_of(words.begin(), words.end(), [&member](const std::string& word) {
        const size_t start = word.find('{'), end = word.find('}');
        if (start == 0 || end == std::string::npos || start > end) return false;
        const std::string tail = word.substr(end + 1);
        return member.size() > start + tail.size() && member.compare(0, start, word, 0, start) == 0 &&
               member.compare(member.size() - tail.size(), tail.size(), tail) == 0;
    });
}

/// Finds assignments that begin with `opening`, such as "data()->". Returns each assigned member, such as "mailCount.systemUnread", with
/// the path of a source that assigns it.
std::map<std::string, std::string> writtenBehind(const std::map<std::string, std::string>& sources, const std::string& opening) {
    std::map<std::string, std::string> written;
    for (const auto& [path, text] : sources)
        for (size_t at = text.find(opening); at != std::string::npos; at = text.find(opening, at + 1)) {
            const size_t start = at + opening.size();
            size_t end = start;
            while (std::isalnum(text[end]) || text[end] == '_' || (text[end] == '.' && std::isalpha(text[end + 1]))) ++end;
            const std::string member = text.substr(start, end - start);
            if (text[end] == '[') end = text.find(']', end) + 1;
            bool isWritten = at > 1 && (text.compare(at - 2, 2, "++") == 0 || text.compare(at - 2, 2, "--") == 0);
            for (const char* change : {" = ", " += ", " -= ", "++", "--"}) isWritten |= text.compare(end, std::strlen(change), change) == 0;
            if (isWritten) written[member] = path;
        }
    return written;
}

/// Returns the layer of a file: 0 for the engine, -1 for files outside the layers.
int layerOf(const std::string& path) {
    const std::vector<std::vector<const char*>> layers = {{"engine/"},
                                                          {"Classes/Ext/"},
                                                          {"Classes/model/"},
                                                          {"Classes/net/", "Classes/command/"},
                                                          {"Classes/controller/"},
                                                          {"Classes/receive/"},
                                                          {"Classes/view/", "Classes/scene/"}};
    for (size_t layer = 0; layer < layers.size(); ++layer)
        for (const char* folder : layers[layer])
            if (path.rfind(folder, 0) == 0) return static_cast<int>(layer);
    return -1;
}

}

TEST(HouseRules, NotificationsArePostedAndObserved) {
    const auto sources = sourcesBelow("Classes");
    const Counts all = allQuoted(sources);
    ASSERT_GT(all.size(), 1000u);

    // Notifications that nothing observes by name: screens read the change from the model, follow all notifications by `ModelWatch`, or
    // observe another one that is posted at the same time.
    const std::set<std::string> unheard{"ACHIEVEMENT_MEDAL_GET",
                                        "DAILYQEUST_BOX_INIT",
                                        "DAILYQEUST_INIT",
                                        "FB_open_invite_view",
                                        "MFBFans",
                                        "UserBindCancel",
                                        "WORLD_GET_MARCH",
                                        "_msg_transition_finished",
                                        "achievementStateChange",
                                        "achievementVisibleChange",
                                        "account.bindings",
                                        "activityNumChange",
                                        "activityScoreChange",
                                        "affairNumChange",
                                        "affairPeopleChange",
                                        "buy.confirm.ok",
                                        "changeNameBack",
                                        "chat_ban",
                                        "city_energy_update",
                                        "city_gcmreward_update",
                                        "generalAbilityChoose",
                                        "generalAbilityReset",
                                        "generalNumChange",
                                        "kingdom_palace_change",
                                        "mail_del_all_msg",
                                        "mail_send_gift_success",
                                        "mateTool.create.end",
                                        "msg.dynamic.download.finish",
                                        "msg.play.drop.rd",
                                        "msg.world.defail.view",
                                        "msg_alert_alliance_view_close",
                                        "msg_alliance_invites_data",
                                        "msg_facebook_help_change",
                                        "msg_march_update",
                                        "msg_platformUID",
                                        "msg_popup_remove",
                                        "msg_quick_troops_harvest",
                                        "msg_remove_cancel_btn",
                                        "msg_ret_waring_acc",
                                        "msg_science_cell_state",
                                        "msg_soldier_goldcreat",
                                        "msg_soldier_normal_creat",
                                        "msg_troops_battle",
                                        "msg_troops_soldier_update",
                                        "msg_update_activity_event",
                                        "msg_update_alliance_gift_data",
                                        "port.data.init",
                                        "questRewardDataBack",
                                        "worldAllianceRefresh",
                                        "world_monster_research_change"};
    Counts posted = quotedBehind(sources, "post(\"", "\"");
    for (const auto& [name, count] : quotedBehind(sources, "postAll({", "}")) posted[name] += count;
    EXPECT_EQ(alone(posted, all, unheard), "")
        << "posted, but never observed by name. If screens follow the change otherwise, add the name to `unheard`";

    // Notifications that the game observes, but never posts under a complete name: the engine and the shell post two of them, the tutorial
    // puts the names of two together, and the others are unused at present.
    const std::set<std::string> unposted{
        "_science_close",        "event_come_to_foreground", "guide_begin1",          "guide_begin2",           "msg_alliance_member_data",
        "msg_play_build_shadow", "msg_show_loadings_fqa",    "msg_stop_build_shadow", "onResponsed3rdPlatform", "sendSelfToWork"};
    EXPECT_EQ(alone(quotedBehind(sources, "addObserver(", ";"), all, unposted), "") << "observed, but never posted";
}

TEST(HouseRules, HeadersDoNotIncludeHigherLayers) {
    static const std::regex include("#include \"([^\"]+)\"");
    std::string lines;
    for (const char* folder : {"engine", "Classes"})
        for (const auto& [path, text] : sourcesBelow(folder)) {
            if (path.back() != 'h' || layerOf(path) < 0) continue;
            for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found)
                if (layerOf((*found)[1]) > layerOf(path)) lines += path + " includes " + (*found)[1].str() + "\n";
        }
    EXPECT_EQ(lines, "");
}

/// Screens must not change the player's state: that is the task of controllers and reply handlers. The test finds direct assignments only.
/// `reasons` lists the permitted ones.
TEST(HouseRules, ScreensDoNotChangeThePlayersState) {
    const std::map<const char*, std::set<std::string>> reasons{
        {"state of something that is open or running on the screen",
         {"battleSpeed", "isInOuterActivity", "isLoginAward", "isLoginStarted", "isMainHudCreated", "isPickingPicture", "isScoreSwitch",
          "isXmlDownloadStarted", "playerInfo.currentServerId"}},
        {"known at the start, before the log-in",
         {"analyticID", "clientVersion", "gaid", "gaidState", "gameUid", "language", "platform", "playerInfo.gmFlag", "publishChannel",
          "serverChoice", "serverList", "updateType"}},
        {"marks something as seen", {"curTotalPower", "lastTotalPower", "militaryNum"}},
        {"requested value that the reply does not contain", {"curMember", "feedCount", "icon", "territoryOnce"}},
        {"ends at a known time", {"donateAvailable"}},
        {"shown after the return to the city", {"fortSkillId", "harvestSkillId"}},
        {"received in replies to named commands", {"gold"}}};
    std::set<std::string> mayBeWritten;
    for (const auto& reason : reasons) mayBeWritten.insert(reason.second.begin(), reason.second.end());
    auto sources = sourcesBelow("Classes/view");
    sources.merge(sourcesBelow("Classes/scene"));
    std::map<std::string, std::string> written;
    for (const char* opening : {"data()->", "player().", "ownAlliance()."}) written.merge(writtenBehind(sources, opening));
    std::string lines;
    for (const auto& [member, path] : written)
        if (!mayBeWritten.erase(member)) lines += path + " writes " + member + "\n";
    for (const std::string& member : mayBeWritten) lines += member + " needs no exception any more\n";
    EXPECT_EQ(lines, "");
}

/// Finds misspelled members. At run time they would stay null without an error, because layouts may omit optional members.
TEST(HouseRules, LayoutsContainTheMembersOfTheirViews) {
    // Base classes whose layouts are named by derived classes or by callers. Their members are searched in all layouts.
    const std::set<std::string> bases{"BaseTileInfo", "MailGroupListView", "MailSideCells", "OfferNode"};
    const auto sources = sourcesBelow("Classes");
    const LayoutWords layouts;
    const std::set<std::string> everywhere = layouts.all();
    std::string lines;
    int count = 0;
    for (const auto& source : sources) {
        const Counts members = quotedBehind({{source.first, withMembers(source.second)}}, ".member(\"", "\"");
        if (members.empty()) continue;
        std::set<std::string> words = layouts.behind(allQuoted({source}));
        if (words.empty() || bases.count(fs::path(source.first).stem())) words = everywhere;
        for (const auto& [member, times] : members) {
            count += times;
            if (!holds(words, member)) lines += source.first + " needs " + member + ", which is in none of its layouts\n";
        }
    }
    EXPECT_GT(count, 3000);
    EXPECT_EQ(lines, "");
}

/// The game must not check for views that only player/samples registers, because they do not exist on a phone.
TEST(HouseRules, GameChecksOnlyForViewsThatItRegisters) {
    const auto sources = sourcesBelow("Classes");
    std::map<std::string, std::string> asking;
    for (const auto& [path, text] : sources)
        if (text.find("ViewTable::isA(") != std::string::npos) asking[path] = text;
    Counts asked = quotedBehind(asking, "isA(", ";");
    for (const auto& [name, count] : quotedBehind(asking, " is(\"", "\"")) asked[name] += count;
    ASSERT_GT(asked.size(), 3u);
    for (const auto& [name, count] : asked) {
        const auto registers = [entry = "ViewEntry<" + name + ">"](const auto& source) {
            return source.second.find(entry) != std::string::npos;
        };
        EXPECT_TRUE(std::any_of(sources.begin(), sources.end(), registers)) << name;
    }
}

/// fixedNames.txt contains names of classes, functions, public members, notifications, layouts and folders. The test finds them anywhere in
/// the code, so it does not notice a name that is missing in only one of several classes.
TEST(HouseRules, FixedNamesAreKept) {
    const auto endsName = [](unsigned char letter) { return !std::isalnum(letter) && letter != '_'; };
    std::set<std::string> present;
    for (const char* folder : {"Classes", "crashDumper"}) {
        auto sources = sourcesBelow(folder);
        for (const auto& quoted : allQuoted(sources)) present.insert(quoted.first);
        for (auto& [path, text] : sources) {
            std::replace_if(text.begin(), text.end(), endsName, ' ');
            std::istringstream names(text);
            present.insert(std::istream_iterator<std::string>(names), {});
        }
    }
    std::ifstream list("tests/game/fixedNames.txt");
    std::string missing;
    int count = 0;
    for (std::string name; list >> name; ++count)
        if (!present.count(name) && !fs::exists(name)) missing += name + "\n";
    EXPECT_GT(count, 6000);
    EXPECT_EQ(missing, "") << "The core's fixed interface (tests/game/fixedNames.txt) needs these names: restore them.";
}
