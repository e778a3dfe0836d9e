#pragma once

#include "Classes/engine.h"

namespace game {

/// Reloads the player's state from a dictionary, one step per frame. Create it with `new`; it releases itself at the end. Unused in the
/// game, which uses `InitDataParse`.
class DataParse : public Object {
public:
    void parseObject(Dictionary* state);
    void update(float seconds) override;

private:
    int m_step = 0;
    Ref<Dictionary> m_state;
};

}
