/*
 * Lets a manager look up a player and appoint them, or browse the moderators of a kingdom. On the
 * first tab, a search by name and kingdom stores the player in m_found, and the assignment button
 * sends that player's ids. On the second tab, a grid of ServerCell buttons lists the kingdoms; a
 * tapped cell asks the server for its moderators and hands the answer to showModerators. The
 * selected kingdom is kept in ModController, and a message tells the cells to compare themselves
 * with it again.
 */
#include "Classes/view/popup/chat/moderators/MODManagerPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/chat/SupportCommands.h"
#include "Classes/controller/chat/ModController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"

namespace game {

namespace {
// ServerCell::getData posts this message after a selection, and the cells listen to it while they
// are on stage.
constexpr const char* serverChosen = "refreshBtnStates";
constexpr Size gridSize{210, 60};

const auto& kingdoms() { return world()->kingdoms; }

EditBox* addBox(Node* holder) {
    constexpr int longest = 25;
    EditBox* box = EditBox::create(holder->getContentSize(), CCLoadSprite::createScale9Sprite("world_title_3.png"));
    box->setAnchorPoint(0, 0);
    box->setFontColor({62, 37, 0});
    box->setMaxLength(longest);
    box->setReturnType(EditBox::ReturnType::Done);
    holder->addChild(box);
    return box;
}

Ref<PlayerInfo> playerOf(Dictionary* row) {
    const Ref<PlayerInfo> player = adopt(new PlayerInfo);
    player->updateInfo(row);
    return player;
}

const ViewEntry<MODManagerPopUpView> s_entry("MODManagerPopUpView",
                                             [] { return MODManagerPopUpView::create(MODManagerPopUpView::Appoint); });
const ViewEntry<MODManagerPopUpView> s_list("MODManagerPopUpViewList",
                                            [] { return MODManagerPopUpView::create(MODManagerPopUpView::List); });
const ViewEntry<MODCell> s_row("MODCell", [] { return MODCell::create(&data()->playerInfo); });
}

MODManagerPopUpView* MODManagerPopUpView::create(int tab) { return initialised(new MODManagerPopUpView, tab); }

bool MODManagerPopUpView::init(int tab) {
    if (!initPage("MODMangerPopUpView", texts::appointModerator)) return false;
    // Clears the selection left by an earlier visit, since ModController outlives the page. This
    // has to happen before the grid is built, because new cells read the value to enable their
    // buttons.
    ModController::getInstance()->selectedServer = -1;
    stretchToWindow({m_listContainer}, {m_modContainer, m_modGround});
    m_kingdomText->setString(lang(texts::moderatorKingdom));
    m_nameText->setString(lang(texts::moderatorName));
    m_nameHintText->setString(lang(texts::enterPlayerToAppoint));
    fitButtonTitle(m_assignmentBtn, lang(texts::appointModerator));
    fitButtonTitle(m_addBtn, lang(texts::appointModerator));
    fitButtonTitle(m_listBtn, lang(texts::allModerators));
    m_nameBox = addBox(m_nameInputNode);
    m_serverBox = addBox(m_kingdomInputNode);
    m_serverBox->setInputMode(EditBox::InputMode::Numeric);

    m_servers = addGrid(m_listContainer, this);
    m_servers->setMultiColTableViewDelegate(this);
    // Comes last because showing the list tab reloads m_servers, which must exist by then.
    showTab(tab);
    return true;
}

void MODManagerPopUpView::bindLayout(LayoutBinder& layout) {
    using Self = MODManagerPopUpView;
    ModeratorPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_tabNode1, m_tabNode2, m_infoNode, m_listContainer, m_modContainer, m_modGround, m_kingdomInputNode,
                 m_nameInputNode, m_kingdomText, m_nameText, m_nameHintText, m_assignmentBtn, m_addBtn, m_listBtn);
    layout.selector("onAddClick", this, &Self::onAddClick).selector("onListClick", this, &Self::onListClick);
    layout.selector("onClickSearch", this, &Self::onClickSearch).selector("onClickAssignment", this, &Self::onClickAssignment);
}

