/*
 * Asks for coordinates and a kingdom, and moves the world map there. init fills the three boxes
 * through prepare, which also makes this dialog their delegate. Coordinates are corrected when a
 * box returns and checked again on confirmation, while the kingdom is checked only on
 * confirmation. The confirmed coordinates are kept in world(), so the next dialog starts with
 * them.
 */
#include "Classes/view/popup/world/favorites/MoveToView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr int highestX = 1000, highestY = 2000;

const WorldViewEntry<MoveToView> s_entry("MoveToView", MoveToView::create, true);

bool isKingdom(int id) {
    const auto& kingdoms = world()->kingdoms;
    // The player's own kingdom is accepted even if the list does not contain it.
    return id == player().serverId ||
           std::any_of(kingdoms.begin(), kingdoms.end(), [id](const ServerListInfo& kingdom) { return kingdom.id == id; });
}
}

bool MoveToView::init() {
    if (!initWithLayout("MoveToViewNew")) return false;
    onTapBeside(m_touchNode);
    m_input->setString(lang(texts::goToCoordinates));
    m_xLabel->setString(lang(texts::xCoordinate));
    m_yLabel->setString(lang(texts::yCoordinate));
    m_kingdom1->setString(lang(texts::kingdomNumberPrefix));
    m_kingdom1->setMaxScaleXByWidth(110);
    fitButtonTitle(m_GotoBtn, lang(texts::jumpToCoordinates));
    // -1 means that no coordinates have been confirmed yet. The box then starts with those that
    // the HUD shows.
    prepare(m_xBox, world()->typedX == -1 ? hud()->m_xCoordText->getString() : CC_ITOA(world()->typedX));
    prepare(m_yBox, world()->typedY == -1 ? hud()->m_yCoordText->getString() : CC_ITOA(world()->typedY));
    prepare(m_kingdomBox, CC_ITOA(player().currentServerId));
    return true;
}

void MoveToView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_input, m_xLabel, m_yLabel, m_kingdom1, m_xBox, m_yBox, m_kingdomBox, m_touchNode, m_GotoBtn);
    layout.selector("keyPressedBtnGoto", this, &MoveToView::keyPressedBtnGoto);
    layout.selector("onCloseWindow", this, &MoveToView::onCloseWindow);
}

void MoveToView::prepare(EditBox* box, const std::string& text) {
    box->setFontColor({218, 177, 75});
    box->setInputMode(EditBox::InputMode::Numeric);
    box->setReturnType(EditBox::ReturnType::Done);
    box->setText(text);
    box->setDelegate(this);
}

void MoveToView::editBoxReturn(EditBox* box) {
    // Coordinates are limited to their range: 2500 becomes 1000 in the x box and 2000 in the y
    // box, and 0 becomes 1. The kingdom stays as typed, because valid kingdoms are a list and not
    // a range.
    if (box != m_kingdomBox) box->setText(CC_ITOA(std::clamp(text::toInt(box->getText()), 1, box == m_xBox ? highestX : highestY)));
}

void MoveToView::keyPressedBtnGoto(Object*, ControlEvent) {
    const int x = text::toInt(m_xBox->getText()), y = text::toInt(m_yBox->getText()), kingdom = text::toInt(m_kingdomBox->getText());
    if (x < 0 || x > highestX || y < 0 || y > highestY) {
        // Correct the entered values and keep the dialog open, so that the player can check them and confirm again.
        editBoxReturn(m_xBox);
        return editBoxReturn(m_yBox);
    }
    // The dialog stays open here, so the player can enter another kingdom.
    if (!isKingdom(kingdom)) return flyHintById(texts::noSuchKingdom);
    // Stored only after the checks, so init never offers rejected values.
    world()->typedX = x;
    world()->typedY = y;
    closeSelf();
    // Uses the local copies, so nothing has to be read from the boxes after closing.
    if (WorldMapView* map = WorldMapView::instance()) map->gotoTilePoint(Point(x, y), kingdom, false);
}

}
