/*
 * Lets the player choose amounts of food, wood and iron and sends them by cart to another member's
 * city. Each row limits its amount by the stock and by the load that the other rows leave, then
 * posts a message. The page answers by adding up the total load in the alliance manager, where the
 * rows read it for their next limit. Capacity and tax come from readTerms, which runs when the
 * page is entered and again when effects change. An order without an answer is traced through the
 * world's marches, so that the same load is not sent twice.
 */
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/CCSliderBar.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
// The order matters: the values are indices into the table below, into the result labels and into
// the amounts of an order, and they are cast to ResourceType.
enum Resource { Wood, Food, Iron, Stone };
constexpr const char* amountChanged = "msg_update_trade_value";

constexpr struct {
    const char *icon, *nameId;
} resources[] = {
    {"item_030.png", texts::wood}, {"item_037.png", texts::food}, {"item_034.png", texts::iron}, {"item_033.png", texts::stone}};

int ownLevel() { return buildings()->getMainCityLv(); }

/// Level that the castles of both the sender and the receiver need for this resource.
int levelFor(int type) { return buildings()->levelFor(static_cast<ResourceType>(type)); }

// Skips everything but digits, so the separators that the text field shows do no harm: "12,500"
// gives 12500. The cap applies after each digit, which keeps the 64-bit number from overflowing
// however long the text is. A text without digits gives 0.
std::int64_t digitsOf(const std::string& text) {
    constexpr std::int64_t largest = 999999999;
    std::int64_t number = 0;
    for (const char sign : text)
        if (sign >= '0' && sign <= '9') number = std::min(largest, number * 10 + (sign - '0'));
    return number;
}

const ViewEntry<AllianceResourceTradeView> s_entry("AllianceResourceTradeView", [] {
    return AllianceResourceTradeView::create(TradePartner{"1", "Aldric", WorldController::getIndexByPoint({310, 305}), 6});
});
}

AllianceResourceTradeView* AllianceResourceTradeView::create(const PlayerInfo* member) {
    return create(TradePartner{member->uid, member->name, member->pointId, member->mainCityLv});
}

AllianceResourceTradeView* AllianceResourceTradeView::create(const TradePartner& partner) {
    return initialised(new AllianceResourceTradeView, partner);
}

void AllianceResourceTradeView::createResurceTradeByUid(const std::string& uid, int tile, int cityLevel, const std::string& name) {
    allianceScreens::open(create(TradePartner{uid, name, tile, cityLevel}));
}

bool AllianceResourceTradeView::init(const TradePartner& partner) {
    if (!initWithLayout("AllianceResourceTradeNew")) return false;
    // Has to be set before addRows, which hands it to the rows, and before readTerms, which needs
    // the tile for the travel time.
    m_partner = partner;
    stretchToWindow({m_container, m_scrollNode}, {m_buttomNode});
    m_tradePlayerTxt->setString(partner.name);
    m_infoTxt->setString(lang(texts::sendAid));
    m_rateTitle->setString(lang(texts::tradeTax) + ":");
    m_loadTitle->setString(lang(texts::tradeLoad) + ":");
    m_tradeTitle->setString(lang(texts::arrivesAfterTax));
    fitButtonTitle(m_btnTrade, lang(texts::sendResources));
    // The result for iron depends on the player's own castle, the cover on the partner's castle
    // alone.
    m_ironTradeNode->setVisible(ownLevel() >= levelFor(Iron));
    m_coverNode1->setVisible(partner.cityLevel < levelFor(Iron));
    addRows();
    schedule(&AllianceResourceTradeView::updateChangeStatus, 0.1f);
    return true;
}

void AllianceResourceTradeView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_rateTitle, m_rateTxt, m_loadTitle, m_loadCurrentTxt, m_loadTxt, m_infoTxt, m_timeTxt, m_tradeWood, m_tradeFood,
                 m_tradeIron, m_tradePlayerTxt, m_tradeTitle, m_container, m_scrollNode, m_buttomNode, m_ironTradeNode, m_coverNode1,
                 m_btnTrade);
    layout.selector("onBtnTradeClick", this, &AllianceResourceTradeView::onBtnTradeClick);
    layout.selector("onDetailClick", this, &AllianceResourceTradeView::onDetailClick);
}

