/*
 * Shows the dialogs about one research: one to start it, one with the countdown while it runs, and
 * one for the highest level. SciencePopupView::open picks the dialog by the state of the research,
 * and each init calls load before anything else, because load checks the id and binds the layout.
 * The shared base fills in name, icon, level and effect, and the derived classes add their own
 * parts. Prices are calculated again when the player confirms, since time and resources go on
 * changing while a question is open. The entries at the top create each dialog with a sample
 * research.
 */
#include "Classes/view/popup/lord/research/SciencePopupViews.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/model/rules/jobs.h"
#include "Classes/model/rules/prices.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/ConfirmDialogView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/UpgradeCell.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/research/ScienceNewCell.h"

namespace game {

namespace {
constexpr float iconSize = 118;
// A research requirement carries the level in its last two digits, hence the divisor 100.
constexpr int scienceLevels = 100, showsPercent = 1;
constexpr int sampleType = 700100, sampleCategory = 229990;

/// Sets the level that the next sample needs: all samples use the same research and can be opened in any order.
void setSampleLevel(int level) {
    data()->scienceInfo.initScienceState(listOf(std::vector{sampleType}, [level](int type, Dictionary* row) {
        fill(row, {{"type", type}, {"level", level}});
    }));
}

const ViewEntry<SciencePopupNewView> s_start(
    "SciencePopupNewView",
    [] {
        setSampleLevel(0);
        return SciencePopupNewView::create(sampleType, sampleCategory);
    },
    true);
const ViewEntry<SciencePopupTimeNewView> s_time(
    "SciencePopupTimeNewView",
    [] {
        setSampleLevel(0);
        // Sets the end half a research time ahead, so the sample counts as running and its bar
        // starts about half full.
        if (ScienceItemInfo* sample = data()->scienceInfo.find(sampleType)) sample->endTime = now() + sample->researchTime / 2;
        return SciencePopupTimeNewView::create(sampleType, sampleCategory);
    },
    true);
const ViewEntry<SciencePopupMaxNewView> s_max(
    "SciencePopupMaxNewView",
    [] {
        // Has to reach the maximum of the sample: below it, SciencePopupMaxNewView::updateInfo
        // returns before it sets the texts for the highest level.
        constexpr int highest = 5;
        setSampleLevel(highest);
        return SciencePopupMaxNewView::create(sampleType, sampleCategory);
    },
    true);
}

// The base class of the three dialogs about a research

void SciencePopupView::open(int typeId, int categoryId) {
    const ScienceItemInfo* science = data()->scienceInfo.find(typeId);
    if (!science) return;
    // Running is tested first, so a research in progress gets the countdown whatever its level is.
    // An unknown id opens nothing.
    if (science->isRunning())
        popups()->addPopupView(SciencePopupTimeNewView::create(typeId, categoryId));
    else if (science->isAtMaximum())
        popups()->addPopupView(SciencePopupMaxNewView::create(typeId, categoryId));
    else
        popups()->addPopupView(SciencePopupNewView::create(typeId, categoryId));
}

// Loads the named layout and stores the ids. Returns false for an unknown id, which lets science()
// dereference its lookup without a test later. The ids are stored last, so science() must not be
// used while the layout is being bound.
bool SciencePopupView::load(const std::string& layoutName, int typeId, int categoryId) {
    if (!data()->scienceInfo.find(typeId) || !PopupBaseView::init()) return false;
    holdSheets(this, {502});
    if (!CCBLoadFile(layoutName, this, this)) return false;
    setContentSize(windowSize());
    // Needs the loaded layout, because m_body is set by bindLayout.
    onTapBeside(m_body);
    m_typeId = typeId;
    m_categoryId = categoryId;
    return true;
}

void SciencePopupView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_picbg, m_levelBarBg, m_barLabel, m_nameLabel, m_desLabel, m_upDesc, m_curNumLabel, m_upDetail,
                 m_nextNumLabel, m_instantBtn, m_inBtnGoldNum);
    // Two layout names lead to the same member, so a layout may use either for the body of the
    // dialog.
    layout.member("m_bigNode", m_body).member("m_smallNode", m_body);
    layout.selector("onClickCloseBtn", this, &SciencePopupView::onClickCloseBtn);
}

