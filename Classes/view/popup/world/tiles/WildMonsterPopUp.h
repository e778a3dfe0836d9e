/*
 * Declares a dialog that remembers which monster it was opened for, so that it can follow that
 * monster's lives while it is on screen.
 */
#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// Dialog about a monster on the map: its lives, its rewards, and a button to attack it.
class WildMonsterPopUp : public LayoutPopup {
public:
    static WildMonsterPopUp* create(WorldCityInfo& tile) { return initialised(new WildMonsterPopUp, tile); }
    bool init(const WorldCityInfo& tile);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    // Gives null while the button is unbound or hidden, so callers must check the result.
    Node* getGuideNode() const { return m_attackBtn && m_attackBtn->isVisible() ? m_attackBtn.get() : nullptr; }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    std::string property(const std::string& name) const;
    void initRewardByIndex(int list);
    void showLives(const WorldCityInfo& tile);
    void onAttackClick(Object* sender, ControlEvent event);
    void onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

    // `m_lives` is the number last drawn, which `update` compares with the tile's current one.
    int m_index = 0, m_lives = 0;
    // Serves both as the key for the monster's properties and as the check that the same monster
    // is still on the tile.
    std::string m_monsterId;
    CCSafeObject<Node> m_touchNode, m_iconNode, m_lifeNode, m_rewardNode1, m_rewardNode2;
    CCSafeObject<Button> m_attackBtn;
    CCSafeObject<CCLabelZD> m_hurtInfoLabel, m_infoLabel1, m_infoLabel2, m_lvLabel, m_nameLabel, m_warnLabel, m_btnMsgLabel,
        m_monsterLvLabel;
};

}
