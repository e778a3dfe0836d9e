#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Animation with which a floating text disappears.
enum class FloatingTypeEnum { Rise, RiseAndGrow, RiseBordered, Sink, SinkBordered };

/// Short text that moves up or down and fades out, such as the amount of a gain.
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
