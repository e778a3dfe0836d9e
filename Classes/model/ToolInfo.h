#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// An item of the table, and how many of it the player has.
class ToolInfo : public Object {
public:
    virtual int getCNT() const { return m_count; }
    virtual void setCNT(int count) { m_count = std::max(0, count); }

    int itemId = 0;
    std::string uuid;

private:
    int m_count = 0;
};

}
