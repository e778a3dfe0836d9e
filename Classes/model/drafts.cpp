#include "Classes/model/drafts.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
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
        rows->addObject(rowOf({{"page", each.page},
                               {"text", each.text},
                               {"receiver", each.receiver},
                               {"time", each.time},
                               {"name", each.name},
                               {"isUnderWay", each.isUnderWay}}));
    drafts::keep(keyOfList(list), all.empty() ? "" : Json::fromObject(rows));
}

void forget(const std::string& list, const drafts::Unanswered& sent) {
    std::vector<drafts::Unanswered> all = drafts::unanswered(list);
    const auto isSame = [&](const drafts::Unanswered& each) { return each.isSameLetter(sent) && each.time == sent.time; };
    all.erase(std::remove_if(all.begin(), all.end(), isSame), all.end());
    keepUnanswered(list, all);
}

/// Puts the texts whose requests were under way when the game ended back into their drafts.
void returnLost(const std::string& list) {
    for (drafts::Unanswered each : drafts::unanswered(list)) {
        if (!std::exchange(each.isUnderWay, false)) continue;
        forget(list, each);
        drafts::addUnanswered(list, each);
        if (drafts::isUnderWay(list, each)) continue;
        if (each.name.empty())
            drafts::restore(each.page, each.text);
        else
            drafts::addReturned(each.page, each.name, each.text);
    }
}

const InitStepEntry s_lostTexts(47, [](Dictionary*) {
    for (const std::string& list :
         {std::string(drafts::letters), drafts::pageOfChat(ChatInfo::Country, ""), drafts::pageOfChat(ChatInfo::Alliance, "")})
        returnLost(list);
});

/// Returns the texts of this page that the server has not confirmed. A chat channel has a list of its own, and all letters share one.
std::vector<drafts::Unanswered> unansweredFrom(const std::string& page) {
    std::vector<drafts::Unanswered> all = drafts::unanswered(page);
    for (const drafts::Unanswered& each : drafts::unanswered(drafts::letters))
        if (each.page == page) all.push_back(each);
    return all;
}

/// Returns the position in a draft at which `text` is or belongs: the texts of failed requests are at the beginning, the oldest first.
std::size_t placeOf(const std::string& text, const std::string& page, const std::string& typed) {
    std::size_t place = 0;
    for (const drafts::Unanswered& each : unansweredFrom(page)) {
        if (each.text == text) break;
        if (!each.isUnderWay && beginsWith(typed.substr(place), each.text)) place = std::min(typed.size(), place + each.text.size() + 1);
    }
    return place;
}