/// Reads the maximum load and the tax rate, which depend on the embassy's level and on effects.
void AllianceResourceTradeView::readTerms(Object*) {
    // The value "para4" holds two numbers with a semicolon between them, the basic load and the
    // basic tax, which the rules then adjust by effects. If it does not split into exactly two
    // parts, these fixed values apply.
    constexpr int plainLoad = 1000, plainTax = 22;
    const std::vector<std::string> terms = CCCommonUtils::splitString(cooperation::embassyValue("para4"), ";");
    const bool hasTerms = terms.size() == 2;
    alliances()->tradeCapacity = hasTerms ? rules::tradeLoad(text::toInt(terms[0]), effectValue) : plainLoad;
    m_taxPercent = hasTerms ? rules::tradeTax(text::toInt(terms[1]), effectValue) : plainTax;
    // Shared as a fraction, so 22 percent becomes 0.22. The page itself calculates with the whole
    // percentage.
    alliances()->tradeTaxRate = static_cast<float>(m_taxPercent) / 100;
    m_timeTxt->setString(CC_SECTOA(static_cast<int>(travelTime())));
    updateTradeValue(nullptr);
}

void AllianceResourceTradeView::addRows() {
    std::vector<Node*> rows;
    for (const int type : {Food, Wood, Iron}) {
        // The iron row appears at the lower of the levels for iron and stone, so it can be present
        // but still locked. If iron needs level 10 and stone level 8, a castle of level 8 gets the
        // row, and showLock marks it as locked.
        if (type == Iron && ownLevel() < std::min(levelFor(Iron), levelFor(Stone))) continue;
        m_rows.emplace_back(AllianceResourceCell::create(m_partner, type));
        rows.push_back(m_rows.back());
    }
    m_list = RowList::create(m_scrollNode->getContentSize());
    m_list->setRows(rows);
    m_scrollNode->addChild(m_list);
}

void AllianceResourceTradeView::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::sendResources), HudPlainPage);
    news()->addObserver(this, &AllianceResourceTradeView::updateTradeValue, amountChanged);
    news()->addObserver(this, &AllianceResourceTradeView::showStocks, "city_resources_update");
    for (const char* name : {"msg_collect_soldier_add_power", "msg_effects_change"})
        news()->addObserver(this, &AllianceResourceTradeView::readTerms, name);
    // If the carts have set out while another page covered this one, do not offer the same load again.
    if (mayHaveSetOut()) resetAmounts();
    // Comes before showStocks, because the rows compare their amounts with a limit that depends on
    // the capacity read here.
    readTerms();
    showStocks(nullptr);
    // Registered without swallowing touches, so that the sliders and buttons still receive them.
    // The page needs just the end of a touch, to check whether the load is full.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 0, false);
}

void AllianceResourceTradeView::onExit() {
    // Has to mirror the registration in onEnter, or the dispatcher would go on calling a page that
    // has left the screen.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    PopupBaseView::onExit();
}

void AllianceResourceTradeView::showStocks(Object*) {
    for (const auto& row : m_rows) row->showStock();
}

// Multiplies in 64 bits, because a large amount times the percentage can exceed an int. The
// fraction is dropped: at 22 percent tax, 1000 units arrive as 780, and a single unit arrives as
// 0, which is too little to enable the button for sending.
int AllianceResourceTradeView::arriving(const AllianceResourceCell& row) const {
    return static_cast<int>(std::int64_t{row.getAmount()} * (100 - m_taxPercent) / 100);
}

