#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// Special place of the city that is no building: a block of wild land, the army's flags or the event hall. The game does not use the other
/// ids.
class SpeBuild : public CityNode {
public:
    enum Id {
        FirstLand = 9992,
        LastLand = 9996,
        ArmyFlags = 9990001,
        EventHall,
        GoldMine,
        MailBox,
        Tavern,
        ChristmasTree,
        BuildingSite,
        Merchant,
        CargoShip,
        Lottery,
        CargoBox
    };

    static SpeBuild* create(int id);
    bool init(int id);
    void onEnter() override;
    void onExit() override;
    /// Shows sparks and signs. Must be called after the node has been added to its place.
    void setNamePos();
    void ccTouchEnded(Touch* touch) override;
    void onClickThis() override;
    /// Plays the animation for a cleared land block, then removes the block from the city.
    void onPlayUnlock();
    /// Whether the castle's level sufficed to clear this land block when the node was created.
    bool canUnlock() const { return m_canUnlock; }
    int getId() const { return m_id; }

private:
    using CityNode::init;
    bool isLand() const { return m_id < ArmyFlags || m_id > CargoBox; }
    int neededLevel() const;
    void drowEffectSpr();
    void clickLand();
    void clickChristmasTree();
    void playFadeOut();

    // Signs above some of the places, in SpeBuildSigns.cpp
    void addSigns();
    void setBubble(Node* bubble);
    void checkMine(float seconds);
    void dailyQuestCallBack(Object* = nullptr);
    void onShowTextAni2(float seconds);
    void showMerchant();
    void addSpeBuildState();
    void removeSpeBuildState(Object* = nullptr);
    void checkLeftTime(float seconds);
    void onClickRecBtn();

    int m_id = 0, m_bubbleCounter = 0;
    bool m_canUnlock = false, m_isLeaving = false;
    CCSafeObject<Node> m_sparks, m_bubble, m_lockSprite;
};

}
