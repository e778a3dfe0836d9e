#pragma once

#include <string>

namespace google::protobuf {
class Message;
}

namespace server {

/// As the client tells its language at the log-in.
constexpr int germanMark = 2;

/// What the neighbours write, for whoever has logged in with German. All else stays as it is.
std::string inGerman(std::string text);
void putIntoGerman(google::protobuf::Message& message);

}
