/*
 * Lists the soldiers of one march, or of the marches at the throne, as the server reports them.
 * The answer becomes one plate for each group of soldiers, with the lord's header above cells in
 * two columns. Once a second, the view compares the march's soldier count and state with those it
 * saw last, and asks the server again if either has changed. If there are no soldiers to list, a
 * notice appears.
 */
#include "Classes/view/popup/world/march/TroopInformationView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/rowsUnder.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/MarchDetailInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr Size listSize{500, 540};
constexpr float headerHeight = 130, rowHeight = 122, leftColumn = 5, rightColumn = 250;

// Lets the view be opened by its name. It then shows the throne, which is why the march id can be
// empty.
const WorldViewEntry<TroopInformationView> s_entry(
    "TroopInformationView", [] { return TroopInformationView::create("", true); }, false, showOnMap);

Node* groupOf(const MarchDetailInfo& march, const std::vector<MarchSoldierDetail>& soldiers, bool isFirst) {
    // Two cells share a row, and an odd last cell gets a row of its own: 5 soldier types need 3
    // rows, so the height is 130 + 3 × 122 = 496.
    const Size size(listSize.width, headerHeight + rowHeight * ((soldiers.size() + 1) / 2));
    Node* group = Node::create();
    group->setContentSize(size);
    placePlate(group, "tongyong_bg07.png", {size.width / 2, size.height / 2}, size);
    Node* header = TroopGeneralCell::create(march, isFirst);
    header->setPosition(leftColumn, size.height - headerHeight);
    group->addChild(header);
    for (std::size_t i = 0; i < soldiers.size(); ++i) {
        const std::string& id = soldiers[i].armyId;
        Node* cell = TroopArmyCell::create(CCCommonUtils::getNameById(id), CCCommonUtils::getResourceStr(soldiers[i].count), id);
        // Even indexes go left and odd ones right, from the top down. With 5 types, index 3 is on
        // the right at 496 − 130 − 244 = 122, and index 4 is on the left at 0, the bottom of the
        // plate.
        cell->setPosition(i % 2 ? rightColumn : leftColumn, size.height - headerHeight - rowHeight * (i / 2 + 1));
        group->addChild(cell);
    }
    return group;
}

// Returns an empty text if the maximum is 0. The count never appears above the maximum: 12 of 10
// is shown as 10/10.
std::string countOfMost(const char* textId, int count, int most) {
    return most ? lang(textId) + CC_CMDITOA(std::min(count, most)) + "/" + CC_CMDITOA(most) : "";
}
}

bool TroopGeneralCell::init(const MarchDetailInfo& march, bool showsFlag) {
    if (!CCBLoadFile("TroopGeneralCellNew", this, this)) return false;
    m_genenalFlag->setVisible(showsFlag);
    m_nameTxt->setString(march.name);
    m_numTxt0->setString(lang(texts::troopsTitle) + ":");
    m_numTxt1->setString(CC_CMDITOA(march.totalTroops));
    // Must follow the setting of the title's text, because the width of the title determines where
    // the number goes.
    placeAfter(m_numTxt1, m_numTxt0, 8);
    PlayerHead::showIn(m_iconNode, 90, march.pic);
    m_levelTTF->setString(lang(texts::levelNumber, march.level));
    return true;
}

void TroopGeneralCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_numTxt0, m_numTxt1, m_levelTTF, m_iconNode, m_genenalFlag);
}

// The name and the count arrive as finished texts, while the picture and the level are derived
// from `armyId`.
bool TroopArmyCell::init(const std::string& name, const std::string& count, const std::string& armyId) {
    if (!CCBLoadFile("TroopArmyCellNew", this, this)) return false;
    m_nameTxt->setFittingString(name, 19, {126, 0});
    m_numTxt->setString(count);
    showPictureIn(m_iconNode, "ico" + armyId + "_small.png", 90);
    m_levelTTF->setString(lang(texts::levelNumber, CC_ITOA(tierOf(armyId))));
    return true;
}

void TroopArmyCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameTxt, m_numTxt, m_levelTTF, m_iconNode); }

TroopInformationView* TroopInformationView::create(const std::string& uuid, bool isThrone) {
    return initialised(new TroopInformationView(WorldCityInfo()), uuid, isThrone);
}

