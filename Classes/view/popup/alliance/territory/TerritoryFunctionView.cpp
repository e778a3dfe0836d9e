/*
 * Shows the effects of an alliance's territory as a list, and the conditions for a territory as a
 * dialog. The list reads one group of table rows at the start and hands each row, with the stage,
 * to a cell. The dialog sets the figures of the player's own alliance against those in a table
 * row. The nodes come from layouts, so texts and pictures can be set only after the layout has
 * loaded.
 */
#include "Classes/view/popup/alliance/territory/TerritoryFunctionView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
const ViewEntry<TerritoryFunctionView> s_effects("TerritoryFunctionView", [] { return TerritoryFunctionView::create(2); });
const ViewEntry<TerritoryUnlockTipsView> s_unlock(
    "TerritoryUnlockTipsView", [] { return TerritoryUnlockTipsView::create(lang(texts::numberedFortress, "3"), 3); }, true);

// Gives an empty list if there is no such group; the page then has no cells.
std::vector<Ref<Dictionary>> rowsOfGroup(const std::string& name) {
    std::vector<Ref<Dictionary>> rows;
    if (const Dictionary* group = CCRapidXMLParser::getInstance()->getGroupByKey(name))
        for (const std::string& id : group->keys()) rows.emplace_back(group->dictForKey(id));
    return rows;
}
}

TerritoryFunctionView* TerritoryFunctionView::create(int stage) { return initialised(new TerritoryFunctionView, stage); }

bool TerritoryFunctionView::init(int stage) {
    // The stage and the effects are set before `load`, so the table's callbacks find them whenever
    // the table first asks for cells.
    m_stage = stage;
    m_effects = rowsOfGroup("territory_effect");
    if (!load("TerritoryFunctionView")) return false;
    m_descriptionText->setString(lang(texts::whoGetsTerritoryEffects));
    return true;
}

void TerritoryFunctionView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_descriptionText);
}

void TerritoryFunctionView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::territoryEffects), HudPlainPage);
}

/// The list shows the effects in reverse order of their table.
TableViewCell* TerritoryFunctionView::tableCellAtIndex(TableView*, long index) {
    // With four effects, index 0 gives the fourth and index 3 the first. The index must be below
    // the number of effects.
    return TerritoryFunctionCell::create(m_effects.rbegin()[index], m_stage);
}

TerritoryFunctionCell* TerritoryFunctionCell::create(const Dictionary* effect, int stage) {
    return initialised(new TerritoryFunctionCell, effect, stage);
}

bool TerritoryFunctionCell::init(const Dictionary* effect, int stage) {
    constexpr const char* icons[] = {"gather_buff.png", "resource_buff.png", "storage_buff.png", "def_buff.png"};
    if (!CCBLoadFile("TerritoryFunctionCell", this, this)) return false;
    m_nameLabel->setString(lang(effect->stringForKey("title")));
    m_desLabel->setString(lang(effect->stringForKey("description"), effect->stringForKey("k2")));
    // Ids count from 1: id 1 takes the first icon and id 4 the last. Id 0 turns into the largest
    // unsigned number, so it fails the same test as id 5, and the cell stays without a picture.
    // Below stage 2 the picture is grey.
    if (const unsigned index = effect->intForKey("id") - 1; index < std::size(icons))
        CCCommonUtils::setSpriteGray(showPictureIn(m_picNode, icons[index], 100), stage < 2);
    return true;
}

void TerritoryFunctionCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameLabel, m_desLabel, m_picNode); }

TerritoryUnlockTipsView* TerritoryUnlockTipsView::create(const std::string& title, int territory) {
    return initialised(new TerritoryUnlockTipsView, title, territory);
}

bool TerritoryUnlockTipsView::init(const std::string& title, int territory) {
    constexpr int firstRow = 6000, lastWithoutResearch = 2;
    if (!initWithLayout("TerritoryUnlockTipsView")) return false;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(title);
    m_tipLabel->setString(lang(texts::allianceNeedsAllThis));
    // The position in this array is also the index into the node lists from the layout. Both must
    // keep the same order, and each list needs at least three nodes.
    const struct {
        const char *key, *textId, *icon;
        std::int64_t reached;
    } conditions[] = {{"condition1", texts::requiredMembers, "alliance_currentnum.png", ownAlliance().curMember},
                      {"condition2", texts::requiredPower, "alliance_totalforce.png", ownAlliance().fightpower},
                      {"condition3", texts::requiredResearchLevels, "allianceScience.png", research()->getTotalAllScPoints()}};
    for (std::size_t i = 0; i < std::size(conditions); ++i) {
        // Territory 3 reads row 6003. An empty value hides the condition's node, though its
        // contents are still filled in below.
        const std::string needed = CCCommonUtils::getPropById(CC_ITOA(firstRow + territory), conditions[i].key);
        m_node[i]->setVisible(!needed.empty());
        m_lock[i]->setString(lang(conditions[i].textId, needed));
        m_condition[i]->setString(CC_ITOA(conditions[i].reached) + "/" + needed);
        const float share = fractionOf(static_cast<double>(conditions[i].reached), text::toInt(needed));
        cooperation::showProgress(m_bar[i], m_bar[i]->getContentSize().width, share);
        // At a share of 0.5 only `m_lbar` shows; `m_rbar` joins it above 0.99.
        m_lbar[i]->setVisible(share > 0);
        m_rbar[i]->setVisible(share > 0.99f);
        showPictureIn(m_icon[i], conditions[i].icon, 80);
    }
    // This has to follow the loop, which would otherwise show the research condition again when
    // the table has a value for it.
    if (territory <= lastWithoutResearch) m_node.back()->setVisible(false);
    return true;
}

void TerritoryUnlockTipsView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_tipLabel, m_touchNode);
    layout.members("m_node", m_node);
    layout.members("m_icon", m_icon).members("m_bar", m_bar);
    layout.members("m_lbar", m_lbar).members("m_rbar", m_rbar);
    layout.members("m_lock", m_lock).members("m_condition", m_condition);
}

}
