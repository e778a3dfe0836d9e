/*
 * Builds the page for one affair and sends the player's choice. The content is stacked from the
 * bottom of a scroll view upwards: first the answers or the means to collect the reward, then the
 * plate with the rewards, and on top the node from the layout. Each step returns the height
 * reached so far, which is where the next one starts. Answering and collecting both send a command
 * and then go back to the previous page.
 */
#include "Classes/view/popup/quests/AffairDealPopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/quests/AffairCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/AffairsController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/view/guide/PlotViews.h"
#include "Classes/view/popup/YesNoDialog.h"

namespace game {

namespace {
constexpr Size buttonSize{280, 78}, answerSize{580, 120};
// An answer row is 120 high, so a step of 130 leaves a gap of 10 between two rows.
constexpr float answerStep = 130, fontSize = 20;

Node* makeSample() {
    // The sample sets `option` to 1, which the special answer requires, and has three rewards, so
    // that the last row of icons is only half full.
    AffairInfo* affair = AffairInfo::create();
    affair->parse(
        rowOf({{"id", 3089001}, {"uid", 1}, {"type", 1}, {"reward", "0;500|1;800|2;100"}, {"cost", 20}, {"color", 4}, {"option", 1}}));
    return AffairDealPopUpView::create(affair);
}
const ViewEntry<AffairDealPopUpView> s_entry("AffairDealPopUpView", &makeSample);

// Returns the node with its own type, so that a call such as `setRotation` can follow directly.
// The position is that of the anchor, by default the node's centre.
template <class T>
T* put(Node* parent, T* node, Point position, Point anchor = {0.5f, 0.5f}) {
    node->setAnchorPoint(anchor);
    node->setPosition(position);
    parent->addChild(node);
    return node;
}

NineSlice* createPlate(const char* picture, Size size) {
    NineSlice* plate = CCLoadSprite::createScale9Sprite(picture);
    plate->setContentSize(size);
    return plate;
}

Button* createButton(const char* picture, const std::string& title) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite(picture));
    // Seen when `RewardChooseCell::init` disables the button because the affair can't be dealt
    // with now.
    button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("bnt_gray.png"), ControlStateDisabled);
    button->setPreferredSize(buttonSize);
    CCCommonUtils::setButtonTitle(button, title);
    return button;
}
}

AffairDealPopUpView* AffairDealPopUpView::create(AffairInfo* affair) { return initialised(new AffairDealPopUpView, affair); }

bool AffairDealPopUpView::init(AffairInfo* affair) {
    m_affair = affair;
    loadStoryPictures();
    // A null affair ends the creation here, before its fields are read below.
    if (!affair || !initWithLayout("AffairDealCCB")) return false;
    stretchToWindow({m_buildBG, m_listContainer});
    // The property holds the key of a text, not the text itself, hence the extra `lang`.
    m_descriptionText->setString(lang(CCCommonUtils::getPropById(affair->id, "talk")));
    m_rewardTitle->setString(lang(texts::petitionReward));
    m_nameText->setString(CCCommonUtils::getNameById(affair->id));
    m_nameText->setColor(CCCommonUtils::getItemColor(affair->color));
    m_scroll = addScrollView(m_listContainer);
    // `addChooseCell` runs first and its height becomes the base of the reward plate. For an
    // affair with a reward time and three rewards that is 260, then 260 + 180 + 5 = 445 for
    // `below`, where the layout's node starts.
    const float below = addRewardCell(addChooseCell()), height = below + m_nodeContainer->getContentSize().height;
    m_nodeContainer->setPosition(0, below);
    m_scroll->addChild(m_nodeContainer);
    m_scroll->setContentSize(Size(m_nodeContainer->getContentSize().width, height));
    m_scroll->showTop();
    return true;
}

void AffairDealPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_nodeContainer, m_buildBG, m_descriptionText, m_rewardTitle, m_nameText);
}

void AffairDealPopUpView::onEnter() {
    PopupBaseView::onEnter();
    // `init` has already filled the label with the affair's name.
    setTitleName(m_nameText->getString());
}

