#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// A short text that rises from its place and fades, such as a number that was gained.
class CCFloatingText : public Sprite {
public:
    static CCFloatingText* create(const std::string& text = "", int fontSize = 32);
    void initWithString(const std::string& text);
    void setCurValueStr(const std::string& text) { initWithString(text); }
    void setColor(Color3 color) override;
    /// 0 rises, 1 also grows, 2 rises quickly, 3 and 4 sink.
    void setFloatingType(int type) { m_type = type; }
    void startAnimation();

private:
    CCLabelZD* m_label = nullptr;
    int m_fontSize = 32, m_type = 0;
};

}
