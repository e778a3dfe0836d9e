#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

/// Weather and air above the city: sunshine, rain or snow, a bird, shadows of clouds, and smoke and flames after a lost defence.
class CityAir : public Node {
public:
    /// `map` is the node that the camera moves.
    static CityAir* create(Node* map);
    bool init(Node* map);
    /// Must be called once a second.
    void tick();

private:
    using Node::init;
    void addClouds();
    void checkDayTime();
    void changeDayOrNight(bool isDay);
    void showSunshine();
    void hideSun();
    void setSunAngle(float seconds);
    void showRain();
    void clearDrop(float seconds);
    void setBurning(bool burning);
    void addDefenseFailEffect();

    CCSafeObject<Node> m_map, m_sunNode, m_rainNode, m_fire;
    int m_ticks = 0;
    bool m_isDay = true, m_isRaining = false;
};

}