float AffairDealPopUpView::addChooseCell() {
    constexpr float left = 30;
    // With a reward time set there is nothing left to choose. The two steps reserve 260 for the
    // text or button that `addPickUp` places at 130.
    if (m_affair->rewardTime) {
        addPickUp();
        return 2 * answerStep;
    }
    // Listed from bottom to top, because `y` grows upwards: the special answer ends up highest.
    const std::pair<int, const char*> answers[] = {
        {RewardChooseCell::Second, "option2"}, {RewardChooseCell::First, "option1"}, {RewardChooseCell::Special, "special_option"}};
    float y = answerStep;
    for (const auto& [kind, attribute] : answers) {
        const std::string textId = CCCommonUtils::getPropById(m_affair->id, attribute);
        // A skipped answer leaves no gap, since `y` grows only after a row is added. Three answers
        // stand at 130, 260 and 390 and the method returns 520; with two it returns 390.
        if (textId.empty() || (kind == RewardChooseCell::Special && m_affair->option != 1)) continue;
        put(m_scroll, RewardChooseCell::create(kind, m_affair->uid, m_affair->cost, lang(textId), m_affair->type), {left, y}, {0, 0});
        y += answerStep;
    }
    return y;
}

void AffairDealPopUpView::addPickUp() {
    const Point place(m_buildBG->getContentSize().width / 2, answerStep);
    // Decided once, when the page is built. A page that stays open past the reward time keeps its
    // text until it is created again.
    if (data()->getLocalTime() < m_affair->rewardTime) {
        put(m_scroll, CCLabelZD::create(lang(texts::peopleWorkOnIt)), place);
        return;
    }
    Button* button = put(m_scroll, createButton("btn_green_2.png", lang(texts::claimPetitionReward)), place, {0.5f, 0});
    button->addTarget(this, &AffairDealPopUpView::pickupReward, ControlEventTouchUpInside);
}

float AffairDealPopUpView::addRewardCell(float y) {
    constexpr float width = 634, rowHeight = 80, rim = 10, inset = 5;
    const std::vector<std::string> entries = CCCommonUtils::splitString(m_affair->reward, "|");
    // Two rewards share a row, and adding 1 before the integer division rounds up. Three entries
    // need 2 rows, so the plate is 2 * 80 + 20 = 180 high.
    const float height = (entries.size() + 1) / 2 * rowHeight + 2 * rim;
    Node* plate = put(m_scroll, createPlate("bg_title.png", {width, height}), {3, y}, {0, 0});
    put(plate, CCLoadSprite::createSprite("angle.png"), {inset, height / 2}, {0, 0.5f});
    // The node turns around its anchor at the left edge, so after half a turn the picture reaches
    // inwards from the right side and mirrors the other one.
    put(plate, CCLoadSprite::createSprite("angle.png"), {width - inset, height / 2}, {0, 0.5f})->setRotation(180);
    int count = 0;
    for (const std::string& entry : entries) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(entry, ";");
        if (fields.size() != 2) continue;
        // Even counts go left, odd ones right, and each pair moves a row down. On a plate 180 high
        // the third reward, with count 2, stands at x 163.5 and y 180 - 10 - 40 - 80 = 50. Entries
        // that were skipped don't raise `count` and so leave no hole.
        const Point place(count % 2 ? width * 3 / 4 - inset : width / 4 + inset, height - rim - rowHeight / 2 - count / 2 * rowHeight);
        put(plate, NormalRewardCell::create(text::toInt(fields[0]), text::toInt(fields[1])), place);
        ++count;
    }
    return y + height + inset;
}

void AffairDealPopUpView::pickupReward(Object*, ControlEvent) {
    (new AffairRewardCommand(m_affair->uid, m_affair->type))->sendAndRelease();
    popups()->goBackPopupView();
}

// The row for one possible answer

RewardChooseCell* RewardChooseCell::create(int kind, const std::string& uid, int cost, const std::string& text, int affairType) {
    return initialised(new RewardChooseCell, kind, uid, cost, text, affairType);
}

