#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Short hint that unfolds near the bottom of the window, or near the top while the bottom is in use, and closes by itself. A new hint
/// replaces the old one.
class FlyHint : public Node, public LayoutOwner {
public:
    /// `icon`, `seconds`, `y` and `usesDefault` have no effect.
    static FlyHint* create(const std::string& icon, const std::string& title, const std::string& text, float seconds = 3, float y = 0,
                           bool usesDefault = false);
    void onEnter() override;
    void onExit() override;
    bool init(const std::string& title, const std::string& text);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void show();
    void unfold();
    void findPlace(float seconds);
    void removeSelf(Object* object);

    bool m_isUnfolded = false;
    CCSafeObject<CCLabelZD> m_titleText, m_contentText;
    CCSafeObject<NineSlice> m_bgScaSp;
    CCSafeObject<Sprite> m_spJiao0, m_spJiao1;
};

}
