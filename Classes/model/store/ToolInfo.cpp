/*
 * Fills items, merchant offers and chest rewards from dictionaries. An item gets its fixed data
 * from its table row in the constructor, while its count arrives later through
 * `SetInfoFromServer`, which either just stores it or goes through `setCNT` to update the list of
 * new goods as well.
 */
#include "Classes/model/store/ToolInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/controller/store/ToolController.h"

namespace game {

namespace {
// For this type, "value" is a dictionary with an id and a number; for the others it is the amount
// itself.
constexpr int rewardOfGoods = 7;

constexpr std::pair<const char*, int ToolInfo::*> s_numbers[] = {
    {"id", &ToolInfo::itemId},          {"page", &ToolInfo::page},          {"use", &ToolInfo::use},
    {"order_num", &ToolInfo::orderNum}, {"color", &ToolInfo::color},        {"type", &ToolInfo::type},
    {"type2", &ToolInfo::type2},        {"onsale", &ToolInfo::onsale},      {"lv_limit", &ToolInfo::lvLimit},
    {"useall", &ToolInfo::useAll},      {"price_hot", &ToolInfo::priceHot}, {"group", &ToolInfo::group},
    {"is_show", &ToolInfo::isShow},     {"pages", &ToolInfo::pages},        {"alliance_order", &ToolInfo::allianceOrder}};

bool isNumber(const std::string& text) { return !text.empty() && text.find_first_not_of("0123456789") == std::string::npos; }
}

ToolInfo::ToolInfo(const Dictionary* row) {
    // Unlike `take`, this assigns every member, even if the row lacks the key.
    for (const auto& [key, member] : s_numbers) this->*member = row->intForKey(key);
    uuid = std::to_string(itemId);
    name = row->stringForKey("name");
    icon = row->stringForKey("icon");
    description = row->stringForKey("description");
    sales = row->stringForKey("sales");
    price = row->floatForKey("price");
    priceAll = row->floatForKey("price_all");
    giftable = row->intForKey("is_gift") != 1;
    const std::vector<std::string> make = CCCommonUtils::splitString(row->stringForKey("make"), "|");
    // The three parts are set together or not at all; with fewer pieces they stay at -1.
    if (make.size() >= 3) {
        make1 = text::toInt(make[0]);
        make2 = text::toInt(make[1]);
        make3 = text::toInt(make[2]);
    }
    para = row->stringForKey("para");
    // The keys count from 1: "a;b" gives 1 for "a" and 2 for "b".
    for (const std::string& piece : CCCommonUtils::splitString(para, ";")) paraText.emplace(static_cast<int>(paraText.size()) + 1, piece);
    // `savedSeconds` reads the third entry, so "para3" must stay last.
    for (const char* key : {"para1", "para2", "para3"}) params.push_back(row->intForKey(key));
}

void ToolInfo::setCNT(int number) {
    // Compare before `count` changes, or an increase would go unnoticed.
    if (number > count) items()->addToNewGoodsList(itemId);
    count = std::max(0, number);
    if (number <= 0) items()->removeFromNewGoodsList(itemId);
}

void ToolInfo::SetInfoFromServer(const Dictionary* data, bool raw) {
    if (raw)
        setItemCnt(data->intForKey("count"));
    else
        setCNT(data->intForKey("count"));
}

std::string ToolInfo::getName() const {
    // `para` is formatted as an amount only if it consists of digits; otherwise the name stands
    // alone.
    return type == ITEM_SUPPLIES && isNumber(para) ? lang(name, CC_CMDITOA(text::toLong(para))) : lang(name);
}

Dictionary* ToolInfo::toDic() const {
    Dictionary* data = Dictionary::create();
    data->setString(std::to_string(itemId), "itemId");
    data->setString(std::to_string(getCNT()), "cnt");
    data->setString(name, "name");
    data->setString(description, "des");
    return data;
}

void MerchantToolInfo::take(const Dictionary* data) {
    itemId = data->intForKey("itemId");
    num = data->intForKey("num");
    itemNum = data->intForKey("itemNum");
    price = data->intForKey("price");
    priceType = data->intForKey("priceType");
    priceHot = data->intForKey("price_hot");
    color = data->intForKey("color");
    kind = data->has("type") ? data->intForKey("type") : 1;
}

ToolRewardInfo::ToolRewardInfo(const Dictionary* data) {
    type = data->intForKey("type");
    if (type != rewardOfGoods) {
        num = data->intForKey("value");
    } else if (const Dictionary* goods = data->dictForKey("value")) {
        itemId = goods->intForKey("id");
        num = goods->intForKey("num");
    }
}

}
