/*
 * Lets the player name a tile and choose one of the favourite types for it. create finds the tile
 * by its index, and init fills the dialog with the given name and type. A tap on an icon goes
 * through clickIcon, which keeps m_type and the selection mark together. The OK button passes the
 * result to WorldMapView, which does the actual saving, and closes the dialog.
 */
#include "Classes/view/popup/world/favorites/AddFavorite.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/ButtonNode.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/tiles/BaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

AddFavorite* AddFavorite::create(unsigned index, const std::string& name, int type, bool isEdit, int kingdom) {
    return initialised(new AddFavorite(world()->tileAt(static_cast<int>(index))), name, type, isEdit, kingdom);
}

bool AddFavorite::init(const std::string& name, int type, bool isEdit, int kingdom) {
    if (!loadDialog("addFavoriteNew")) return false;
    // m_name is never blank because of an empty argument: it falls back to a default text, which
    // also fills the edit box.
    m_name = name.empty() ? lang(texts::myPlace) : name;
    m_isEdit = isEdit;
    m_kingdom = kingdom;
    const Point point = WorldController::getPointByIndex(m_index);
    m_titleNew->setString(lang(texts::addToFavourites));
    fitButtonTitle(m_btnOk, lang(texts::ok));
    m_location->setString(lang(texts::coordinates, CC_ITOA(point.x), CC_ITOA(point.y)));
    m_choLabel->setString(lang(texts::chooseCategory));
    m_editBox->setFontColor({227, 201, 175});
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    m_editBox->setPlaceHolder(m_name);
    m_editBox->setText(m_name);
    for (int kind = FavoriteSpecial; kind <= FavoriteEnemy; ++kind) {
        ButtonNode* area = ButtonNode::create({90, 90});
        area->setSwallow(true);
        // `kind` is captured by value, because the loop changes it before any tap arrives.
        area->doBegin = [this, kind](bool isInside) {
            if (isInside) clickIcon(kind);
        };
        m_icons[kind]->addChild(area);
    }
    clickIcon(type);
    return true;
}

void AddFavorite::bindLayout(LayoutBinder& layout) {
    BaseTileInfo::bindLayout(layout);
    BIND_MEMBERS(layout, m_location, m_choLabel, m_titleNew, m_editBox, m_selectSprite, m_btnOk);
    layout.members("m_icon", m_icons);
    layout.selector("keyPressedBtnOk", this, &AddFavorite::keyPressedBtnOk);
}

void AddFavorite::clickIcon(int type) {
    m_type = type;
    // The range check protects the index into m_icons. A type outside the range is still stored,
    // but the mark stays where it is.
    if (type >= FavoriteSpecial && type <= FavoriteEnemy) m_selectSprite->setPositionX(m_icons[type]->getPositionX());
}

void AddFavorite::keyPressedBtnOk(Object*, ControlEvent) {
    // Disabled first, so that a second tap cannot send the same favourite twice.
    m_btnOk->setEnabled(false);
    // A blank entry keeps the name that init has set.
    if (!isBlank(m_editBox->getText())) m_name = m_editBox->getText();
    if (WorldMapView* map = WorldMapView::instance()) map->doFavoriteAdd(m_name, m_index, m_type, m_isEdit, m_kingdom);
    closeThis();
}

}