// The argument is set when a row has changed its amount and null when the page merely refreshes.
// Its value is not read, because the rows are added up afresh in either case.
void AllianceResourceTradeView::updateTradeValue(Object* type) {
    // Dragging a slider must not scroll the list.
    if (type && m_list->getSpareHeight() <= 0) m_list->setTouchEnabled(false);
    // Follows the order of the Resource values, so that a row's type is the index. Stone has no
    // label here and gets no row.
    CCLabelZD* const results[] = {m_tradeWood, m_tradeFood, m_tradeIron};
    // Counted again from zero, so that it matches the rows. The setAmount of a row subtracts its
    // own load from this total and would work out a wrong limit from an outdated one.
    alliances()->tradeLoad = 0;
    for (const auto& row : m_rows) {
        alliances()->tradeLoad += row->getLoad();
        results[row->getType()]->setString(CC_CMDITOA(arriving(*row)));
    }
    updateTradeData(false);
}

// Runs every 0.1 seconds and gives touches back to the list after updateTradeValue has taken them
// away. While a slider keeps moving, each change takes them away again.
void AllianceResourceTradeView::updateChangeStatus(float) {
    if (m_list->getSpareHeight() <= 0) m_list->setTouchEnabled(true);
}

void AllianceResourceTradeView::updateTradeData(bool afterTouch) {
    m_rateTxt->setString(CC_ITOA(m_taxPercent) + "%");
    m_loadCurrentTxt->setString(CC_CMDITOA(alliances()->tradeLoad));
    m_loadTxt->setString("/" + CC_CMDITOA(alliances()->tradeCapacity));
    m_btnTrade->setEnabled(!m_isSending &&
                           std::any_of(m_rows.begin(), m_rows.end(), [this](const auto& row) { return arriving(*row) > 0; }));
    // The label flashes only at the end of a touch that leaves the load full, so the animation
    // does not restart with each step of a slider.
    if (!afterTouch || alliances()->tradeLoad < alliances()->tradeCapacity) return;
    m_loadTxt->stopAllActions();
    m_loadTxt->runAction(
        Spawn::create(ScaleTo::create(0.1f, 1.05f),
                      Sequence::create(TintTo::create(0.25f, 255, 0, 0), TintTo::create(0.01f, 0, 244, 0), ScaleTo::create(0.08f, 1))));
}

void AllianceResourceTradeView::onBtnTradeClick(Object*, ControlEvent) {
    if (!cooperation::checkDistance(m_partner.tile)) return;
    if (world()->getCurrentMarchCount() >= WorldController::getMaxMarchCount())
        return world()->showMarchAlert(WorldController::getMaxMarchCount());
    // Indexed by type, not by position in the list, although the size is the number of rows. This
    // fits because food and wood, types 1 and 0, always have a row, and iron, type 2, can only
    // come as the third.
    std::vector<std::int64_t> amounts(m_rows.size());
    for (const auto& row : m_rows) amounts[row->getType()] = row->getAmount();
    // Set up before the request goes out, so that the order can be traced even if its answer is
    // lost.
    m_areUnderWay = world()->watchFor({m_partner.tile, request::March::Transport, -1, "", {}});
    // There and back takes two trips: at 300 seconds one way, the carts can be home 600 seconds
    // from now. From then on, their absence from the marches no longer proves that they never
    // left.
    m_earliestReturn = world()->getTime() + 2 * travelTime();
    request::sendResources(m_partner.tile, m_partner.uid, amounts,
                           Outcome(this)
                               .raising(m_isSending)
                               .granted(&AllianceResourceTradeView::tradeSuccess)
                               .failed(&AllianceResourceTradeView::tradeFailed));
    updateTradeData(false);
}

// With a working connection, the failure means that no carts have left, so the watch ends. Without
// one, the order may have been carried out, and the watch stays for askServer and onEnter to
// consult.
void AllianceResourceTradeView::tradeFailed() {
    // The server has refused the order, or else the connection is lost.
    if (NetManager::getInstance()->isConnected()) m_areUnderWay = nullptr;
    updateTradeData(false);
}

