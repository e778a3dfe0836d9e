#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/action/Callback.h"
#include "engine/text/Label.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Text with marks: `[color=aarrggbb]…[/color]`, `[u]…[/u]` and `[link bg=aarrggbb bg_click=aarrggbb]…[/link]`.
/// Marks that do not close reach to the end; unknown ones are plain text. The node's own colour is that of unmarked text.
/// What somebody typed goes through `RichText::escaped` first; `[[]` is an opening bracket.
class RichLabel : public Node, public TextNode, public TouchDelegate {
public:
    /// The width wraps; 0 does not. The height is free.
    static RichLabel* create(const std::string& text, const std::string& font, float fontSize, Size dimensions = {});
    RichLabel();
    ~RichLabel() override;
    void setString(const std::string& text) override;
    std::string getString() const override;
    /// Without its marks.
    std::string getPlainText() const;
    Size getTextSize() const override { return boundingBox().size; }
    void setDimensions(Size dimensions);
    void setFontSize(float size) override;
    float getFontSize() const;
    void setAlignment(TextAlign align);
    void setVerticalAlignment(VerticalAlign align);
    void setOutline(Color3 color, float width);
    /// Called with the link's number, counted from 0, as an Integer object. Like a button's handler, the target is not
    /// kept alive: the label stands in its view.
    void setLinkTarget(int link, Callback* callback);
    /// For links without a callback of their own.
    void setLinkTarget(Callback* callback);
    int getLinkCount() const;
    /// Where the link stands, in the label's space: one rectangle for each of its lines.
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
