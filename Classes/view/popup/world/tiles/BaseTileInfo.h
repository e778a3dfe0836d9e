#pragma once

#include <string>

#include "Classes/view/popup/world/tiles/TilePopup.h"

namespace game {

class CCLabelZD;

/// Dialog shown over the map. The game does not use its grid of buttons.
class BaseTileInfo : public TilePopup {
public:
    using TilePopup::TilePopup;
    bool init(bool loadsLayout);
    void onExit() override;
    virtual void closeThis() { removeFromParent(); }
    void keyPressedBtnFavorite(Object* sender, ControlEvent event);

    void setButtonCount(unsigned count, bool wide = false);
    void setButtonName(unsigned index, const std::string& text);
    void setButtonState(unsigned index, TileButtonState state);
    void setButtonState(const Object* button, TileButtonState state) { setButtonState(indexOf(button), state); }
    void setBgHeight(float height);
    float getBgHeight() const { return m_tileBg ? m_tileBg->getContentSize().height : 0; }

protected:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Loads a layout that fills the window. Its "m_touchNode" is the body of the dialog.
    bool loadDialog(const std::string& layout);
    void onCloseClick(Object*, ControlEvent) { closeThis(); }

    CCSafeObject<Node> m_subNode, m_buttonNode, m_touchNode;
    CCSafeObject<NineSlice> m_tileBg;
    CCSafeObject<CCLabelZD> m_title;
};

}
