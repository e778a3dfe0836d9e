#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AttributeInfo;
class PlayerInfo;

/// Page with a player's statistics that matter to the kingdom, in groups.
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
    CCSafeObject<PlayerInfo> m_player;
};

}