/// Closes the page if the server has carried out its order, although the answer was lost. If the carts may already be back, the server no
/// longer lists them: then the player has to choose the load again, so that he does not send it twice by mistake.
void AllianceResourceTradeView::askServer() {
    if (m_areUnderWay && m_areUnderWay()) return tradeSuccess();
    if (mayHaveSetOut()) resetAmounts();
    // If no carts have set out, the order never reached the server. Forget it, unless it is still being sent or no log-in has followed.
    if (!m_isSending && NetManager::getInstance()->isConnected()) m_areUnderWay = nullptr;
    readTerms();
}

// Without a watch there is no open order, and m_earliestReturn may still hold the time of an
// earlier one, so it is not consulted then.
bool AllianceResourceTradeView::mayHaveSetOut() const {
    return m_areUnderWay && (m_areUnderWay() || world()->getTime() >= m_earliestReturn);
}

double AllianceResourceTradeView::travelTime() const {
    const int home = WorldController::getIndexByPoint(world()->cityPoint);
    return world()->getMarchTime(home, m_partner.tile, CityTile, MarchMethodType(request::March::Transport), false, false);
}

// Forgets the order and sets the rows to 0. Each row posts a message about its change, through
// which updateTradeValue corrects the total and the button.
void AllianceResourceTradeView::resetAmounts() {
    m_areUnderWay = nullptr;
    for (const auto& row : m_rows) row->resetData();
}

// Reached from the server's answer or from askServer. The amounts are reset before the check for a
// running page, so a page that is covered by another one is emptied too. Only a page on the screen
// closes the popups and leads to the world map.
void AllianceResourceTradeView::tradeSuccess() {
    post("city_resources_update");
    flyHintById(texts::yourCartsHaveLeft);
    resetAmounts();
    if (!isRunning()) return;
    popups()->removeAllPopupView();
    if (!WorldMapView::instance()) scenes()->gotoSceneById(SCENE_ID_WORLD);
}

void AllianceResourceTradeView::onDetailClick(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(texts::whatEmbassyDoes)));
}

AllianceResourceCell* AllianceResourceCell::create(const TradePartner& partner, int type) {
    return initialised(new AllianceResourceCell, partner, type);
}

bool AllianceResourceCell::init(const TradePartner& partner, int type) {
    const Node* layout = CCBLoadFile("AllianceTradeCellNew", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    m_type = type;
    showPictureIn(m_resNode, resources[type].icon, 100);
    m_nameTxt->setString(lang(resources[type].nameId));
    addControls();
    showLock(partner);
    return true;
}

void AllianceResourceCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_coverTxt, m_currentTxt, m_resNode, m_sliderNode, m_sliderContainer, m_useEditNode, m_lockPic,
                 m_bgLight, m_iconBg);
    layout.selector("onSubClick", this, &AllianceResourceCell::onSubClick);
    layout.selector("onAddClick", this, &AllianceResourceCell::onAddClick);
}

void AllianceResourceCell::addControls() {
    m_editBox = EditBox::create({110, 40}, CCLoadSprite::createScale9Sprite("tongyong_bg03.png"));
    m_editBox->setInputMode(EditBox::InputMode::Numeric);
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setFontSize(20);
    m_editBox->setText("0");
    m_editBox->setDelegate(this);
    m_useEditNode->addChild(m_editBox);
    m_slider = CCSliderBar::createSlider(210);
    m_slider->addTarget(this, &AllianceResourceCell::sliderCallBack, ControlEventValueChanged);
    m_sliderNode->addChild(m_slider);
}

// The lower of the two castles decides. If level 10 is needed, the player has 12 and the ally has
// 8, the row is locked and the text names the ally's castle. If both are too low, the text gives
// the level that the player himself needs.
void AllianceResourceCell::showLock(const TradePartner& partner) {
    const int level = levelFor(m_type);
    const bool isLocked = std::min(ownLevel(), partner.cityLevel) < level;
    m_coverTxt->setString(!isLocked            ? ""
                          : ownLevel() < level ? lang(texts::needsCastleLevel, CC_ITOA(level))
                                               : lang(texts::allysCastleTooLow));
    m_lockPic->setVisible(isLocked);
    m_bgLight->setVisible(!isLocked);
    m_sliderContainer->setVisible(!isLocked);
    CCCommonUtils::setSpriteGray(m_iconBg, isLocked);
}

