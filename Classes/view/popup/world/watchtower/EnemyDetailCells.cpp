/*
 * Builds the parts of a report about a march: section headings, participants, their soldiers, and
 * small cells for a portrait, a skill or a research. `ArmyInfoCell` asks `warnings` what the
 * watchtower's building reveals, then adds a header and a grid of `EnemyDetectArmyCell` as
 * allowed, summing the height that `getH` returns. Cells with a layout load it before anything
 * else, because the members they fill in are bound by it.
 */
#include "Classes/view/popup/world/watchtower/EnemyDetailCells.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/watchtower/warnings.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float soldierRowHeight = 120, leftColumn = 160, rightColumn = 440;
constexpr Color3 leaderColor{136, 238, 255}, memberColor{255, 127, 0};

// Each entry pairs a name with a function that builds the cell from fixed sample values.
const ViewEntry<MarchInfoCell> s_march("MarchInfoCell", [] { return initialised(new MarchInfoCell, rowOf({{"pic", "g024"}})); });
const ViewEntry<ScienceInfoCell> s_science("ScienceInfoCell", [] { return initialised(new ScienceInfoCell, "700100", 3); });
}

bool TitleCell::init(const std::string& title, const std::string& subtitle) {
    if (!CCBLoadFile("EnemyInfoDetailCell", this, this)) return false;
    m_title1->setString(title);
    m_title2->setString(subtitle);
    return true;
}

void TitleCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_bg, m_titleBg, m_title1, m_title2); }

void TitleCell::setBGHeight(float contentHeight) {
    // Without content the panel shrinks to 33; otherwise it adds 80 to the content, so 300 gives
    // 380.
    m_bg->setContentSize(m_bg->getContentSize().width, contentHeight ? contentHeight + 80 : 33);
}

bool EnemyDetectArmyCell::init(const std::string& armyId, int count, bool isRough) {
    if (!CCBLoadFile("EnemyInfoDetectCell", this, this)) return false;
    setData(armyId, count, isRough);
    return true;
}

void EnemyDetectArmyCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameText, m_lvText, m_nunText, m_headPicNode); }

// Separate from `init`, so that an existing cell can be filled with another type of soldier.
void EnemyDetectArmyCell::setData(const std::string& armyId, int count, bool isRough) {
    const std::string head = "ico" + armyId + "_small.png";
    showPictureIn(m_headPicNode, CCLoadSprite::getSF(head) ? head : "icon_question.png", 94);
    // A negative count leaves the number blank, while 0 is still written.
    m_nunText->setString(count < 0 ? "" : (isRough ? "~" : "") + CC_CMDITOA(count));
    m_lvText->setString(lang(texts::levelNumber, CC_ITOA(tierOf(armyId))));
    m_nameText->setString(CCCommonUtils::getNameById(armyId));
}

bool ArmyInfoCell::init(const Dictionary* entry, int buildingId, bool several, bool isSiege, bool isFirst, float factor) {
    if (!CCBLoadFile("EnemyInfoArmyCell", this, this)) return false;
    const bool isExact = warnings::reveals(buildingId, warnings::ExactNumbers);
    // In a siege the soldiers are listed whatever the building reveals.
    const bool showsSoldiers = isExact || isSiege || warnings::reveals(buildingId, warnings::Kinds);
    // Must be set before the header and the soldiers are added, since both use `estimate` and
    // `isRough`. A factor of 0 gives the true counts without "~".
    m_factor = isExact ? 0 : factor;
    m_titleHeiTiao->setVisible(several || isSiege);
    // The header comes first, because its height has to be in `m_height` when `addSoldiers` sizes
    // the background.
    if (several || isSiege) showHeader(entry, isFirst);
    m_decoration->setVisible(showsSoldiers);
    m_contentbg->setVisible(showsSoldiers && several);
    if (showsSoldiers) addSoldiers(entry->arrayForKey("soldier"));
    return true;
}

void ArmyInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_armyNameText, m_armyLevelText, m_armyNum, m_titleHeiTiao, m_contentbg, m_decoration);
}

void ArmyInfoCell::showHeader(const Dictionary* entry, bool isFirst) {
    m_armyNameText->setString(nameWithAlliance(entry->stringForKey("name"), entry->stringForKey("asn")) + " ");
    m_armyNameText->setColor(isFirst ? leaderColor : memberColor);
    m_armyLevelText->setString(lang(texts::levelText, entry->stringForKey("level")));
    placeAfter(m_armyLevelText, m_armyNameText, 2);
    // With a factor of 0.25, a total of 1000 is shown as 1250 with "~" in front.
    m_armyNum->setString(lang(texts::allTroops) + ": " + (isRough() ? "~" : "") + CC_CMDITOA(estimate(entry->intForKey("total_num"))));
    m_height += m_titleHeiTiao->getContentSize().height;
}

void ArmyInfoCell::addSoldiers(const Array* soldiers) {
    const std::vector<Dictionary*> kinds = rowsOf(soldiers);
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        // The id may come under either of two keys; "armyId" is preferred.
        const std::string id = kinds[i]->stringForKey(kinds[i]->has("armyId") ? "armyId" : "id");
        Node* cell = EnemyDetectArmyCell::create(id, estimate(kinds[i]->intForKey("count")), isRough());
        // Fills two columns from left to right: entries 0 and 1 share the first row, and entry 2
        // starts the next one, 120 lower.
        cell->setPosition(i % 2 ? rightColumn : leftColumn, m_decoration->getPositionY() - 70 - soldierRowHeight * (i / 2));
        addChild(cell);
    }
    // Rounds up to whole rows: 3 kinds take 2 rows, or 240, and add 250 to the cell's height.
    const float rowsHeight = soldierRowHeight * ((kinds.size() + 1) / 2);
    m_height += 10 + rowsHeight;
    m_decoration->setContentSize(m_decoration->getContentSize().width, 20 + rowsHeight);
    m_contentbg->setContentSize(m_contentbg->getContentSize().width, m_height - m_decoration->getPositionY());
}

bool MarchInfoCell::init(const Dictionary* march) { return PlayerHead::showIn(this, 96, march->stringForKey("pic")); }

bool AbilityCell::init(const std::string& id) {
    placeSprite(this, "icon_kuang.png", {});
    CCCommonUtils::setSpriteMaxSize(placeSprite(this, CCCommonUtils::getIcon(id), {}), 80);
    placeLabel(this, CCCommonUtils::getNameById(id), {0, -62}, 18, WHITE);
    return true;
}

bool ScienceInfoCell::init(const std::string& id, int level) {
    // The level is added only if the base cell was built, and a missing label makes `init` fail.
    return AbilityCell::init(id) && placeLabel(this, CC_ITOA(level), {40, -32}, 18, WHITE, 1);
}

}
