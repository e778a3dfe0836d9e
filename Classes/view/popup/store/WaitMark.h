#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class WaitInterface;

/// The turning wheel over a node while a request is out; there is at most one for each mark.
class WaitMark {
public:
    void showOver(Node* node);
    void remove();
    bool isShown() const { return m_wheel; }

private:
    CCSafeObject<WaitInterface> m_wheel;
};

}
