/*
 * Builds a page about one resource's production: a heading with the total, rows that split the
 * bonuses by source, and a row for each building of the producing type. `makeRows` works out the
 * figures from the current game state, and `showRows` passes the new rows to the list on entry and
 * again whenever the effects change. Rows read their figures once, at creation, and have no way to
 * refresh themselves, so a change has to go through `showRows`. Closing the page leads to
 * `MainCityView`, and tapping a building's row leads to the city.
 */
#include "Classes/view/popup/city/MainCityMoreView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/city/BuildingFigures.h"
#include "Classes/view/popup/city/MainCityView.h"
#include "Classes/view/popup/city/ProductionKind.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float buildingSize = 150, iconSize = 80, gap = 4, steadyTap = 20;
constexpr int glowSheet = 520, glowFrames = 16, glowOpacity = 175;

const ViewEntry<MainCityMoreView> s_entry("MainCityMoreView",
                                          [] { return MainCityMoreView::create(FUN_BUILD_CASTLE_ID, ProductionKind::Food); });

// The cast drops the fraction, so 12.9 becomes "12/h". The rows of a split can therefore add up to
// slightly less than the total shown above them.
std::string hourly(float amount) { return CC_CMDITOA(static_cast<int>(amount)) + "/h"; }
std::string levelText(int level) { return lang(texts::levelText, std::to_string(level)); }
// A boost that ends at this very moment counts as over.
bool isBoosted(const FunBuildInfo& building) { return building.effectTime > now(); }

/// Returns the city's buildings of this type, highest level first.
std::vector<const FunBuildInfo*> buildingsOf(int type) {
    // The pointers refer to entries of `data()->buildingList`. Use them at once and do not keep
    // them, because a change to the list may invalidate them.
    std::vector<const FunBuildInfo*> found;
    for (const auto& [id, building] : data()->buildingList)
        if (building.type == type) found.push_back(&building);
    // The stable sort keeps buildings of equal level in the list's order, so they do not swap
    // places when the rows are rebuilt.
    std::stable_sort(found.begin(), found.end(), [](const FunBuildInfo* a, const FunBuildInfo* b) { return a->level > b->level; });
    return found;
}

// Splits the bonuses so that the four shares add up to the total. Example: base 1000, effect 50%,
// of which VIP gives 10 and the lord 5, and one boosted building with an output of 200. The boost
// adds 200 * 1.5 = 300, so the total is 300 + 500 = 800. The shares are 100 for VIP, 350 for
// research, 50 for the lord and 300 for boosts.
std::vector<Node*> shareRows(int number, const ProductionKind& kind) {
    const float effect = CCCommonUtils::getEffectValueByNum(kind.effect), vip = CCCommonUtils::getVipEffectValueByNum(kind.effect);
    const float lord = generals()->getValueByEffect(kind.effect);
    const float base = static_cast<float>(kind.perHour());
    // A boost yields the building's output a second time, raised by the effect and rounded down
    // for each building before summing.
    float boost = 0;
    for (const FunBuildInfo* building : buildingsOf(kind.buildingType))
        if (isBoosted(*building)) boost += std::floor(static_cast<float>(building->para1) * (1 + effect / 100));
    const float total = boost + base * effect / 100;
    const auto share = [total](const char* name, float value) { return TmpInfoCell::create(lang(name), hourly(value), value, total); };
    // The heading shows base and bonuses together (1800 in the example), while the "all bonuses"
    // row shows the bonuses alone.
    return {ResMoreInfoCell::create(number, "", kind.perHour(), static_cast<int>(total)),
            TmpMsgCell::create(lang(texts::baseProduction), hourly(base)),
            TmpMsgCell::create(lang(texts::allBonuses), hourly(total)),
            share(texts::bonusFromVip, base * vip / 100),
            share(texts::researchAndOthers, base * (effect - vip - lord) / 100),
            share("client.lordsSkills", base * lord / 100),
            share(texts::bonusFromBoosts, boost)};
}

