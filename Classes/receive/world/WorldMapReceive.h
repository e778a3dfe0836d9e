#pragma once

class DseWorldOpt;

namespace game {

/// Answers to the world map's requests. What an answer brings goes to whoever asked with a callback and, under the name
/// in the table, to every screen that listens; nobody else reads the message.
class WorldMapReceive {
public:
    static void handleResponse(const DseWorldOpt& reply, int index);
};

}
