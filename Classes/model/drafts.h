#pragma once

#include <functional>
#include <string>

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

/// Each channel of the chat is a page of its own, and so is each alliance's message board.
std::string pageOfChat(int channel, const std::string& boardId);

}
