#include "Classes/Ext/CCBLoadFile.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {

// What the three kinds of labels understand alike. The text in a layout is a sample for whoever writes it only where
// the view sets it; a fixed caption is kept.
template <class L>
L* label(const LayoutAttributes& attributes) {
    L* made = L::create();
    made->setFontSize(attributes.number("fontSize", 24));
    if (attributes.has("font")) made->setFntFile(attributes.text("font"));
    std::string align = attributes.text("align");
    if (!align.empty()) made->setAlignment(align == "left" ? TextAlign::Left : align == "right" ? TextAlign::Right : TextAlign::Center);
    std::string vertical = attributes.text("valign");
    if (!vertical.empty()) made->setVerticalAlignment(vertical == "top" ? VerticalAlign::Top : vertical == "bottom" ? VerticalAlign::Bottom : VerticalAlign::Center);
    if (attributes.has("box")) made->setDimensions(attributes.size("box"));
    made->setString(attributes.text("text"));
    return made;
}

CCLabelZDBMFont* bitmapLabel(const LayoutAttributes& attributes) {
    CCLabelZDBMFont* made = CCLabelZDBMFont::create();
    if (attributes.has("font")) made->setFntFile(attributes.text("font"));
    made->setFontSize(attributes.number("fontSize", 24));
    std::string align = attributes.text("align");
    if (!align.empty()) made->setAlignment(align == "left" ? TextAlign::Left : align == "right" ? TextAlign::Right : TextAlign::Center);
    if (attributes.has("box")) made->setDimensions(attributes.size("box"));
    made->setString(attributes.text("text"));
    return made;
}

void registerElements() {
    LayoutReader::registerClass("CCModelLayer", [](const LayoutAttributes&) { return CCModelLayer::create(); });
    LayoutReader::registerClass("CCModelLayerColor", [](const LayoutAttributes&) { return CCModelLayerColor::create(); });
    LayoutReader::registerClass("CCLabelZD", [](const LayoutAttributes& attributes) { return label<CCLabelZD>(attributes); });
    LayoutReader::registerClass("CCLabelZDTTF", [](const LayoutAttributes& attributes) { return label<CCLabelZDTTF>(attributes); });
    LayoutReader::registerClass("CCLabelZDBMFont", [](const LayoutAttributes& attributes) { return bitmapLabel(attributes); });
    Button::setLabelFactory([](const std::string& text, const std::string&, float size) { return CCLabelZD::create(text, size); });
}

constexpr float largestTitle = 26;
constexpr unsigned allStates[] = {ControlStateNormal, ControlStateHighlighted, ControlStateDisabled};

}

Node* CCBLoadFile(const std::string& name, Node* parent, Object* owner, bool) {
    static bool registered = (registerElements(), true);
    (void)registered;
    return LayoutReader::load(name, parent, owner);
}

void setButtonTitle(Button* button, const std::string& title, float widthShare, float heightShare, bool scaleOnly) {
    if (!button) return;
    for (unsigned state : allStates) button->setTitleForState(title, state);
    Size target(widthShare * button->getPreferredSize().width, heightShare * button->getPreferredSize().height);
    auto* label = dynamic_cast<CCLabelZD*>(button->getTitleLabelForState(ControlStateNormal));
    if (title.empty() || !label || target.width <= 0 || target.height <= 0) return;
    float size = std::floor(label->getFontSize());
    float factor = std::min(widthShare, heightShare);
    if (!scaleOnly) {
        TextStyle style;
        style.fontSize = size;
        Size measured = measureText(title, style);
        factor = std::min(target.width / std::max(1.0f, measured.width), target.height / std::max(1.0f, measured.height));
    }
    for (unsigned state : allStates) button->setTitleSizeForState(std::min(largestTitle, std::floor(size * factor)), state);
}

}
