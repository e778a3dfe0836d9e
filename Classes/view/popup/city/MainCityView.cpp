/*
 * Shows the city's hourly production, with one row per resource and a line of totals in the page's
 * header. Each row splits its resource's output with `sharesOf`, displays the parts and reports
 * the sum to the page through `setProductionShow`, which writes it to the matching label. This
 * first happens while the page is still in `init`, so the page's labels must be bound before the
 * rows are created. Later, each row listens for resource updates itself and repeats the same path
 * without the page's help.
 */
#include "Classes/view/popup/city/MainCityView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/city/ProductionKind.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int touchPriority = 2, firstTip = 220383, hourSeconds = 3600;
constexpr float iconSize = 100, gap = 8, tipHeight = 40, tipLift = 50;
constexpr Color3 lockedColor{254, 255, 255}, openColor{65, 249, 0};

const ViewEntry<MainCityView> s_entry("MainCityView", [] { return MainCityView::create(FUN_BUILD_CASTLE_ID); });

std::string hourly(int amount) { return CC_CMDITOA(amount) + "/h"; }

// Hourly amounts by source. `extra` is everything on top of the base, so base plus `extra` is the
// total that a row reports.
struct Shares {
    int base = 0, vip = 0, talent = 0, science = 0, boost = 0;
    int extra() const { return vip + talent + science + boost; }
};

// Works out the parts so that VIP, talent and science together match the bonus from
// `rules::addedOutput`, with science as the remainder. The boost comes on top. Example: base 1000,
// VIP 10%, talent 5% and an added output of 450 give 100, 50 and 300.
Shares sharesOf(const ProductionKind& kind) {
    Shares shares;
    if (!buildings()->isUnlocked(kind.resource)) {
        // Show the whole output as base production, because `outputPerSecond` already includes the bonuses.
        shares.base = static_cast<int>(buildings()->outputPerSecond[kind.resource] * hourSeconds);
        return shares;
    }
    shares.base = kind.perHour();
    // Needs `shares.base` to be set already. It drops the fraction: 2.5% of 1050 is 26.25, thus
    // 26.
    const auto percent = [&shares](double value) { return static_cast<int>(shares.base * value / 100); };
    const GeneralManager* skills = generals();
    // Stone has no VIP share of its own here; whatever `addedOutput` includes for it ends up in
    // science.
    if (kind.resource != ResourceType::Stone) shares.vip = percent(CCCommonUtils::getVipEffectValueByNum(effects::CommonOutput));
    shares.talent = percent(skills->getValueByEffect(kind.effect) + skills->getValueByEffect(effects::Output));
    // `addedOutput` also includes offices and all other bonuses. The page shows those as part of research.
    const int all = rules::addedOutput(shares.base, static_cast<int>(kind.resource), effectValue);
    // The limit keeps the row from showing negative research when VIP and talent together exceed
    // `all`.
    shares.science = std::max(0, all - shares.vip - shares.talent);
    shares.boost = MainCityView::getGoodsAdd(kind.buildingType);
    return shares;
}
}

MainCityView* MainCityView::create(int buildingId) { return initialised(new MainCityView, buildingId); }

bool MainCityView::init(int buildingId) {
    if (!initWithLayout("MainCityNewView02")) return false;
    m_buildingId = buildingId;
    setShowUItype(HudPage);
    // Stretch before `updateInfo`, which creates the list with the size of `m_infoList`.
    stretchToWindow({m_infoList, m_bg});
    m_infoTTF->setString(lang(texts::productionSources));
    updateInfo();
    return true;
}

void MainCityView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_bg, m_infoTTF, m_foodNumTTF, m_woodNumTTF, m_ironNumTTF, m_silverNumTTF);
}

void MainCityView::onEnter() {
    PopupBaseView::onEnter();
    // The callback looks up the castle each time it runs, so the title shows the level of that
    // moment.
    keepTitle(this, [this] {
        const FunBuildInfo& castle = buildings()->getFunbuildById(m_buildingId);
        setTitleName(lang(castle.name) + " " + levelTitle(castle));
    });
}

// Call this only once per page: it adds a new list to `m_infoList` without removing an earlier
// one. Later changes reach the existing rows through their own observer.
void MainCityView::updateInfo() {
    m_ironNumTTF->setColor(buildings()->isUnlocked(ResourceType::Iron) ? openColor : lockedColor);
    m_silverNumTTF->setColor(buildings()->isUnlocked(ResourceType::Stone) ? openColor : lockedColor);
    std::vector<Node*> cells;
    // This is the order on screen, which differs from the numbering in `ProductionKind`. A row
    // whose layout fails to load is left out.
    for (int kind : {ProductionKind::Wood, ProductionKind::Food, ProductionKind::Stone, ProductionKind::Iron})
        if (Node* cell = ResInfoCell::create(kind, m_buildingId, this)) cells.push_back(cell);
    RowList* list = RowList::create(m_infoList->getContentSize(), true);
    m_infoList->addChild(list);
    list->setRows(cells, 0);
}