void MODManagerPopUpView::showTab(int tab) {
    // Stores the new tab and stops if it was already showing, so a second tap on the same tab
    // doesn't reload the list. The initial -1 matches neither tab, which lets the first call
    // through.
    if (std::exchange(m_tab, tab) == tab) return;
    m_tabNode1->setVisible(tab == Appoint);
    m_tabNode2->setVisible(tab == List);
    selectTab({m_addBtn, m_listBtn}, tab);
    if (tab == List) m_servers->reloadData();
}

// Appointing moderators

bool MODManagerPopUpView::checkInputs() const {
    // The name is checked first, so if both boxes are empty the hint is about the name. A kingdom
    // that reads as 0 counts as missing.
    const char* complaint = m_nameBox->getText().empty()               ? texts::enterPlayerName
                            : text::toInt(m_serverBox->getText()) == 0 ? texts::enterKingdomNumber
                                                                       : nullptr;
    if (complaint) flyHintById(complaint);
    return !complaint;
}

void MODManagerPopUpView::onClickSearch(Object*, ControlEvent) {
    if (!checkInputs()) return;
    // The answer arrives later. It replaces both the stored player and the card on show, so that
    // m_found is the player the manager sees.
    askFor(new MODGetUserInfoCommand(text::toInt(m_serverBox->getText()), m_nameBox->getText()), Outcome(this), [this](Dictionary* found) {
        m_found = playerOf(found);
        m_infoNode->removeAllChildren();
        m_infoNode->addChild(MODCell::create(m_found));
    });
}

void MODManagerPopUpView::onClickAssignment(Object*, ControlEvent) {
    // Without a successful search there is nobody to appoint and nothing is sent. The command
    // takes the ids from m_found, not from the boxes.
    if (checkInputs() && m_found)
        (new MODSetCommand(m_found->serverId, m_found->uid))->sendAndRelease(Outcome(this).disabling(m_assignmentBtn));
}

// Listing moderators

unsigned MODManagerPopUpView::numberOfCellsInTableView(CCMultiColTableView* table) {
    // A table cell is a row of three kingdoms, so the count is rounded up: 7 kingdoms give (7 + 3
    // - 1) / 3 = 3 rows, and none give 0.
    return static_cast<unsigned>(kingdoms().size() + numberOfGridsInCell(table) - 1) / numberOfGridsInCell(table);
}

Size MODManagerPopUpView::gridSizeForTable(CCMultiColTableView*) { return gridSize; }

TableViewCell* MODManagerPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The last row may have places left over. With 7 kingdoms in 3 rows, the indices 7 and 8 get
    // no button.
    if (index >= kingdoms().size()) return nullptr;
    const auto& kingdom = kingdoms()[index];
    // The cast relies on this method putting nothing but ServerCell objects into the table. A
    // reused cell still carries another kingdom, so it needs setData.
    auto* cell = static_cast<ServerCell*>(table->dequeueGrid());
    if (cell)
        cell->setData(kingdom.id, kingdom.name);
    else
        cell = ServerCell::create(kingdom.id, kingdom.name);
    // Opens the first kingdom by itself, once per page. The index is tested first, so that other
    // cells don't use up the flag, and later reloads keep the manager's own selection.
    if (index == 0 && std::exchange(m_isFirstLoad, false)) cell->getData(this);
    return cell;
}

void MODManagerPopUpView::gridTouched(CCMultiColTableView*, TableViewCell* grid) {
    // Touches on the grid count only while the list tab is showing.
    if (m_tab == List) static_cast<ServerCell*>(grid)->getData(this);
}

