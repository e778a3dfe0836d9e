#pragma once

#include "Classes/engine.h"

namespace game {

/// Somebody who walks the city's streets, round and round.
class Person : public Sprite {
public:
    enum Kind { Soldier, Townsman, Townswoman };
    /// `path` holds the ways from one corner to the next and leads back to the start; `pace` is in points a second.
    static Person* create(std::vector<Point> path, float pace, Kind kind);
    bool init(std::vector<Point> path, float pace, Kind kind);
    void onExit() override;

    /// With a slot of 0 or more he tells of the events now and then; each slot has its own rhythm.
    void onSetType(int slot);
    void onPersonDelete();

private:
    using Sprite::init;
    /// Looks where it goes.
    void changePersonState();
    void openTalk(Object* = nullptr);
    void stopSendTalk(Object*);
    void testSend(float seconds);

    int m_slot = -1;
    bool m_mayTalk = true;
    std::vector<Point> m_path;
    std::size_t m_step = 0;
    Kind m_kind = Townsman;
    float m_pace = 0;
};

}