void SciencePopupView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &SciencePopupView::closeView, "_science_close");
    news()->addObserver(this, &SciencePopupView::closeView, "msg_change_pop_layer_close_other");
}

// Looks the record up on each call instead of keeping a pointer, so the dialogs show the new level
// after the data has been updated.
const ScienceItemInfo& SciencePopupView::science() const { return *data()->scienceInfo.find(m_typeId); }

// Fills in what the dialogs share. With isGray the level is hidden along with its bar, and the
// pictures lose their colour. Sets m_upDesc too, so a dialog that wants another text there must
// set it afterwards.
void SciencePopupView::showScience(bool isGray) {
    m_nameLabel->setString(science().getName());
    m_desLabel->setString(science().getDescription());
    showIcon(m_picNode, std::to_string(science().id), iconSize, isGray);
    showFrame(m_picbg, categoryPicture(m_categoryId));
    CCCommonUtils::setSpriteGray(m_picbg, isGray);
    m_barLabel->setString(text::format("%d/%d", science().level, science().maxLevel));
    m_barLabel->setVisible(!isGray);
    m_levelBarBg->setVisible(!isGray);
    m_upDesc->setString(lang(texts::researchEffectNow));
    m_curNumLabel->setString(valueText(science().para2));
}

void SciencePopupView::showNextValue(const std::string& captionId) {
    m_upDetail->setString(lang(captionId));
    m_nextNumLabel->setString(valueText(science().nextPara2));
}

// The values are stored in hundredths: "250" stands for 2.5, and gets a percent sign if the
// research has show equal to 1. An empty value gives an empty text, not a zero.
std::string SciencePopupView::valueText(const std::string& values) const {
    if (values.empty()) return "";
    const double value = text::toDouble(values) / 100;
    return science().show == showsPercent ? CC_ITOA_1(value) + "%" : CC_CMDITOA(value);
}

std::function<void()> SciencePopupView::getReopening() const {
    // Captures the ids by value and not the dialog, so the function still works after the dialog
    // has gone. It goes through open, which picks the dialog for the state at that later time.
    return [type = m_typeId, category = m_categoryId] { open(type, category); };
}

void SciencePopupView::closeView(Object*) { closeSelf(); }

void SciencePopupView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

// The dialog that starts a research

SciencePopupNewView* SciencePopupNewView::create(int typeId, int categoryId) {
    return initialised(new SciencePopupNewView, typeId, categoryId);
}

bool SciencePopupNewView::init(int typeId, int categoryId) {
    if (!load("ScienceUpView", typeId, categoryId)) return false;
    // The list must exist before updateInfo runs, because onUpdateRes puts the rows into it.
    m_list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(m_list);
    CCCommonUtils::setButtonTitle(m_instantBtn, lang(texts::researchNow));
    CCCommonUtils::setButtonTitle(m_upBtn, lang(texts::startResearch));
    m_meanwhileLabel->setString(lang("client.noUpgradeMeanwhile", CCCommonUtils::getNameById(std::to_string(FUN_BUILD_COLLEGE))));
    updateInfo();
    return true;
}

void SciencePopupNewView::bindLayout(LayoutBinder& layout) {
    SciencePopupView::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoList, m_upBtn, m_timeStartLabel, m_meanwhileLabel);
    layout.selector("onResearchBtnClick", this, &SciencePopupNewView::onResearchBtnClick);
    layout.selector("onInstantClick", this, &SciencePopupNewView::onInstantClick);
}

