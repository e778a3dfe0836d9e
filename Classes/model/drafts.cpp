#include "Classes/model/drafts.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatInfo.h"
#include "engine/device/Json.h"
#include "engine/device/UserDefaults.h"

namespace game {

namespace {
std::string keyOf(const std::string& page) { return "draft." + data()->playerInfo.uid + "." + page; }
std::string keyOfList(const std::string& list) { return list + ".unanswered"; }

bool beginsWith(const std::string& typed, const std::string& text) {
    const bool isOpening = !text.empty() && typed.compare(0, text.size(), text) == 0;
    return isOpening && (typed.size() == text.size() || std::isspace(static_cast<unsigned char>(typed[text.size()])));
}

void keepUnanswered(const std::string& list, const std::vector<drafts::Unanswered>& all) {
    Array* rows = Array::create();
    for (const drafts::Unanswered& each : all)
        rows->addObject(rowOf({{"page", each.page}, {"text", each.text}, {"receiver", each.receiver}, {"time", each.time}}));
    drafts::keep(keyOfList(list), all.empty() ? "" : Json::fromObject(rows));
}
}

std::string drafts::get(const std::string& page) { return defaults()->getStringForKey(keyOf(page)); }

void drafts::keep(const std::string& page, const std::string& text) {
    UserDefaults* settings = defaults();
    if (text.empty())
        settings->removeKey(keyOf(page));
    else
        settings->setStringForKey(keyOf(page), text);
}

void drafts::change(const std::function<void()>& step) {
    post("draft.keep");
    step();
    post("draft.show");
}

void drafts::giveBack(const std::string& page, const std::string& text) {
    change([&] {
        const std::string typed = get(page);
        keep(page, text + (typed.empty() || typed.front() == ' ' ? "" : " ") + typed);
    });
}

void drafts::takeOut(const std::string& page, const std::string& text) {
    change([&] {
        const std::string typed = get(page);
        if (!beginsWith(typed, text)) return;
        keep(page, typed.size() == text.size() ? "" : typed.substr(text.size() + 1));
        if (get(page).empty()) keep(receiverOf(page), "");
    });
}

std::string drafts::receiverOf(const std::string& page) { return page + ".to"; }

std::string drafts::returnedTo(const std::string& page) { return page + ".returned"; }

std::string drafts::pageOfChat(int channel, const std::string& boardId) {
    return "chat." + std::to_string(channel) + "." + (channel == ChatInfo::Alliance ? data()->playerInfo.getAllianceId() : boardId);
}

// Texts without an answer

bool drafts::Unanswered::mayBeIn(const std::set<std::string>& partner, int latest) const {
    constexpr int clocksDiffer = 5;
    return partner.count(receiver) && latest + clocksDiffer >= time;
}

std::vector<drafts::Unanswered> drafts::unanswered(const std::string& list) {
    std::vector<Unanswered> all;
    const std::string kept = get(keyOfList(list));
    if (kept.empty()) return all;
    for (const Json& row : Json::parse(kept, "the unanswered texts"))
        all.push_back({row.getString("page"), row.getString("text"), row.getString("receiver"), static_cast<int>(row.getInt("time"))});
    // Some texts never arrive, and the game would ask for them at each log-in.
    constexpr int longestWait = 7 * secondsPerDay;
    all.erase(std::remove_if(all.begin(), all.end(), [](const Unanswered& each) { return each.time + longestWait < now(); }), all.end());
    return all;
}

void drafts::addUnanswered(const std::string& list, const Unanswered& sent) {
    constexpr std::size_t most = 10;
    std::vector<Unanswered> all = unanswered(list);
    if (all.size() == most) all.erase(all.begin());
    all.push_back(sent);
    keepUnanswered(list, all);
}

void drafts::confirm(const std::string& list, const std::string& line, int time, const std::set<std::string>& partner) {
    std::vector<Unanswered> all = unanswered(list);
    const auto arrived = std::find_if(all.begin(), all.end(), [&](const Unanswered& each) {
        // The chat masks some words.
        const bool isText = line == each.text || line == LocalController::shared()->getStringWithoutBlock(each.text);
        return isText && each.mayBeIn(partner, time);
    });
    if (arrived == all.end()) return;
    const Unanswered sent = *arrived;
    all.erase(arrived);
    keepUnanswered(list, all);
    const bool hasReturned = get(returnedTo(sent.page)) == sent.text;
    takeOut(hasReturned ? returnedTo(sent.page) : sent.page, sent.text);
    post("draft.arrived", String::create(sent.page));
}

}
