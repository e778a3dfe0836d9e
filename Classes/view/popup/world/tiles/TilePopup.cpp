/*
 * Ties a popup to one tile by its index, not by a reference to the record, and translates between
 * buttons and their numbers.
 */
#include "Classes/view/popup/world/tiles/TilePopup.h"

#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"

namespace game {

TilePopup::TilePopup(const WorldCityInfo& tile) : m_index(static_cast<int>(tile.cityIndex)) {}

WorldCityInfo& TilePopup::tile() const { return world()->tileAt(m_index); }

Node* TilePopup::getFavoriteView() { return AddFavorite::create(m_index, "Untitled", FavoriteSpecial, false); }

void TilePopup::setButtonCallback(unsigned index, ControlMethod handler) {
    if (Button* button = getButton(index)) button->addHandler(this, handler, ControlEventTouchUpInside);
}

unsigned TilePopup::indexOf(const Object* button) const {
    for (unsigned i = 1; i <= m_buttons.size(); ++i)
        if (getButton(i) == button) return i;
    // 0 is never a valid number: in `getButton`, `0 - 1` wraps to the largest unsigned value and
    // gives null.
    return 0;
}

}
