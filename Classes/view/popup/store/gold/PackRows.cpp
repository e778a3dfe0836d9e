/*
 * Turns the text fields of a pack into entries and builds the rows that show them. entriesOf
 * parses the goods first and the equipment second, and listEntries hands each entry to a row
 * function chosen by the caller and stacks the results in a scrollable list. The row classes
 * differ in the layout and icon sizes they pass to PackRow::init, which fills the row according to
 * its kind and id.
 */
#include "Classes/view/popup/store/gold/PackRows.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/model/store/GoldExchangeItem.h"

namespace game {

namespace {
constexpr int lastResource = 9, resourceQuality = 2;

void addEntries(std::vector<PackEntry>& entries, const std::string& list, std::size_t most, int kind) {
    const std::vector<std::string> texts = CCCommonUtils::splitString(list, "|");
    // Starts so far into the list that at most `most` texts remain: with 5 texts and a limit of 3,
    // it starts at index 2. Taking the minimum first keeps the unsigned subtraction from wrapping
    // when the limit is larger than the list, as with the default SIZE_MAX.
    for (std::size_t i = texts.size() - std::min(most, texts.size()); i < texts.size(); ++i) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(texts[i], ";");
        // A text without exactly two fields, such as an empty one, is skipped, so there can be
        // fewer entries than texts.
        if (fields.size() == 2) entries.push_back({text::toInt(fields[0]), text::toInt(fields[1]), kind});
    }
}

}

bool PackRow::init(const Look& look, int id, int count, int kind) {
    // The layout has to be loaded before anything else, because the labels and the icon node used
    // below come from it.
    const Node* root = Node::init() ? CCBLoadFile(look.layout, this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_numLabel->setString(CC_CMDITOA(count));
    if (kind == Equipment) return true;
    if (id > lastResource) {
        // The amount on an icon has a fixed font size, so create a large icon and scale it down.
        constexpr float roomySide = 90;
        CCCommonUtils::createGoodsIcon(id, m_iconNode, Size(roomySide, roomySide), nullptr, m_nameLabel);
        // For an icon of 55 points, the factor is 55 / 90, or about 0.61, and the amount shrinks
        // with the icon.
        m_iconNode->setScale(look.icon / roomySide);
        return true;
    }
    // The background is added before the icon so that it is drawn behind it.
    if (look.framesResources) m_iconNode->addChild(fitted(CCCommonUtils::getToolBgByColor(resourceQuality), look.icon));
    m_iconNode->addChild(fitted(CCCommonUtils::getResourceIconByType(id), look.resourceIcon));
    m_nameLabel->setString(CCCommonUtils::getResourceNameByType(id));
    return true;
}

void PackRow::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameLabel, m_numLabel, m_iconNode); }

GoldExchangeMoreListCell* GoldExchangeMoreListCell::create(int id, int count, int kind) {
    return initialised(new GoldExchangeMoreListCell, Look{"RechargeLargeCell", 92, 92}, id, count, kind);
}

GoldExchangeSaleCell* GoldExchangeSaleCell::create(int id, int count, const std::string&, int kind) {
    return initialised(new GoldExchangeSaleCell, Look{"GoldHalloweenSaleCell", 92, 92}, id, count, kind);
}

RechargeCell* RechargeCell::create(int id, int count, int kind) {
    return initialised(new RechargeCell, Look{"RechargeSaleCell", 55, 52}, id, count, kind);
}

RechargeLargeCell* RechargeLargeCell::create(int id, int count, int kind) {
    return initialised(new RechargeLargeCell, Look{"RechargeLargeCell", 60, 60, false}, id, count, kind);
}

GoldFirstPayRewardCell* GoldFirstPayRewardCell::create(int id, int count, int kind) {
    return initialised(new GoldFirstPayRewardCell, Look{"GoldFirstPayCell", 55, 52}, id, count, kind);
}

std::vector<PackEntry> entriesOf(const GoldExchangeItem& pack, std::size_t items, std::size_t equipment) {
    std::vector<PackEntry> entries;
    addEntries(entries, pack.item, items, PackRow::Goods);
    addEntries(entries, pack.equipment, equipment, PackRow::Equipment);
    return entries;
}

Sprite* fitted(const std::string& picture, float side) {
    return CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture, true), side, true);
}

ScrollView* listEntries(Node* area, const std::vector<PackEntry>& entries, const std::function<Node*(int, int, int)>& createRow,
                        float step) {
    std::vector<Node*> rows;
    for (const PackEntry& entry : entries) rows.push_back(createRow(entry.id, entry.count, entry.kind));
    ScrollView* list = addScrollView(area);
    stackRows(list, rows, step);
    return list;
}

}
