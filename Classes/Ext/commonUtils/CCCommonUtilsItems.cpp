/*
 * Builds item icons from the player's items, and looks up prices and offers in the static shop
 * table. `createGoodsIcon` fills a parent node and up to three labels, and calls `addAmount` and
 * `addNewNumLabel` for the numbers on top of the icon. The store functions both scan all rows
 * through `eachShopRow`.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/CCRapidXMLParser.h"

// Functions for items: icons with amounts, and prices in the store.

namespace game {

namespace {
// The tags let other code find the two sprites again among the parent's children.
constexpr int iconTag = 99, backgroundTag = 100;
constexpr float border = 5;
constexpr float plateShare = 0.3f;  // height of the background behind the amount, as a fraction of the icon's height

template <class Visit>
void eachShopRow(Visit visit) {
    Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("ShopItem");
    for (const std::string& id : rows->keys()) visit(rows->dictForKey(id));
}

/// Adds a label with the item's `para`, such as an amount of chips, to its icon. The label's background has the colour of the item's
/// quality.
void addAmount(const ToolInfo& item, Node* parent, Size size) {
    auto* amount = CCLabelZDBMFont::create(CC_ITOA_K(text::toInt(item.getPara())), "pve_fnt_boss.fnt", -1, TextAlign::Left);
    const Size own = amount->getContentSize();
    const float height = plateShare * size.height;
    // The smaller factor makes the amount fit in both directions. For an icon of 100 by 100 and a
    // label of 200 by 40, the factors are 30 / 40 = 0.75 and 100 / 200 = 0.5, so 0.5 is used. An
    // empty label has no width to divide by and is not scaled.
    if (own.width > 0) amount->setScale(std::min(height / own.height, size.width / own.width));
    NineSlice* plate = CCLoadSprite::createScale9Sprite("BG_quatnity.png");
    plate->setColor(CCCommonUtils::getItemColor(item.color));
    plate->setOpacity(200);
    plate->setPreferredSize(Size(size.width, height));
    // Place the amount at the icon's lower edge. The icon's lower left corner is at the parent's origin or, if the parent has no size, the
    // icon's centre.
    const bool hasSize = parent->getContentSize().width > 0;
    // For an icon of 100 by 100, the centre of the amount is at (50, 17.5) if the parent has a
    // size, and at (0, -32.5) if not.
    const Point place(hasSize ? size.width / 2 : 0, (height + border) / 2 - (hasSize ? 0 : size.height / 2));
    // The background is added first so that the amount is drawn over it.
    for (Node* node : {static_cast<Node*>(plate), static_cast<Node*>(amount)}) {
        node->setPosition(place);
        parent->addChild(node);
    }
}
}

// Each pointer may be null, and that part is then left out. An unknown item clears the labels, so
// that reused ones don't show the previous item, and adds nothing to the parent.
void CCCommonUtils::createGoodsIcon(int itemId, Node* parent, Size size, CCLabelZD* count, CCLabelZD* name, CCLabelZD* description) {
    const auto& items = ToolController::getInstance()->items;
    const auto found = items.find(itemId);
    if (found == items.end()) {
        for (CCLabelZD* label : {count, name, description})
            if (label) label->setString("");
        return;
    }
    const ToolInfo& item = found->second;
    if (parent) {
        Sprite* background = setSpriteMaxSize(CCLoadSprite::createSprite(getToolBgByColor(item.color)), size.width, true);
        // The icon is smaller than its background by `border`, so the colour of the quality stays
        // visible around it.
        Sprite* icon =
            setSpriteMaxSize(CCLoadSprite::createSprite(item.picture(), true, CCLoadSpriteType_GOODS), size.width - border, true);
        parent->addChild(background, 0, backgroundTag);
        parent->addChild(icon, 0, iconTag);
        // A parent without a size keeps both sprites at its origin, which is then the centre of
        // the icon.
        if (parent->getContentSize().width > 0) {
            background->setPosition(size.width / 2, size.width / 2);
            icon->setPosition(size.width / 2, size.width / 2);
        }
        if (item.type == ITEM_SUPPLIES && !item.getPara().empty()) addAmount(item, parent, size);
        addNewNumLabel(itemId, parent, size);
    }
    if (count) count->setString(CC_CMDITOA(item.getCNT()));
    if (name) name->setString(item.getName());
    if (description) description->setString(lang(item.description));
}

void CCCommonUtils::addNewNumLabel(int itemId, Node* parent, Size size) {
    const auto& items = ToolController::getInstance()->items;
    const auto found = items.find(itemId);
    if (!parent || found == items.end()) return;
    const ToolInfo& item = found->second;
    // The number appears on supplies of group 1 or with `type2` 11 or 13, unless `isShow` is 1.
    if (item.isShow == 1 || item.type != ITEM_SUPPLIES || (item.group != 1 && item.type2 != 11 && item.type2 != 13)) return;
    Sprite* plate = CCLoadSprite::createSprite("goods_heidi.png");
    plate->setAnchorPoint(0, 1);
    // These positions count from the centre of the icon, whether or not the parent has a size.
    plate->setPosition(-size.width / 2, size.height / 2 - 10);
    parent->addChild(plate);
    // Items with fewer than three parameters show 0, since the number is the third one.
    auto* number = CCLabelZDBMFont::create(CC_ITOA_K(item.params.size() > 2 ? item.params[2] : 0), 28);
    number->setFntFile("Font/bagNumber.fnt");
    number->setAnchorPoint(0, 1);
    number->setPosition(10 - size.width / 2, size.height / 2 - 8);
    parent->addChild(number);
}

int CCCommonUtils::getGoldBuyItem(int itemId) {
    int price = 0;
    eachShopRow([&](Dictionary* row) {
        // Rows that sell several pieces at once are skipped, as their price is not that of one
        // piece. If several rows match, the last one counts; 0 means that none does.
        if (row->intForKey("shopItemID") == itemId && row->intForKey("amount") == 1) price = row->intForKey("price");
    });
    return price;
}

Array* CCCommonUtils::getTypeArray(int subType) {
    // Offers that need a higher level of the main building than the player has are left out.
    const int level = buildings()->getMainCityLv();
    std::vector<Dictionary*> rows;
    eachShopRow([&](Dictionary* row) {
        if (row->intForKey("isUse") == 1 && row->intForKey("type") == ITEM_STATUS && row->intForKey("type2") == subType &&
            row->intForKey("buyLV") <= level)
            rows.push_back(row);
    });
    // Highest id first. The stable sort keeps rows with equal ids in table order.
    std::stable_sort(rows.begin(), rows.end(), [](Dictionary* a, Dictionary* b) { return a->intForKey("id") > b->intForKey("id"); });
    Array* sorted = Array::create();
    for (Dictionary* row : rows) sorted->addObject(row);
    return sorted;
}

}