bool TroopInformationView::init(const std::string& uuid, bool isThrone) {
    if (!loadDialog("TroopInformationViewCCB")) return false;
    setModelLayerOpacity(110);
    m_title->setString(lang(texts::troopsHere));
    m_info2->setString(lang(texts::noTroopsHere));
    m_infoNode->setVisible(false);
    m_uuid = uuid;
    m_isThrone = isThrone;
    // Remembers the starting values, so that the first run of `countSoldiers` does not repeat the
    // request sent below.
    if (const MarchInfo* march = world()->findMarch(uuid)) m_seen = {march->getSoldierCount(), march->sType};
    schedule(&TroopInformationView::countSoldiers, 1);
    askServer();
    return true;
}

void TroopInformationView::bindLayout(LayoutBinder& layout) {
    BaseTileInfo::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoNode, m_info0, m_info1, m_info2);
    layout.member("m_titleTTF", m_title);
}

// Asks only while there is no list. `initTroopInfo` puts the list into `m_subNode` and leaves it
// there, so later updates come from `countSoldiers` alone.
void TroopInformationView::askServer() {
    if (m_subNode->getChildren().empty()) sendRequest(m_uuid, m_isThrone);
}

void TroopInformationView::countSoldiers(float) {
    const MarchInfo* march = world()->findMarch(m_uuid);
    // The march record counts only one soldier type of each category. If soldiers of another type die, the count stays the same, so the
    // march's state is compared too.
    const std::pair<int, int> seen = march ? std::pair<int, int>(march->getSoldierCount(), march->sType) : m_seen;
    // Stores the new values and compares the old ones with them in one step, so each change causes
    // one request. If the march is gone, the old values are kept and the last list stays on the
    // page.
    if (std::exchange(m_seen, seen) != seen) sendRequest(m_uuid, m_isThrone);
}

void TroopInformationView::sendRequest(const std::string& uuid, bool isThrone) {
    // Without a march id, only the throne can be asked about.
    if (uuid.empty() && !isThrone) return;
    // When the connection is lost, `answer` is null; the data is requested again after the next log-in.
    const Outcome outcome = Outcome(this).granted(&TroopInformationView::onRequestCallback).failed([this](Object* answer) {
        if (answer) onRequestCallback(answer);
    });
    isThrone ? request::throneMarches(outcome) : request::marchDetails(uuid, outcome);
}

void TroopInformationView::onRequestCallback(Object* answer) {
    const std::vector<Dictionary*> marches = rowsOf(dynamic_cast<Array*>(answer));
    // Scouts and caravans march without soldiers, so their list is empty.
    m_infoNode->setVisible(marches.empty() || !initTroopInfo(marches));
    m_subNode->setVisible(!marches.empty());
}

// Builds the plates and the two totals, and returns whether there is at least one plate. Rows
// without an id are left out of both.
bool TroopInformationView::initTroopInfo(const std::vector<Dictionary*>& marches) {
    int count = 0, soldiers = 0, mostGroups = 0, mostSoldiers = 0;
    std::vector<Node*> groups;
    for (const Dictionary* row : marches) {
        if (row->stringForKey("uuid").empty()) continue;
        MarchDetailInfo march;
        march.setInfo(row);
        ++count;
        soldiers += march.totalTroops;
        // Each maximum comes from the first row that has one other than 0; later rows do not
        // change it.
        if (!mostGroups) mostGroups = row->intForKey("maxGroup");
        if (!mostSoldiers) mostSoldiers = row->intForKey("maxSoldiers");
        // A march can have several groups, and each gets its own plate with the same header. All
        // plates of the first march show the flag.
        for (const auto& [number, group] : march.soldiers)
            if (!group.empty()) groups.push_back(groupOf(march, group, row == marches.front()));
    }
    // The list is created with the first answer that contains marches and is reused afterwards, so
    // a new answer only replaces its rows.
    if (!m_list) m_subNode->addChild(m_list = RowList::create(listSize));
    m_list->setRows(groups, 8);
    m_info0->setString(countOfMost(texts::marchCount, count, mostGroups));
    m_info1->setString(countOfMost(texts::troopsInMarches, soldiers, mostSoldiers));
    return !groups.empty();
}

}
