#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/text/Label.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Text with marks: `[color=aarrggbb]…[/color]`, `[u]…[/u]` and `[link bg=aarrggbb bg_click=aarrggbb]…[/link]`.
/// Marks that do not close reach to the end; unknown ones are plain text.
class RichLabel : public Node, public TouchDelegate {
public:
    /// The width wraps; 0 does not. The height is free.
    static RichLabel* create(const std::string& text, const std::string& font, float fontSize, Size dimensions = {});
    RichLabel();
    ~RichLabel() override;
    void setString(const std::string& text);
    std::string getString() const;
    /// Without its marks.
    std::string getPlainText() const;
    void setDimensions(Size dimensions);
    void setFontSize(float size);
    void setFontName(const std::string& font);
    void setAlignment(TextAlign align);
    void setOutline(Color3 color, float width);
    /// Called with the link's number, counted from 0, as an Integer object.
    void setLinkTarget(int link, Callback* callback);
    /// For links without a callback of their own.
    void setLinkTarget(Callback* callback);
    int getLinkCount() const;
    void setTouchPriority(int priority);

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void draw(Renderer& renderer) override;

private:
    struct State;
    std::unique_ptr<State> m_state;
};

}
