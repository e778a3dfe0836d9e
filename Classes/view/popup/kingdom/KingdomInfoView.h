/*
 * Declares a page that builds its rows once, in init, from a player it holds on to.
 */
#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AttributeInfo;
class PlayerInfo;

/// Page with the kingdom's attributes. Unused in the game.
class KingdomInfoView : public LayoutPopup {
public:
    static KingdomInfoView* create(PlayerInfo* player);
    bool init(PlayerInfo* player);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void initPlayerStats();
    Node* makeRow(const AttributeInfo& attribute) const;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_infoList;
    // Set before the rows are made, since makeRow is const and just reads it.
    CCSafeObject<PlayerInfo> m_player;
};

}
