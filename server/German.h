#pragma once

#include <string>

namespace google::protobuf {
class Message;
}

namespace server {

class Session;
struct Realm;

/// The number for German in messages, such as the client's log-in request.
constexpr int germanMark = 2;

/// Whether the client has logged in with German.
bool speaksGerman(Session& session);
/// Translates the phrases that neighbours (lords without a player) and the server itself write. Other text is unchanged.
std::string inGerman(std::string text);
/// Translates what neighbours and the server have written in this message. Text that players have typed is unchanged.
void putIntoGerman(google::protobuf::Message& message, Realm& realm);

}
