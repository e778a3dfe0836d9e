#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/model/chat/ChatInfo.h"

namespace game {

/// The chat's channels, newest line last.
class ChatController : public Object {
public:
    static ChatController* getInstance();
    static void purgeData();

    std::vector<ChatInfo> countryChats, allianceChats;

    /// False, and the player is told, for a line without a letter. What was sent comes back like every other line.
    bool sendCountryChat(const std::string& text, int channel, int kind, const std::string& stamp = "");
    /// Asks for the 20 lines before those that are here; false when there are no older ones.
    bool sendRequestChat(int channel);

    // The server's news
    void receiveChat(const Dictionary* line);
    /// A page of older lines, the newest first. Lines of blocked players count, but are not kept.
    void retRequestChat(const Array* lines);
    /// The player's alliance is another one now, or none.
    void forgetAlliance();

private:
    /// How many lines of the channel the server has sent, and whether it may have older ones.
    struct History {
        int held = 0;
        bool hasMore = true;
    };
    History& history(int channel) { return channel == ChatInfo::Alliance ? m_alliance : m_country; }
    std::vector<ChatInfo>& lines(int channel) { return channel == ChatInfo::Alliance ? allianceChats : countryChats; }

    History m_country, m_alliance;
    int m_requested = ChatInfo::Country;
};

}
