#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/tiles/TileButtonState.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// Dialog about one tile, shown over the map. It can have a grid of buttons, numbered from 1.
class BaseTileInfo : public PopupBaseView, public LayoutOwner {
public:
    explicit BaseTileInfo(const WorldCityInfo& tile);
    bool init(bool loadsLayout);
    void onExit() override;
    virtual Node* getFavoriteView();
    virtual void closeThis() { removeFromParent(); }
    void keyPressedBtnFavorite(Object* sender, ControlEvent event);

    void setButtonCount(unsigned count, bool wide = false);
    unsigned getButtonCount() const { return m_buttons.size(); }
    Button* getButton(unsigned index) const { return index - 1 < m_buttons.size() ? m_buttons[index - 1].get() : nullptr; }
    void setButtonName(unsigned index, const std::string& text);
    void setButtonCallback(unsigned index, ControlMethod handler);
    void setButtonState(unsigned index, TileButtonState state);
    void setButtonState(const Button* button, TileButtonState state) { setButtonState(indexOf(button), state); }
    TileButtonState getButtonState(unsigned index) const { return getButton(index) ? m_states[index - 1] : ButtonNone; }
    TileButtonState getButtonState(const Button* button) const { return getButtonState(indexOf(button)); }
    void setBgHeight(float height);
    float getBgHeight() const { return m_tileBg ? m_tileBg->getContentSize().height : 0; }

protected:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Loads a layout that fills the window. Its "m_touchNode" is the body of the dialog.
    bool loadDialog(const std::string& layout);
    void onCloseClick(Object*, ControlEvent) { closeThis(); }
    /// Returns the tile's record. Finds it in the map's data each time, because the map may remove records.
    WorldCityInfo& tile() const;

    const int m_index;
    CCSafeObject<Node> m_subNode, m_buttonNode, m_touchNode;
    CCSafeObject<NineSlice> m_tileBg;
    CCSafeObject<CCLabelZD> m_title;

private:
    unsigned indexOf(const Button* button) const;

    std::vector<CCSafeObject<Button>> m_buttons;
    std::vector<TileButtonState> m_states;
};

}