void SciencePopupNewView::onEnter() {
    SciencePopupView::onEnter();
    news()->addObserver(this, &SciencePopupNewView::updateInfo, "msg_refreash_build_upgrade");
    news()->addObserver(this, &SciencePopupNewView::updateInfo, "_science_research_finish");
    // After a lost connection, the research data is loaded again and may contain a new level.
    news()->addObserver(this, &SciencePopupNewView::updateInfo, "msg.science.data.refresh");
    // Only the prices are recalculated here; the rows are not rebuilt. The two buttons do not
    // depend on the amount of resources, so they need no update.
    news()->addObserver(this, &SciencePopupNewView::reckonPrices, "city_resources_update");
}

// Runs from init and again as an observer, so it derives everything from the current record. A
// research that has meanwhile reached its maximum ends up with both buttons disabled.
void SciencePopupNewView::updateInfo(Object*) {
    showScience(science().getCondition() > 0);
    showNextValue(texts::researchEffectNext);
    m_timeStartLabel->setString(CC_SECTOA(reducedTime()));
    reckonPrices();
    onUpdateRes();
}

int SciencePopupNewView::reducedTime() const { return rules::secondsOfResearch(science().researchTime, effectValue); }

// Works out what the player lacks and what it costs in gold. With a cost of 500 and a stock of
// 300, 200 are missing and are priced by getResGlodByType. The instant price is the sum of these
// amounts and the gold for the reduced research time.
void SciencePopupNewView::reckonPrices(Object*) {
    // Both totals are built up in the loop and must start from zero, since this method runs many
    // times for one dialog.
    m_missing = {};
    m_resourceGold = 0;
    // The position in this array is the resource code: 0 wood, 1 food, 2 iron, 3 stone.
    // ConfirmDialogView takes food before wood, so the order there differs.
    int* const byCode[] = {&m_missing.wood, &m_missing.food, &m_missing.iron, &m_missing.stone};
    for (const ScienceItemInfo::Cost& cost : science().getCosts()) {
        const int missing = cost.amount - CCCommonUtils::getCurResourceByType(cost.resource);
        if (missing <= 0) continue;
        m_resourceGold += CCCommonUtils::getResGlodByType(cost.resource, missing);
        // A resource with another code still counts towards the gold, but has no field in
        // m_missing and so is not passed to the confirmation.
        if (cost.resource >= 0 && cost.resource < static_cast<int>(std::size(byCode))) *byCode[cost.resource] = missing;
    }
    m_instantPrice = CCCommonUtils::getGoldByTime(reducedTime(), rules::Waiting::Research) + m_resourceGold;
    m_inBtnGoldNum->setString(CC_CMDITOA(m_instantPrice));
}

// Rebuilds the list of requirements and decides whether the buttons can be used. Only research and
// building requirements, and the maximum level, can disable them.
void SciencePopupNewView::onUpdateRes() {
    std::vector<Node*> rows;
    // Insert each row at the top, so that unmet requirements, which are added last, are shown first.
    const auto add = [&](UpgradeCell::Kind kind, int id, int value) {
        UpgradeCell* row = UpgradeCell::create(kind, id, value, kind == UpgradeCell::Resource);
        // A requirement without a row counts as met, so it does not block the research.
        if (!row) return true;
        row->setTouchNode(m_infoList, getTypeId(), UpgradeCell::OfResearch);
        row->setCellForUpgrade();
        rows.insert(rows.begin(), row);
        return row->isMet();
    };
    bool isOpen = !science().isAtMaximum();
    // The result is ignored on purpose: missing resources can be paid for with gold, so they must
    // not disable the buttons.
    for (const ScienceItemInfo::Cost& cost : science().getCosts()) add(UpgradeCell::Resource, cost.resource, cost.amount);
    // A need of 700103 splits into research 700100 and level 3. The operator &= does not
    // short-circuit, so add still runs after an unmet need and every row appears; with && the
    // later rows would be missing.
    if (science().level < 1 || science().getCondition() > 0)
        for (int need : numbersIn(science().scienceCondition, ";"))
            isOpen &= add(UpgradeCell::Research, need - need % scienceLevels, need % scienceLevels);
    for (int need : numbersIn(science().buildingCondition, "|")) isOpen &= add(UpgradeCell::Building, need, 0);
    // Shown when no research queue is free, with the queue that getMinTimeQidByType returns. It
    // does not disable the buttons: a tap on the start button reports the busy queue, and instant
    // research does not ask for one.
    if (queues()->canMakeItemByType(QUEUE_RESEARCH, reducedTime()) == QueueController::none)
        add(UpgradeCell::Queue, 1, queues()->getMinTimeQidByType(QUEUE_RESEARCH, ""));
    m_list->setRows(rows, 2);
    m_upBtn->setEnabled(isOpen);
    m_instantBtn->setEnabled(isOpen);
}