/// Removes the text from its place in the page's draft, see `placeOf`. Returns false if it is not there.
bool removeText(const std::string& page, const std::string& text) {
    const std::string typed = drafts::get(page);
    std::size_t place = placeOf(text, page, typed);
    // If an earlier failed text is the beginning of this one, `placeOf` has skipped it.
    if (!beginsWith(typed.substr(place), text)) place = 0;
    if (!beginsWith(typed.substr(place), text)) return false;
    const std::string before = typed.substr(0, place), after = typed.substr(std::min(typed.size(), place + text.size() + 1));
    drafts::keep(page, after.empty() && !before.empty() ? before.substr(0, before.size() - 1) : before + after);
    if (drafts::get(page).empty()) drafts::keep(drafts::receiverOf(page), "");
    return true;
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

void drafts::restore(const std::string& page, const std::string& text) {
    change([&] {
        const std::string typed = get(page);
        const std::size_t place = placeOf(text, page, typed);
        const std::string before = typed.substr(0, place), after = typed.substr(place);
        const bool isJoined = before.empty() || before.back() == ' ';
        keep(page, before + (isJoined ? "" : " ") + text + (after.empty() || after.front() == ' ' ? "" : " ") + after);
    });
}

void drafts::removeSent(const std::string& page, const std::string& text) {
    change([&] { removeText(page, text); });
}

std::string drafts::receiverOf(const std::string& page) { return page + ".to"; }

std::string drafts::returnedTo(const std::string& page) { return page + ".returned"; }

void drafts::addReturned(const std::string& page, const std::string& receiver, const std::string& text) {
    std::string place = returnedTo(page);
    while (!get(place).empty()) place = returnedTo(place);
    keep(place, text);
    keep(receiverOf(place), receiver);
}

void drafts::takeReturned(const std::string& page) {
    const std::string next = returnedTo(page);
    if (!get(page).empty() || get(next).empty()) return;
    keep(page, get(next));
    keep(receiverOf(page), get(receiverOf(next)));
    keep(next, "");
    keep(receiverOf(next), "");
    takeReturned(next);
}

std::string drafts::pageOfChat(int channel, const std::string& boardId) {
    return "chat." + std::to_string(channel) + "." + (channel == ChatInfo::Alliance ? data()->playerInfo.getAllianceId() : boardId);
}

// Unanswered texts

bool drafts::Unanswered::isSameLetter(const Unanswered& other) const {
    return page == other.page && text == other.text && receiver == other.receiver;
}

bool drafts::Unanswered::mayBeIn(const std::set<std::string>& partner, int latest) const {
    constexpr int clocksDiffer = 5;
    return partner.count(receiver) && latest + clocksDiffer >= time;
}

std::vector<drafts::Unanswered> drafts::unanswered(const std::string& list) {
    std::vector<Unanswered> all;
    const std::string kept = get(keyOfList(list));
    if (kept.empty()) return all;
    for (const Json& row : Json::parse(kept, "the unanswered texts"))
        all.push_back({row.getString("page"), row.getString("text"), row.getString("receiver"), static_cast<int>(row.getInt("time")),
                       row.getString("name"), row.item("isUnderWay").flag()});
    // Forget a text after a week without confirmation. Otherwise, each log-in would request the conversations to look for it.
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

std::function<void()> drafts::keepWhileSending(const std::string& list, Unanswered sent) {
    sent.isUnderWay = true;
    std::vector<Unanswered> all = unanswered(list);
    // Forget the failed texts that have returned to the field and are part of this text now. Letters do not return to the same field.
    const auto isPart = [&](const Unanswered& each) {
        return !each.isUnderWay && each.page == sent.page && each.receiver == sent.receiver && sent.name.empty() &&
               sent.text.find(each.text) != std::string::npos;
    };
    all.erase(std::remove_if(all.begin(), all.end(), isPart), all.end());
    keepUnanswered(list, all);
    addUnanswered(list, sent);
    return [list, sent] { forget(list, sent); };
}

bool drafts::isUnderWay(const std::string& list, const Unanswered& sent) {
    const std::vector<Unanswered> all = unanswered(list);
    return std::any_of(all.begin(), all.end(), [&](const Unanswered& each) { return each.isUnderWay && each.isSameLetter(sent); });
}

void drafts::forgetFailed(const std::string& list, const Unanswered& sent) {
    std::vector<Unanswered> all = unanswered(list);
    const auto isFailed = [&](const Unanswered& each) { return !each.isUnderWay && each.isSameLetter(sent); };
    all.erase(std::remove_if(all.begin(), all.end(), isFailed), all.end());
    keepUnanswered(list, all);
}

void drafts::confirm(const std::string& list, const std::string& line, int time, const std::set<std::string>& partner) {
    std::vector<Unanswered> all = unanswered(list);
    const auto isLine = [&](const Unanswered& each) {
        // The server masks some words in the chat, so also compare with the masked text.
        const bool isText = line == each.text || line == LocalController::shared()->getStringWithoutBlock(each.text);
        return isText && each.mayBeIn(partner, time);
    };
    // If the player has sent the same text again, this line may belong to the request that is still under way: change no draft.
    const auto underWay = std::find_if(all.begin(), all.end(), [&](const Unanswered& each) { return each.isUnderWay && isLine(each); });
    if (underWay != all.end()) return forgetFailed(list, *underWay);
    const auto arrived = std::find_if(all.begin(), all.end(), isLine);
    if (arrived == all.end()) return;
    const Unanswered sent = *arrived;
    all.erase(arrived);
    keepUnanswered(list, all);
    change([&] {
        // Search the letters behind the draft first: the player may have begun the next letter with the same words.
        std::vector<std::string> places;
        for (std::string place = returnedTo(sent.page); !get(place).empty(); place = returnedTo(place)) places.push_back(place);
        places.push_back(sent.page);
        for (const std::string& place : places) {
            const std::string receiver = get(receiverOf(place));
            if ((receiver.empty() || receiver == sent.receiver) && removeText(place, sent.text)) return takeReturned(place);
        }
    });
    post("draft.arrived", String::create(sent.page));
}

}
