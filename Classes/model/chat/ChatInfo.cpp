#include "Classes/model/chat/ChatInfo.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

ChatInfo::ChatInfo(const Dictionary* data) {
    const std::pair<const char*, std::string*> texts[] = {{"senderUid", &senderUid},
                                                          {"name", &name},
                                                          {"senderPic", &senderPic},
                                                          {"msg", &msg},
                                                          {"message", &msg},  // so the board calls it
                                                          {"asn", &asn},
                                                          {"abbr", &asn},
                                                          {"allianceId", &allianceId},
                                                          {"originalLang", &originalLang},
                                                          {"lang", &originalLang},
                                                          {"sendLocalTime", &sendLocalTime},
                                                          {"reportUid", &reportUid}};
    const std::pair<const char*, int*> numbers[] = {{"type", &type}, {"post", &post},     {"time", &time},
                                                    {"vip", &vip},   {"gmFlag", &gmFlag}, {"senderPicVer", &senderPicVer}};
    for (const auto& [key, text] : texts) take(data, key, *text);
    for (const auto& [key, number] : numbers) take(data, key, *number);
    constexpr const char* system = "3000002";
    if (senderUid == system) name = lang(system);
}

}
