#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

namespace game::drafts {

/// The text that the player has typed on a page and not sent. A draft outlives its page, because a page may close when the player switches
/// to another app.
std::string get(const std::string& page);
void keep(const std::string& page, const std::string& text);

/// Runs `step`, which may change the drafts of open pages. Before it, the notification "draft.keep" makes these pages store what the player
/// has typed. After it, pages that observe "draft.show" show their drafts again.
void change(const std::function<void()>& step);
/// Puts a text whose request failed back into the draft, in front of what the player has typed since.
void restore(const std::string& page, const std::string& text);
/// Removes `text` from the page's draft, because the server has received it. What the player has typed after it stays.
void removeSent(const std::string& page, const std::string& text);
/// Returns the key of the draft for the receiver field of a letter's page.
std::string receiverOf(const std::string& page);
/// Returns the key of the draft that waits behind this one, see `addReturned`.
std::string returnedTo(const std::string& page);
/// Keeps a letter that could not be sent behind the page's draft and the letters that already wait there.
void addReturned(const std::string& page, const std::string& receiver, const std::string& text);
/// If the page's draft is empty, the first letter that waits behind it takes its place.
void takeReturned(const std::string& page);

/// Returns the key of a chat channel's draft. Each channel, each alliance's chat and each message board has a draft of its own.
std::string pageOfChat(int channel, const std::string& boardId);

/// A text that was sent but not confirmed: its request has failed or is still under way. If only the reply was lost, the server has the
/// text; `confirm` then removes it from the draft, so that the player does not send it twice.
struct Unanswered {
    std::string page, text;
    /// The name or id of a letter's receiver; "" for a line of chat.
    std::string receiver;
    int time = 0;
    /// The receiver that the player has entered on the page, or "".
    std::string name = "";
    /// True until the request ends.
    bool isUnderWay = false;

    /// Returns whether both are the same text from the same page to the same receiver, whenever they were sent.
    bool isSameLetter(const Unanswered& other) const;
    /// Returns whether the text may have arrived in a conversation. `partner` has the names and ids of the conversation's partner, `latest`
    /// is the time of its latest line.
    bool mayBeIn(const std::set<std::string>& partner, int latest) const;
};
/// Name of the list of unanswered letters. Each chat channel has a list of its own, named after its page.
constexpr const char* letters = "letters";
std::vector<Unanswered> unanswered(const std::string& list);
void addUnanswered(const std::string& list, const Unanswered& sent);
/// Stores a text while its request is under way. Call the returned function when the request ends. If the game ends first, the next log-in
/// returns the text to its page.
std::function<void()> keepWhileSending(const std::string& list, Unanswered sent);
/// Returns whether a request with the same letter is under way, see `isSameLetter`. If one of several such requests fails, leave the text
/// to the others: the draft must not contain it twice.
bool isUnderWay(const std::string& list, const Unanswered& sent);
/// Forgets the failed attempts to send this text to this receiver, because the player has sent it again. It is no longer in the draft, so
/// `confirm` must not remove it from a later draft that begins with the same words.
void forgetFailed(const std::string& list, const Unanswered& sent);
/// Call this for each of the player's own lines that the server sends. If the line is a text whose request has failed, the text is removed
/// from its draft, and "draft.arrived" is posted with the page.
void confirm(const std::string& list, const std::string& line, int time, const std::set<std::string>& partner = {""});

}