bool RewardChooseCell::init(int kind, const std::string& uid, int cost, const std::string& text, int affairType) {
    constexpr float left = 15, gap = 48;
    m_kind = kind;
    m_uid = uid;
    m_cost = cost;
    m_affairType = affairType;
    put(this, createPlate("hospital_render_bg.png", answerSize), {}, {0, 0});
    // The special button has no title of its own, because `addPrice` puts the text and the price
    // over it.
    Button* button = kind == Special ? createButton("btn_red_2.png", "") : createButton("btn_green_2.png", text);
    put(this, button, {left + buttonSize.width / 2, answerSize.height / 2});
    button->addTarget(this, &RewardChooseCell::onClick, ControlEventTouchUpInside);
    button->setEnabled(canDeal());
    const std::string remark = kind == First    ? lang(texts::usualReward)
                               : kind == Second ? lang(texts::choiceCostsMore)
                                                : lang(texts::greaterReward);
    const float remarkX = left + buttonSize.width + gap;
    // The remark wraps in the space to the right of the button: 580 - 343 - 15 = 222. A height of
    // 0 leaves the number of lines free.
    put(this, CCLabelZD::create(remark, fontSize), {remarkX, answerSize.height / 2}, {0, 0.5f})
        ->setDimensions(answerSize.width - remarkX - left, 0);
    if (kind == Special) addPrice(button, text);
    return true;
}

void RewardChooseCell::addPrice(const Button* button, const std::string& text) {
    constexpr float coinSide = 28, alertGap = 22;
    const Point middle = button->getPosition(), line(0, buttonSize.height / 4);
    put(this, CCLabelZD::create(text, fontSize), middle + line);
    // The number is anchored at its left edge and the coin at its right edge, both at the same
    // point, so they meet in the middle of the button whatever the length of the number.
    put(this, CCLabelZD::create(CC_CMDITOA(m_cost), fontSize), middle - line * 0.7f, {0, 0.5f});
    put(this, CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("icon_gold.png"), coinSide), middle - line * 0.7f, {1, 0.5f});
    put(this, CCLoadSprite::createSprite("affair_alert.png"), middle + Point(buttonSize.width / 2 + alertGap, 0));
}

bool RewardChooseCell::canDeal() const {
    return AffairsController::getInstance()->canDealAffairs(AffairsController::getPanelTypeByAffairType(m_affairType));
}

void RewardChooseCell::onClick(Object*, ControlEvent) {
    // Checked again on the tap, because the state may have changed since `init` enabled the
    // button.
    if (!canDeal()) return CCCommonUtils::flyText(lang("client.affairWaits"));
    if (m_kind != Special) return sendCommand();
    YesNoDialog::show(lang("client.affairForGold"), Callback::create(this, &RewardChooseCell::sendCommand), m_cost);
}

void RewardChooseCell::sendCommand() {
    (new AffairDealCommand(m_kind, m_uid))->sendAndRelease(Outcome().blocking());
    // After a special answer the question may still be the current popup. It has to go first, or
    // `goBackPopupView` would act on it instead of this page. For the other answers the cast
    // normally gives null.
    if (auto* question = dynamic_cast<YesNoDialog*>(popups()->getCurrentPopupView())) popups()->removePopupView(question);
    popups()->goBackPopupView();
}

// The icon for one reward

NormalRewardCell* NormalRewardCell::create(int resource, int amount) { return initialised(new NormalRewardCell, resource, amount); }

bool NormalRewardCell::init(int resource, int amount) {
    constexpr int bonusBuilding = 420000;
    constexpr Size size{260, 70}, slot{60, 60};
    // Positions count from the node's centre. The plate starts at -130 and the slot's centre is at
    // -90, which leaves a rim of 10 to the left of the slot.
    constexpr float slotX = 40 - size.width / 2, iconSide = 46, gap = 10;
    // Shows the amount with the building's bonus in percent: 500 with a `para1` of 20 becomes 600.
    // Fractions are dropped and the result never falls below 0. Without such a building the amount
    // stays as given.
    if (const int id = buildings()->getMaxLvBuildByType(bonusBuilding); id > 0)
        amount = std::max(0, static_cast<int>(amount * (100 + buildings()->getFunbuildById(id).para1) / 100));
    addChild(createPlate("affair_reward_bg.png", size));
    put(this, createPlate("affair_reward_icon_bg.png", slot), {slotX, 0});
    put(this, CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getResourceIconByType(resource)), iconSide),
        {slotX, 0});
    put(this, CCLabelZD::create(CC_CMDITOA(amount)), {slotX + slot.width / 2 + gap, 0}, {0, 0.5f});
    return true;
}

}