void MODManagerPopUpView::showModerators(const Array* players) {
    std::vector<Node*> rows;
    // Stops at the first index without a dictionary, and a null array gives an empty list. The
    // temporary PlayerInfo lives until the row has been created, which is enough because MODCell
    // fills its labels in init and keeps no pointer to it.
    for (long i = 0; players && players->dictAt(i); ++i) rows.push_back(MODCell::create(playerOf(players->dictAt(i))));
    RowList* list = RowList::create(m_modContainer->getContentSize());
    list->setRows(rows, 0);
    m_modContainer->removeAllChildren();
    m_modContainer->addChild(list);
}

MODCell* MODCell::create(const PlayerInfo* player) { return initialised(new MODCell, player); }

bool MODCell::init(const PlayerInfo* player) {
    constexpr float headSide = 92, barWidth = 435, barHeight = 23;
    Node* layout = CCBLoadFile("MODCellCCB", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    // For the player's own record, the name, alliance and kingdom come from the local data.
    // Portrait, level and experience are still taken from the record that was passed in.
    const PlayerInfo& named = player->uid == data()->playerInfo.uid ? data()->playerInfo : *player;
    m_searchNameText->setString(nameWithAlliance(named.name, named.isInAlliance() ? named.allianceInfo->abbr : ""));
    m_serverTxt->setString(lang(texts::kingdomNumberPrefix) + std::to_string(named.serverId));
    PlayerHead::showIn(m_head, headSide, player->getPic());
    m_levelTxt->setString(lang(texts::levelCaption) + " " + std::to_string(player->level));
    m_expTxt->setString(CC_CMDITOA(player->exp) + "/" + CC_CMDITOA(player->maxExp));
    // The bar is full at 435 units: 50 of 200 points give 0.25 * 435 = 108.75. The lower limit of
    // 1 prevents a division by zero, and the upper limit keeps the bar inside its frame when exp
    // exceeds maxExp.
    m_expBar->setContentSize(std::min(static_cast<float>(player->exp) / std::max(player->maxExp, 1), 1.0f) * barWidth, barHeight);
    return true;
}

void MODCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_head, m_searchNameText, m_serverTxt, m_levelTxt, m_expTxt, m_expBar);
}

ServerCell* ServerCell::create(int serverId, const std::string& name) {
    ServerCell* cell = initialised(new ServerCell);
    cell->setContentSize(gridSize);
    cell->m_button = Button::create(CCLoadSprite::createScale9Sprite("btn_04grey.png"));
    cell->m_button->setBackgroundSpriteForState(CCLoadSprite::createScale9Sprite("btn_04.png"), ControlStateDisabled);
    cell->m_button->setPreferredSize(Size(200, 60));
    cell->m_button->setPosition(110, 30);
    cell->addChild(cell->m_button);
    // Must follow the creation of the button, because setData writes the title on it and sets its
    // state.
    cell->setData(serverId, name);
    return cell;
}

void ServerCell::onEnter() {
    TableViewCell::onEnter();
    news()->addObserver(this, &ServerCell::refreshBtnStates, serverChosen);
    // A cell off stage misses the messages, so it catches up with the current selection when it
    // enters.
    refreshBtnStates();
}

void ServerCell::onExit() {
    news()->removeObserver(this, serverChosen);
    TableViewCell::onExit();
}

void ServerCell::setData(int serverId, const std::string& name) {
    m_serverId = serverId;
    fitButtonTitle(m_button, name);
    // A reused cell may have been the selected kingdom before, so its state has to be worked out
    // again for the new id.
    refreshBtnStates();
}

// The callback holds the page and not the cell, since the cell may show another kingdom by the
// time the answer arrives.
void ServerCell::getData(MODManagerPopUpView* view) {
    askFor(new MODGetServerModInfoCommand(m_serverId), Outcome(view),
           [view](Dictionary* answer) { view->showModerators(answer->arrayForKey("result")); });
    // Must be stored before the message is posted, because the listening cells compare their ids
    // with it.
    ModController::getInstance()->selectedServer = m_serverId;
    post(serverChosen);
}

void ServerCell::refreshBtnStates(Object*) { m_button->setEnabled(m_serverId != ModController::getInstance()->selectedServer); }

}