void MainCityView::setProductionShow(int kind, int amount) {
    // `kind` is the index, so the order must stay that of the enum in `ProductionKind`; the silver
    // label belongs to stone. The check with `find` keeps `None` and other unknown numbers from
    // reading outside the array.
    CCLabelZD* const lines[] = {m_foodNumTTF, m_woodNumTTF, m_ironNumTTF, m_silverNumTTF};
    if (ProductionKind::find(kind)) lines[kind]->setFittingString(lang(texts::production) + ": " + hourly(amount), 20, Size(240, 0));
}

// Sums over buildings whose boost ends later than now. Each building is computed separately from
// its own output `para1`, so any rounding in `boostedOutput` happens per building.
int MainCityView::getGoodsAdd(int buildingType) {
    int sum = 0;
    for (const auto& [id, building] : data()->buildingList)
        if (building.type == buildingType && building.effectTime > now())
            sum += rules::boostedOutput(building.para1, rules::resourceOf(buildingType), buildings()->constants.boostPercent, effectValue);
    return sum;
}

// The row for one resource

ResInfoCell* ResInfoCell::create(int kind, int, MainCityView* view) { return initialised(new ResInfoCell, kind, view); }

// Sets `m_kind` and `m_view` before `updateInfo`, which reads both and already reports to the
// page.
bool ResInfoCell::init(int kind, MainCityView* view) {
    Node* root = CCBLoadFile("ResInfoCellNew", this, this);
    if (!root) return false;
    m_kind = kind;
    m_view = view;
    setContentSize(root->getContentSize());
    const ProductionKind* known = ProductionKind::find(kind);
    const char* icon = known ? known->icon : kind == ProductionKind::None ? "force_icon.png" : "item_030.png";
    CCCommonUtils::setSpriteMaxSize(showPictureIn(m_iconNode, icon, iconSize), iconSize, true);
    m_baseInfoTTF->setString(lang(texts::baseProduction) + ":");
    m_effectInfoTTF->setString(lang(texts::productionBonuses) + ":");
    // The captions must have their texts by now, because the values are placed after them.
    placeAfter(m_baseTTF, m_baseInfoTTF, gap);
    placeAfter(m_effectTTF, m_effectInfoTTF, gap);
    updateInfo();
    return true;
}

void ResInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_iconNode, m_info2Node, m_lockNode, m_baseTTF, m_effectTTF, m_baseInfoTTF, m_effectInfoTTF, m_lockInfoLabel,
                 m_scienceETTF, m_talentETTF, m_buildETTF, m_weaponETTF, m_vipETTF, m_tipNode, m_tipTTF, m_tipScaleP);
    layout.members("m_icon", m_icons);
}

void ResInfoCell::onEnter() {
    Node::onEnter();
    // The last argument makes the row swallow the touches that it claims in `ccTouchBegan`.
    // `onExit` has to undo both registrations, or the row would still receive touches and messages
    // after leaving the screen.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, true);
    news()->addObserver(this, &ResInfoCell::updateInfo, "city_resources_update");
}

void ResInfoCell::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

// Runs once from `init` and then on each resource update. A locked resource shows the castle level
// it needs instead of the details, but its figures are still computed, because the page's header
// shows its total as well. An unknown kind counts as unlocked and shows zeros.
void ResInfoCell::updateInfo(Object*) {
    const ProductionKind* kind = ProductionKind::find(m_kind);
    const bool isLocked = kind && !buildings()->isUnlocked(kind->resource);
    m_lockNode->setVisible(isLocked);
    m_info2Node->setVisible(!isLocked);
    if (isLocked) m_lockInfoLabel->setString(lang(texts::needsCastleLevel, std::to_string(buildings()->levelFor(kind->resource))));

    const Shares shares = kind ? sharesOf(*kind) : Shares();
    m_baseTTF->setString(hourly(shares.base));
    m_effectTTF->setString(hourly(shares.extra()));
    m_vipETTF->setString(hourly(shares.vip));
    m_talentETTF->setString(hourly(shares.talent));
    m_scienceETTF->setString(hourly(shares.science));
    m_buildETTF->setString(hourly(shares.boost));
    m_weaponETTF->setString(hourly(0));
    // The weak pointer gives null if no page was passed or the page is gone; the row then updates
    // only itself.
    if (MainCityView* view = m_view) view->setProductionShow(m_kind, shares.base + shares.extra());
}

// Claims the touch only if it hits a visible icon. Otherwise it returns false, so other receivers
// can handle the touch.
bool ResInfoCell::ccTouchBegan(Touch* touch) {
    for (const auto& icon : m_icons) {
        if (!isTouchOnShown(icon, touch)) continue;
        // The icon's tag selects the text: tag 2 gives the text with the key 220385. An icon's tag
        // in the layout must therefore match the order of these texts.
        m_tipTTF->setString(lang(std::to_string(firstTip + icon->getTag())));
        // Measure after setting the text. A text 100 wide gives a background 140 wide.
        m_tipScaleP->setPreferredSize(Size(m_tipTTF->getTextSize().width + tipHeight, tipHeight));
        // The position is copied without conversion, so the tip and the icons must share one
        // coordinate system.
        m_tipNode->setPosition(icon->getPosition() + Point(0, tipLift));
        m_tipNode->setVisible(true);
        return true;
    }
    return false;
}

void ResInfoCell::ccTouchEnded(Touch*) { m_tipNode->setVisible(false); }

}
