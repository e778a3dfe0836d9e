#pragma once

#include <string>

namespace google::protobuf {
class Message;
}

namespace server {

/// The number for German in the client's log-in request.
constexpr int germanMark = 2;

/// Translates the phrases that neighbours (lords without a player) write, for clients that have logged in with German. Other text
/// is unchanged.
std::string inGerman(std::string text);
void putIntoGerman(google::protobuf::Message& message);

}
