#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// How a floating text leaves.
enum class FloatingTypeEnum { Rise, RiseAndGrow, RiseBordered, Sink, SinkBordered };

/// A short text that rises from its place and fades, such as a number that was gained.
class CCFloatingText : public Sprite {
public:
    static CCFloatingText* create(const std::string& text = "", int fontSize = 32);
    void initWithString(const std::string& text);
    void setCurValueStr(const std::string& text) { initWithString(text); }
    void setColor(Color3 color) override;
    void setFloatingType(FloatingTypeEnum type) { m_type = type; }
    void startAnimation();

private:
    CCLabelZD* m_label = nullptr;
    int m_fontSize = 32;
    FloatingTypeEnum m_type = FloatingTypeEnum::Rise;
};

}
