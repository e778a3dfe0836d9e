#pragma once

#include "Classes/engine.h"

namespace game {

/// Reloads the player's state. Unused in the game, which uses `InitDataParse`.
class DataParse : public Object {
public:
    void parseObject(Dictionary* state);
    void update(float seconds) override;

private:
    int m_step = 0;
    Ref<Dictionary> m_state;
};

}