void SciencePopupNewView::onResearchBtnClick(Object*, ControlEvent) {
    if (research()->isEnding(getTypeId()) || queues()->canMakeItemByType(QUEUE_RESEARCH, science().researchTime) == QueueController::none)
        return CCCommonUtils::flyText(lang(texts::anotherJobInProgress));
    reckonPrices();
    // With nothing to buy, the research starts without a question.
    if (m_resourceGold <= 0) return lastResearch(0);
    // Keeps the price that the player sees. m_resourceGold itself may change while the question is
    // open, because reckonPrices also runs on each resource update.
    Callback* confirmed = Callback::create([this, gold = m_resourceGold](Object*) { lastResearch(gold); }, this);
    popups()->addPopupView(ConfirmDialogView::create(m_missing.food, m_missing.wood, m_missing.iron, m_missing.stone, 0, m_resourceGold, 0,
                                                     confirmed, lang(texts::askToBuyResources), lang(texts::startResearch)));
}

/// Starts the research. Calculates the price again first, because the player's resources may have changed while the confirmation was open.
void SciencePopupNewView::lastResearch(int agreedGold) {
    reckonPrices();
    // The player never pays more than agreed, and pays less if the price has dropped: after
    // agreeing to 50, a new price of 80 still gives 50, and a new price of 30 gives 30.
    const int gold = std::min(agreedGold, m_resourceGold);
    if (!affords(gold)) return;
    closeSelf();
    research()->doResearchScience(m_typeId, gold);
    post("guide_index_change", String::createWithFormat("SC3_%d_research", m_typeId));
}

void SciencePopupNewView::onInstantClick(Object*, ControlEvent) {
    if (research()->isEnding(getTypeId())) return CCCommonUtils::flyText(lang(texts::anotherJobInProgress));
    reckonPrices();
    // As with the normal start, the agreed price travels with the callback, here for time and
    // resources together.
    Callback* confirmed = Callback::create([this, gold = m_instantPrice](Object*) { onOKInstantResearch(gold); }, this);
    YesNoDialog::showButtonAndGold(lang(texts::askToFinishThisResearch), confirmed, m_instantBtn->getCurrentTitle(), m_instantPrice);
}

// Takes the lower of the agreed and the current price, as lastResearch does. If the player cannot
// afford it, the dialog stays open.
void SciencePopupNewView::onOKInstantResearch(int agreedGold) {
    reckonPrices();
    const int gold = std::min(agreedGold, m_instantPrice);
    if (!affords(gold)) return;
    research()->doDirResearchScience(m_typeId, gold);
    closeSelf();
}

// The dialog for a running research

SciencePopupTimeNewView* SciencePopupTimeNewView::create(int typeId, int categoryId) {
    return initialised(new SciencePopupTimeNewView, typeId, categoryId);
}

bool SciencePopupTimeNewView::init(int typeId, int categoryId) {
    if (!load("ScienceUpTimeView", typeId, categoryId)) return false;
    CCCommonUtils::setButtonTitle(m_instantBtn, lang(texts::researchNow));
    updateInfo();
    // Starts after the first updateInfo, which already shows the time, so the labels are not empty
    // until the first tick.
    schedule(&SciencePopupTimeNewView::onEnterFrame, countdownInterval);
    return true;
}

