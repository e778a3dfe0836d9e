#include "Classes/model/store/GoldExchangeItem.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

GoldExchangeItem::GoldExchangeItem(Dictionary* data) {
    const std::pair<const char*, std::string*> texts[] = {{"id", &id},
                                                          {"type", &type},
                                                          {"name", &name},
                                                          {"nameId", &nameId},
                                                          {"product_id", &product_id},
                                                          {"beforePayId", &beforePayId},
                                                          {"gold_doller", &gold_doller},
                                                          {"name_doller", &name_doller},
                                                          {"gold_doller_num", &gold_doller_num},
                                                          {"dollar", &dollar},
                                                          {"showPrice", &showPrice},
                                                          {"price", &price},
                                                          {"gift", &gift},
                                                          {"item", &item},
                                                          {"equipment", &equipment},
                                                          {"percent", &percent},
                                                          {"popup_image", &popup_image},
                                                          {"md5", &md5},
                                                          {"lasBuyTime", &lasBuyTime},
                                                          {"dollarLast", &dollarLast},
                                                          {"dollarTotal", &dollarTotal},
                                                          {"cntTotal", &cntTotal}};
    const std::pair<const char*, int*> numbers[] = {{"start", &start},
                                                    {"end", &end},
                                                    {"time", &time},
                                                    {"popup", &popup},
                                                    {"price", &priceValue},
                                                    {"limitType", &limitType},
                                                    {"payDatadollar", &payDatadollar},
                                                    {"canbuycode", &canbuycode},
                                                    {"monthcardend", &monthcardend},
                                                    {"ori_dollar", &ori_dollar},
                                                    {"pay_dollar", &pay_dollar},
                                                    {"ori_rmb", &ori_rmb},
                                                    {"pay_rmb", &pay_rmb}};
    for (const auto& [key, member] : texts) take(data, key, *member);
    for (const auto& [key, member] : numbers) take(data, key, *member);
    take(data, "bought", bought);
    if (type == "3") time = 0;

    std::vector<std::string> condition;
    CCCommonUtils::splitString(data->stringForKey("showCondition"), "|", condition);
    condition.resize(3);
    showOn = condition[0] == "1";
    showMinLevel = text::toInt(condition[1]);
    showMaxLevel = text::toInt(condition[2]);
}

}
