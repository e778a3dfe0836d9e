/*
 * Lets the player choose a building for an empty plot and start its construction. The types still
 * allowed there go into m_types, and an arc shows them in the same order, so the arc's position is
 * also the index into m_types. When the selection changes, arcButtonClick replaces the preview in
 * the city and updates the texts, arrows and job. BuildingJobView handles the build button and
 * gets the job, its wording and its start from the overrides here. The tutorial can steer the
 * selection through getGuideNode and is told of progress by names that begin with "LI_".
 */
#include "Classes/view/popup/city/BuildListView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/quests/notifyTutorial.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/model/rules/buildings.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/guiExt/ArcScrollViewVek.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/city/BuildingFigures.h"

namespace game {

namespace {
constexpr float wordHeight = 44;

const ViewEntry<BuildListView> s_entry(
    "BuildListView", [] { return BuildListView::create(108, 0); }, true);

// The prefix "LI_" is the one this view uses when it notifies the tutorial, so a step whose area
// contains it takes place in this list.
bool isTutorialHere() { return CCCommonUtils::getPropById(guide()->getCurrentId(), "area").find("LI_") != std::string::npos; }

}

BuildListView* BuildListView::create(int plot, int index) { return initialised(new BuildListView, plot, index); }

bool BuildListView::init(int plot, int index) {
    if (!PopupBaseView::init()) return false;
    m_plot = plot;
    setContentSize(windowSize());
    setModelLayerOpacity(0);
    if (!CCBLoadFile("OptBuildView02New", this, this)) return false;
    onTapBeside(m_touchArea, [this] {
        // During a tutorial step in this list, a tap beside it is ignored while the build button
        // is enabled, so that the player can't leave the step by accident.
        if (!isTutorialHere() || !m_upBtn->isEnabled()) closeSelf();
    });
    setCaptions(lang(texts::build), lang(texts::buildNow));
    // The order is fixed: addList builds its entries from m_types, and the swipe hint depends on
    // how many there are.
    findTypes();
    addList(index);
    m_swipeLabel->setString(m_types.size() > 1 ? lang("client.swipeForMore") : "");
    return true;
}

void BuildListView::findTypes() {
    std::vector<std::string> types;
    CCCommonUtils::splitString(buildings()->orderBuild(FunBuildController::getBuildByPos(m_plot)), ";", types);
    for (const std::string& type : types) {
        const int most = text::toInt(CCCommonUtils::getPropById(type, "num")), id = text::toInt(type);
        // Leaves out types that have reached their limit. With a "num" of 3, a type stays while
        // two are built and goes once there are three; a limit of 0 or less means no limit.
        if (most <= 0 || buildings()->getBuildNumByType(id) < most) m_types.push_back(id);
    }
}

void BuildListView::addList(int index) {
    std::vector<ArcInfoVek> entries;
    // Keeps the order of m_types, because chosenType uses the arc's position as an index into it.
    for (int type : m_types)
        entries.push_back({CCCommonUtils::getNameById(std::to_string(type)), buildingPicture(type), std::to_string(type)});
    // The tutorial's building comes first. A quest's building is considered only if the caller
    // passed a negative index, so a list that is reopened at a known position stays there.
    int type = guide()->getWillBuildItemId();
    if (!type && index < 0) type = quests()->wantedBuilding(m_types);
    const auto wanted = std::find(m_types.begin(), m_types.end(), type);
    // If the wanted type isn't on offer, the caller's index remains, and a negative one becomes 0
    // below.
    if (wanted != m_types.end()) index = static_cast<int>(wanted - m_types.begin());
    m_arc = ArcScrollViewVek::create(entries, ArcScrollViewVek::BySwipe, std::max(index, 0), m_plot);
    m_arc->setPositionX(m_arcNode->getContentSize().width / 2);
    m_arc->setCallback([this] { arcButtonClick(); });
    m_arcNode->addChild(m_arc);
}

void BuildListView::bindLayout(LayoutBinder& layout) {
    BuildingJobView::bindLayout(layout);
    BIND_MEMBERS(layout, m_touchArea, m_arcNode, m_nextMsgLabel, m_swipeLabel, m_leftBtn, m_rightBtn);
    layout.selector("onClickCloseBtn", this, &BuildListView::onClickCloseBtn);
    layout.selector("onLeftClick", this, &BuildListView::onLeftClick);
    layout.selector("onRightClick", this, &BuildListView::onRightClick);
}

// Shows the selected building on the plot as a preview and turns off the activity entry of the
// HUD. Both changes reach outside this view, and onExit undoes them.
void BuildListView::onEnter() {
    BuildingJobView::onEnter();
    getAnimationManager()->runAnimationsForSequenceNamed("Show");
    scheduleOnce(&BuildListView::onInitEnd, 1);
    if (ImperialScene* city = ImperialScene::current(); city && chosenType()) city->doShowTmpBuild(m_plot, chosenType());
    if (UIComponent::exists()) hud()->setActivityEntryAllowed(false);
}

// Plays the opening animation a second time, to draw attention to the list, if the plot is an outer one and the recommended quest is one of
// two selected quests.
void BuildListView::onInitEnd(float) {
    const QuestInfo* quest = quests()->getRecommendQuest(false);
    if (quest && m_plot >= rules::firstOuterPlot && (quest->id == "2201001" || quest->id == "2102601"))
        getAnimationManager()->runAnimationsForSequenceNamed("Show");
}

void BuildListView::onExit() {
    if (UIComponent::exists()) hud()->setActivityEntryAllowed(true);
    // The city may be gone by now, so it is fetched again rather than remembered from onEnter.
    if (ImperialScene* city = ImperialScene::current()) city->doHideTmpBuild(m_plot);
    BuildingJobView::onExit();
}

// Saves the position of the selected building for `ShopEntryListView::leadBackToCity`, which opens the list again.
void BuildListView::closeView(Object*) {
    buildings()->listArgument = m_arc->getCurrent();
    closeSelf();
}

void BuildListView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

void BuildListView::onLeftClick(Object*, ControlEvent) { m_arc->moveOneCell(true); }

void BuildListView::onRightClick(Object*, ControlEvent) { m_arc->moveOneCell(false); }

// Showing the selected building

int BuildListView::chosenType() const { return m_types.empty() ? 0 : m_types[m_arc->getCurrent()]; }

void BuildListView::arcButtonClick() {
    playSound("ui_scroll");
    if (ImperialScene* city = ImperialScene::current()) {
        // Removes the preview of the previous type before the new one is placed on the same plot.
        city->doHideTmpBuild(m_plot);
        city->doShowTmpBuild(m_plot, chosenType());
    }
    updateInfo();
    // Tells the tutorial only when the selection has reached the building that getGuideNode was
    // last asked for.
    if (m_wantedType == chosenType()) notifyTutorial("LI_" + std::to_string(m_wantedType));
}

void BuildListView::updateInfo(Object*) {
    const int type = chosenType();
    // A type of 0 hides both button nodes, so no construction can be started from an empty list.
    m_btnNode->setVisible(type);
    m_inBtnNode->setVisible(type);
    // The buildings are arranged from right to left, so the left arrow leads to the next one.
    m_leftBtn->setVisible(m_arc->getCurrent() + 1 < static_cast<int>(m_types.size()));
    // With three types, position 0 shows just the left arrow, position 1 both, and position 2 just
    // the right one.
    m_rightBtn->setVisible(m_arc->getCurrent() > 0);
    m_nextMsgLabel->setFittingString(
        type ? lang(CCCommonUtils::getPropById(std::to_string(type), "destip")) : lang("client.nothingLeftToBuild"), 18,
        Size(0, wordHeight));
    // The text above is set before this exit, so that an empty list still explains itself. The job
    // below needs a real type.
    if (!type) return;
    showJob(findJob());
    m_arc->updateCondition();
}

// Starting the construction

BuildingJob BuildListView::findJob() const { return buildings()->constructionJob(chosenType()); }

BuildingJobView::Words BuildListView::words() const { return wordsOfConstruction(chosenType()); }

bool BuildListView::start(int gold, bool goldPaysShortfall) { return startConstruction(chosenType(), m_plot, gold, goldPaysShortfall); }

std::function<void()> BuildListView::getReopening() const {
    // Copies the plot and the position instead of holding the view, which may no longer exist when
    // the function is called.
    return [plot = m_plot, index = m_arc->getCurrent()] { popups()->addPopupView(create(plot, index)); };
}

void BuildListView::onCreateOrUpClick(Object* sender, ControlEvent event) {
    // The base class handles the tap first, and the tutorial hears of it afterwards.
    BuildingJobView::onCreateOrUpClick(sender, event);
    notifyTutorial("LI_build");
}

Node* BuildListView::getGuideNode(const std::string& key) {
    // A disabled button is not offered as a target, so the tutorial gets null until building is
    // possible.
    if (key == "build") return m_upBtn->isEnabled() ? m_upBtn.get() : nullptr;
    m_wantedType = text::toInt(key);
    const auto found = std::find(m_types.begin(), m_types.end(), m_wantedType);
    if (found == m_types.end()) return nullptr;
    const int index = static_cast<int>(found - m_types.begin());
    // If the building is already selected, the tutorial is told at once, since no change of
    // selection will follow. Otherwise the arc moves there and arcButtonClick does the reporting.
    if (index == m_arc->getCurrent())
        notifyTutorial("LI_" + key);
    else
        m_arc->choose(index);
    return nullptr;
}

}
