#pragma once

#include "Classes/engine.h"

namespace game {

/// Person who walks through the city's streets on a closed path.
class Person : public Sprite {
public:
    enum Kind { Soldier, Townsman, Townswoman };
    /// `path` contains the vectors from each corner to the next one; the last vector leads back to the start. `pace` is in points per
    /// second.
    static Person* create(std::vector<Point> path, float pace, Kind kind);
    bool init(std::vector<Point> path, float pace, Kind kind);
    void onExit() override;

    /// With a `slot` of 0 or more, the person can talk about events. Unused in the game.
    void onSetType(int slot);
    void onPersonDelete();

private:
    using Sprite::init;
    /// Starts the next part of the path, with the picture for its direction.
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