/// Shows the stock, and reduces the chosen amount if the stock has become smaller.
void AllianceResourceCell::showStock() {
    m_currentTxt->setString(lang(texts::ownedResources) + CC_ITOA_K(CCCommonUtils::getCurResourceByType(m_type)));
    // The old amount can be passed as it is, because setAmount cuts it down to the new limit.
    if (m_amount > most()) setAmount(m_amount);
}

// Must be at least 1, because most and setAmount divide by it. The cast drops fractions, so a load
// of 0.5 per unit would otherwise become 0.
int AllianceResourceCell::weight() const { return std::max(1, static_cast<int>(CCCommonUtils::getResourceLoadByType(m_type))); }

// The limit as if the other rows were empty. It also stands for the full length of the slider.
int AllianceResourceCell::most() const {
    return std::min(alliances()->tradeCapacity / weight(), CCCommonUtils::getCurResourceByType(m_type));
}

void AllianceResourceCell::setAmount(std::int64_t wanted) {
    // The total includes this row's present load, which is taken out first. With a capacity of
    // 1000, a total of 700, 200 of it from this row, and a weight of 4, the room is (1000 - 500) /
    // 4 = 125 units.
    const int room = (alliances()->tradeCapacity - (alliances()->tradeLoad - getLoad())) / weight();
    // Compares in 64 bits and narrows afterwards. The lower bound of 0 also covers a negative
    // room, which arises when the capacity has shrunk below the load of the other rows.
    m_amount = static_cast<int>(std::max<std::int64_t>(0, std::min<std::int64_t>({wanted, room, most()})));
    // While this is set, sliderCallBack ignores changes. Otherwise it could call setAmount again
    // with an amount rounded from the slider's position.
    m_isSettingSlider = true;
    // Measured against most and not against the free room, so the handle springs back if it is
    // dragged too far. With a limit of 250 and room for 125, it returns to the middle.
    m_slider->setValue(fractionOf(m_amount, most()));
    m_isSettingSlider = false;
    m_editBox->setText(CC_CMDITOA(m_amount));
    // Makes the page update the total load, on which the next call of setAmount in any row relies.
    post(amountChanged, String::create(CC_ITOA(m_type)));
}

void AllianceResourceCell::onAddClick(Object*, ControlEvent) {
    if (CCCommonUtils::getCurResourceByType(m_type) <= 0) return CCCommonUtils::flyHint("quest_icon_1.png", "", lang(texts::noneToSend));
    setAmount(m_amount + 1);
}

// Asks for at least 1, while the slider can go down to 0. The result can still be 0 if stock or
// room is lacking.
void AllianceResourceCell::onSubClick(Object*, ControlEvent) { setAmount(std::max(1, m_amount - 1)); }

void AllianceResourceCell::sliderCallBack(Object*, ControlEvent) {
    // Multiplies as double, because a float cannot hold large amounts exactly. The fraction is
    // dropped, so half of 251 is 125.
    if (!m_isSettingSlider) setAmount(static_cast<std::int64_t>(double{m_slider->getValue()} * most()));
}

// Groups the digits anew after each change. An empty text stays empty instead of turning into 0,
// so that the player can clear the field and type another number.
void AllianceResourceCell::editBoxTextChanged(EditBox* box, const std::string& text) {
    box->setText(text.empty() ? "" : CC_CMDITOA(digitsOf(text)));
}

void AllianceResourceCell::editBoxReturn(EditBox* box) { setAmount(std::max<std::int64_t>(1, digitsOf(box->getText()))); }

/// Applies the typed amount also when a tap outside the text field has ended the input.
void AllianceResourceCell::editBoxEditingDidEnd(EditBox* box) { setAmount(digitsOf(box->getText())); }

}
