#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/tiles/TileButtonState.h"

namespace game {

struct WorldCityInfo;

/// Base class of the dialogs and menus for one tile of the map. They can have buttons, which are numbered from 1.
class TilePopup : public PopupBaseView, public LayoutOwner {
public:
    explicit TilePopup(const WorldCityInfo& tile);
    /// Returns the tile's record. Finds it in the map's data each time, because the map may remove records.
    WorldCityInfo& tile() const;
    /// Creates the dialog that adds the tile to the favourites.
    virtual Node* getFavoriteView();

    unsigned getButtonCount() const { return m_buttons.size(); }
    Button* getButton(unsigned index) const { return index - 1 < m_buttons.size() ? m_buttons[index - 1].get() : nullptr; }
    void setButtonCallback(unsigned index, ControlMethod handler);
    TileButtonState getButtonState(unsigned index) const { return getButton(index) ? m_states[index - 1] : ButtonNone; }
    TileButtonState getButtonState(const Object* button) const { return getButtonState(indexOf(button)); }

protected:
    /// Returns the number of a button; 0 if the popup does not have it.
    unsigned indexOf(const Object* button) const;

    const int m_index;
    std::vector<CCSafeObject<Button>> m_buttons;
    std::vector<TileButtonState> m_states;
};

}
