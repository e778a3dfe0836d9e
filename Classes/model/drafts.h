#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace game::drafts {

/// What the player has typed on a page and not sent. It outlives the page, which closes when he looks at another app.
std::string get(const std::string& page);
void keep(const std::string& page, const std::string& text);

/// Runs `step` between "draft.keep", at which open pages keep what stands in their fields, and "draft.show", at which they show
/// their drafts again. So an answer may change drafts whether their pages are open, closed or open anew.
void change(const std::function<void()>& step);
/// Words whose request failed stand again before what was typed there since.
void giveBack(const std::string& page, const std::string& text);
/// The server has these words; what was typed behind them stays.
void takeOut(const std::string& page, const std::string& text);
/// The draft of a letter's receiver, and the place where a letter that failed waits while the page holds the next one.
std::string receiverOf(const std::string& page);
std::string returnedTo(const std::string& page);

/// Each channel of the chat is a page of its own, and so are each alliance's chat and message board.
std::string pageOfChat(int channel, const std::string& boardId);

/// A text whose request failed. The server has it all the same if only the answer was lost, and then it must not be sent again.
struct Unanswered {
    std::string page, text;
    /// The name or id of a letter's receiver; "" for a line of chat.
    std::string receiver;
    int time = 0;
    /// What the page's field for the receiver contained, if it has one.
    std::string name = "";
    /// The request has not ended, so the text is in no draft yet.
    bool isUnderWay = false;

    /// Whether a conversation with a partner of these names and ids, whose latest line is from this time, may contain the text.
    bool mayBeIn(const std::set<std::string>& partner, int latest) const;
};
/// The list of all letters. Each channel of the chat has a list of its own, named after its page.
constexpr const char* letters = "letters";
std::vector<Unanswered> unanswered(const std::string& list);
void addUnanswered(const std::string& list, const Unanswered& sent);
/// Stores a text while its request is under way; the returned function ends that. If the game ends first, the next log-in returns
/// the text to its page.
std::function<void()> keepWhileSending(const std::string& list, Unanswered sent);
/// To be called for each line by the player that the server sends. Takes an unanswered text out of its draft, and then posts
/// "draft.arrived" with the page.
void confirm(const std::string& list, const std::string& line, int time, const std::set<std::string>& partner = {""});

}
