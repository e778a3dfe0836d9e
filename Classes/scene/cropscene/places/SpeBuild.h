#pragma once

#include "Classes/scene/cropscene/CityNode.h"

namespace game {

/// A fixed place of the city besides the buildings: a block of land that is still wild, the army's flags, the event hall,
/// and the places of events and guests.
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
    /// Shows its sparks and signs, once it stands in its place.
    void setNamePos();
    void ccTouchEnded(Touch* touch) override;
    void onClickThis() override;
    /// A land block is cleared and leaves the city.
    void onPlayUnlock();
    /// The main building is high enough for this land block.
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

    // What single places show above themselves, in SpeBuildSigns.cpp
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
