#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/text/Label.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Label for text with marks: `[color=aarrggbb]…[/color]`, `[u]…[/u]` and `[link bg=aarrggbb bg_click=aarrggbb]…[/link]`.
/// A mark without an end applies to the rest of the text; an unknown mark is shown as text. The node's own colour applies to text without a
/// colour mark. Text that a user has typed must pass through `RichText::escaped` first; `[[]` stands for an opening bracket.
class RichLabel : public Node, public TextNode, public TouchDelegate {
public:
    /// The text wraps at the width of `dimensions`, or not at all if that is 0. The height has no effect.
    static RichLabel* create(const std::string& text, const std::string& font, float fontSize, Size dimensions = {});
    RichLabel();
    ~RichLabel() override;
    void setString(const std::string& text) override;
    std::string getString() const override;
    /// Returns the text without its marks.
    std::string getPlainText() const;
    Size getTextSize() const override { return boundingBox().size; }
    void setDimensions(Size dimensions);
    void setFontSize(float size) override;
    float getFontSize() const;
    void setAlignment(TextAlign align);
    void setVerticalAlignment(VerticalAlign align);
    void setOutline(Color3 color, float width);
    /// Sets the handler of a link; links are counted from 0. The handler receives that number as an Integer object. The target of the
    /// handler is not kept alive.
    void setLinkTarget(int link, Callback* callback);
    /// Sets the handler of all links without a handler of their own.
    void setLinkTarget(Callback* callback);
    int getLinkCount() const;
    /// Returns the areas of a link in the label's space: at least one rectangle for each of its lines.
    std::vector<Rect> getLinkAreas(int link) const;

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void draw(Renderer& renderer) override;

private:
    void changed();
    void listen();
    int linkAt(const Touch* touch) const;
    struct State;
    std::unique_ptr<State> m_state;
};

}
