#include "Classes/model/mail/MailInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void MailInfo::parse(const Dictionary* data) {
    const std::pair<const char*, std::string*> texts[] = {{"uid", &uid},     {"fromUid", &fromUid}, {"fromName", &fromName}, {"pic", &pic},
                                                          {"title", &title}, {"message", &message}, {"rewardId", &rewardId}};
    const std::pair<const char*, int*> numbers[] = {{"type", &type},        {"createTime", &createTime},     {"save", &save},
                                                    {"status", &status},    {"rewardStatus", &rewardStatus}, {"unread", &unread},
                                                    {"totalNum", &totalNum}};
    for (const auto& [key, text] : texts) take(data, key, *text);
    for (const auto& [key, number] : numbers) take(data, key, *number);
    for (const std::string& key : data->keys()) content->setObject(data->objectForKey(key), key);
}

}