void SciencePopupTimeNewView::bindLayout(LayoutBinder& layout) {
    SciencePopupView::bindLayout(layout);
    BIND_MEMBERS(layout, m_timeBar, m_timeLabel);
    layout.selector("onInstantClick", this, &SciencePopupTimeNewView::onInstantClick);
}

void SciencePopupTimeNewView::onEnter() {
    SciencePopupView::onEnter();
    news()->addObserver(this, &SciencePopupTimeNewView::onFinished, "_science_research_finish");
}

void SciencePopupTimeNewView::updateInfo(Object*) {
    showScience(false);
    showNextValue(texts::afterThisResearch);
    showTime();
}

// Follows the seconds left, so each call can give another result. It covers time only, no
// resources.
int SciencePopupTimeNewView::price() const { return CCCommonUtils::getGoldByTime(science().getSecondsLeft(), rules::Waiting::Research); }

void SciencePopupTimeNewView::showTime() {
    m_timeLabel->setString(CC_SECTOA(science().getSecondsLeft()));
    // The bar grows as the time runs out: with 150 of 600 seconds left, the scale is 1 - 0.25 =
    // 0.75.
    m_timeBar->setScaleX(1 - fractionOf(science().getSecondsLeft(), science().researchTime));
    m_inBtnGoldNum->setString(CC_CMDITOA(price()));
}

void SciencePopupTimeNewView::onEnterFrame(float) {
    showTime();
    // Closes the dialog when the countdown ends, even if no message about the finished research
    // has arrived.
    if (!science().isRunning()) closeSelf();
}

void SciencePopupTimeNewView::onFinished(Object*) {
    // The message is sent for other researches too, so a dialog whose own research still runs
    // ignores it.
    if (science().isRunning()) return;
    closeSelf();
    // After the last level the dialog for the maximum takes the place of this one. If further
    // levels remain, the dialog just closes.
    if (science().isAtMaximum()) popups()->addPopupView(SciencePopupMaxNewView::create(m_typeId, m_categoryId));
}

void SciencePopupTimeNewView::onInstantClick(Object*, ControlEvent) {
    if (!science().isRunning()) return;
    YesNoDialog::showTime(lang(texts::askToFinishJobNow), Callback::create(this, &SciencePopupTimeNewView::onOKCostCD),
                          science().getSecondsLeft(), lang(texts::speedUp), false, 0, 0, ScienceController::getQueueId(m_typeId));
}

// Runs when the player confirms, possibly after the research has ended by itself. In that case the
// check of the gold is skipped, the dialog closes and nothing is bought. Otherwise the price is
// that of the time left now, not of the time left when the question appeared.
void SciencePopupTimeNewView::onOKCostCD() {
    if (science().isRunning() && !affords(price())) return;
    closeSelf();
    if (science().isRunning()) research()->buyRemainingTime(m_typeId, price());
}

// The dialog for a research at its highest level

SciencePopupMaxNewView* SciencePopupMaxNewView::create(int typeId, int categoryId) {
    return initialised(new SciencePopupMaxNewView, typeId, categoryId);
}

bool SciencePopupMaxNewView::init(int typeId, int categoryId) {
    if (!load("ScienceUpMaxView", typeId, categoryId)) return false;
    updateInfo();
    return true;
}

void SciencePopupMaxNewView::bindLayout(LayoutBinder& layout) {
    SciencePopupView::bindLayout(layout);
    BIND_MEMBERS(layout, m_maxMsgLabel);
}

void SciencePopupMaxNewView::updateInfo(Object*) {
    showScience(false);
    if (!science().isAtMaximum()) return;
    // Replaces the caption that showScience has just set, so it must come after that call.
    m_upDesc->setString(lang(texts::highestResearchLevel));
    m_maxMsgLabel->setString(lang(texts::scholarsKnowEverything));
}

}
