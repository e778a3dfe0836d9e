#pragma once

namespace server {

class Session;

/// The writers of a question to the game masters and its answers (`GMMailOne`).
enum QuestionWriter { Asker = 1, GameMaster = 2 };

/// Sends the latest chat lines of kingdom and alliance to a client that has just logged in. They are sent as pages of the history,
/// so that old notices do not appear again.
void tellLatestChat(Session& session);

}