// Without a city scene, the tap does nothing and the pop-ups stay open. Closing them comes last,
// because it also removes the page with the tapped row.
void showInCity(int buildingId) {
    ImperialScene* city = ImperialScene::current();
    if (!city) return;
    city->onMoveToBuildAndPlay(buildingId, true);
    popups()->removeAllPopupView();
}
}

MainCityMoreView* MainCityMoreView::create(int, int kind) { return initialised(new MainCityMoreView, kind); }

bool MainCityMoreView::init(int kind) {
    if (!initWithLayout("MainCityMoreView")) return false;
    m_kind = kind;
    // Stretch first: the list copies the size of `m_infoList` when it is created and would
    // otherwise keep the size from the layout.
    stretchToWindow({m_buildBG, m_infoList});
    m_list = RowList::create(m_infoList->getContentSize(), true);
    m_infoList->addChild(m_list);
    return true;
}

void MainCityMoreView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_buildBG, m_infoList); }

void MainCityMoreView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::production));
    // VIP, research and skills all enter the figures through effects, so each change of effects
    // rebuilds all rows.
    news()->addObserver(this, &MainCityMoreView::showRows, "msg_effects_change");
    showRows();
}

void MainCityMoreView::doWhenClose() { popups()->openPage(MainCityView::create(FUN_BUILD_CASTLE_ID)); }

void MainCityMoreView::showRows(Object*) { m_list->setRows(makeRows()); }

std::vector<Node*> MainCityMoreView::makeRows() const {
    const ProductionKind* kind = ProductionKind::find(m_kind);
    // An unknown kind still gives a page: a heading with output 0, followed by the wood buildings
    // with no bonus.
    std::vector<Node*> rows = kind ? shareRows(m_kind, *kind) : std::vector<Node*>{ResMoreInfoCell::create(m_kind, "", 0, 0)};
    const float effect = kind ? CCCommonUtils::getEffectValueByNum(kind->effect) : 0;
    for (const FunBuildInfo* building : buildingsOf(kind ? kind->buildingType : FUN_BUILD_WOOD))
        rows.push_back(TmpBuildCell::create(building->itemId, effect));
    return rows;
}

// The row for one building

TmpBuildCell* TmpBuildCell::create(int buildingId, float effectPercent) { return initialised(new TmpBuildCell, buildingId, effectPercent); }

// Fills the row from the building's state at this moment. The tap handler captures only the id, so
// it does not depend on the building's entry staying where it is.
bool TmpBuildCell::init(int buildingId, float effectPercent) {
    Node* root = CCBLoadFile("TmpBuildCell", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    TapArea::addTo(
        this, [buildingId] { showInCity(buildingId); }, steadyTap);
    const FunBuildInfo& building = buildings()->getFunbuildById(buildingId);
    showPictureIn(m_iconNode, buildingPicture(building.type), buildingSize);
    m_lvLabel->setString(levelText(building.level));
    m_valueLabel->setString(CC_CMDITOA(building.para1));
    m_addHLabel->setString("/h");
    // Any state but the normal one shows the next level's values in place of the bonus, since both
    // use `m_valueAddLabel`. The glow of a boost is left out too.
    if (building.state != BUILD_STATE_NORMAL) {
        showUpgrade(building);
    } else {
        // The fraction is dropped: an output of 1200 with 25% gives "+300", but an output of 3
        // gives 0.75, thus 0, and no bonus text.
        const int bonus = static_cast<int>(static_cast<float>(building.para1) * effectPercent / 100);
        if (bonus > 0) m_valueAddLabel->setString("+" + CC_CMDITOA(bonus));
        if (isBoosted(building)) showBoost();
    }
    // Place the labels only after all texts are set, and from left to right, because each position
    // depends on the label before it.
    placeAfter(m_nextLvLabel, m_lvLabel, gap);
    placeAfter(m_valueAddLabel, m_valueLabel, gap);
    placeAfter(m_addHLabel, m_valueAddLabel, gap);
    return true;
}

void TmpBuildCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconNode, m_lvLabel, m_nextLvLabel, m_valueLabel, m_valueAddLabel, m_addHLabel);
}

// Example: at level 4 with a next value of "900", the labels show "->" with level 5 and "->900".
void TmpBuildCell::showUpgrade(const FunBuildInfo& building) {
    m_nextLvLabel->setString("->" + levelText(building.level + 1));
    m_valueAddLabel->setString("->" + CC_CMDITOA(text::toInt(building.nextLevelParas)));
    Sprite* arrow = CCLoadSprite::createSprite("icon_build_up_2.png");
    arrow->setPosition(-70, 0);
    m_iconNode->addChild(arrow);
}

void TmpBuildCell::showBoost() {
    // Request the sheet before building the animation, which looks up its frames by name.
    CCLoadSprite::doResourceByVekCommonIndex(glowSheet, true);
    Sprite* glow = Sprite::create();
    CCCommonUtils::makeEffectSpr(glow, "Gain_%d.png", glowFrames, 0.1f);
    glow->setOpacity(glowOpacity);
    m_iconNode->addChild(glow);
}

// The rows with totals and bonuses

TmpMsgCell* TmpMsgCell::create(const std::string& name, const std::string& value) {
    return initialised(new TmpMsgCell, "TmpMsgCell", name, value);
}

// Takes the layout's name as a parameter so that `TmpInfoCell` can reuse this method with its own
// layout. That layout must also contain both labels.
bool TmpMsgCell::init(const char* layout, const std::string& name, const std::string& value) {
    Node* root = CCBLoadFile(layout, this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_msg1Label->setString(name);
    m_msg2Label->setString(value);
    return true;
}

void TmpMsgCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_msg1Label, m_msg2Label); }

TmpInfoCell* TmpInfoCell::create(const std::string& name, const std::string& text, float value, float total) {
    TmpInfoCell* cell = initialised(new TmpInfoCell, "TmpInfoCell", name, text);
    // The bar is bound while `init` loads the layout, so it can be scaled only afterwards. A value
    // of 50 out of 200 gives 0.25. A total of 0 gives an empty bar instead of a division by zero,
    // and the clamp keeps a negative share from mirroring the bar.
    if (cell) cell->m_bar->setScaleX(total > 0 ? std::clamp(value / total, 0.0f, 1.0f) : 0);
    return cell;
}

void TmpInfoCell::bindLayout(LayoutBinder& layout) {
    // Bind the inherited labels too, because this override replaces the base version and
    // `TmpMsgCell::init` writes to them.
    TmpMsgCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_bar);
}

// Ignores the text and passes on only the sum, so the heading cannot tell base from bonus.
ResMoreInfoCell* ResMoreInfoCell::create(int kind, const std::string&, int base, int extra) {
    return initialised(new ResMoreInfoCell, kind, base + extra);
}

bool ResMoreInfoCell::init(int kind, int amount) {
    Node* root = CCBLoadFile("ResMoreInfoCell02", this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    // For an unknown kind, name and picture stay as the layout has them, and only the amount is
    // filled in.
    if (const ProductionKind* known = ProductionKind::find(kind)) {
        const int resource = static_cast<int>(known->resource);
        m_nameLabel->setString(lang(texts::productionOfResource, CCCommonUtils::getResourceNameByType(resource)));
        showPictureIn(m_picNode, CCCommonUtils::getResourceIconByType(resource), iconSize);
    }
    m_valueLabel->setString(CC_CMDITOA(amount));
    m_hLabel->setString("/h");
    placeAfter(m_hLabel, m_valueLabel, gap);
    return true;
}

void ResMoreInfoCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_valueLabel, m_hLabel); }

}
