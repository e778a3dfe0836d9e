#include "Classes/Ext/CCBLoadFile.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/view/popup/CCModelLayer.h"

namespace game {

namespace {

/// Creates a label of class `L` from the attributes in a layout file. The label stays empty until its view sets the text, because all texts
/// are translated.
template <class L>
struct LabelLoader {
    static LayoutReader::Factory loader() { return &load; }
    static Node* load(const LayoutAttributes& attributes) {
        L* made = L::create();
        made->setFontSize(attributes.number("fontSize", made->getFontSize()));
        if (attributes.has("font")) made->setFntFile(attributes.text("font"));
        const std::string align = attributes.text("align");
        if (!align.empty()) made->setAlignment(align == "left" ? TextAlign::Left : align == "right" ? TextAlign::Right : TextAlign::Center);
        if (attributes.has("box")) made->setDimensions(attributes.size("box"));
        if constexpr (!std::is_same_v<L, CCLabelZDBMFont>) made->setMaxWidth(attributes.number("maxWidth"));
        return made;
    }
};
using CCLabelZDLoader = LabelLoader<CCLabelZD>;
using CCLabelZDBMFontLoader = LabelLoader<CCLabelZDBMFont>;
using CCLabelZDTTFLoader = LabelLoader<CCLabelZDTTF>;

void useElements() {
    static bool areRegistered = false;
    if (std::exchange(areRegistered, true)) return;
    LayoutReader::registerClass("CCModelLayer", [](const LayoutAttributes&) { return CCModelLayer::create(); });
    LayoutReader::registerClass("CCModelLayerColor", [](const LayoutAttributes&) { return CCModelLayerColor::create(); });
    LayoutReader::registerClass("CCLabelZD", CCLabelZDLoader::loader());
    LayoutReader::registerClass("CCLabelZDTTF", CCLabelZDTTFLoader::loader());
    LayoutReader::registerClass("CCLabelZDBMFont", CCLabelZDBMFontLoader::loader());
    Button::setLabelFactory([](const std::string& text, const std::string&, float size) { return CCLabelZD::create(text, size); });
}

/// `largestTitle` is the largest font size of a button's title. `frameWidth` is the space in points that the title leaves free at the left
/// and right side of a button.
constexpr float largestTitle = 26, frameWidth = 8;
constexpr unsigned allStates = ControlStateNormal | ControlStateHighlighted | ControlStateDisabled;

}

Node* CCBLoadFile(const std::string& name, Node* parent, Object* owner, bool) {
    useElements();
    return LayoutReader::load(name, parent, owner);
}

void fitButtonTitle(Button* button, const std::string& title, float widthShare, float heightShare, bool scaleOnly) {
    if (!button) return;
    useElements();
    button->setTitleForState(title, allStates);
    const Size room = button->getPreferredSize();
    const Size target(widthShare * (room.width - 2 * frameWidth), heightShare * room.height);
    const auto* label = dynamic_cast<CCLabelZD*>(button->getTitleLabelForState(ControlStateNormal));
    if (title.empty() || !label || target.width <= 0 || target.height <= 0) return;
    // Measure the title at the same font size each time. Otherwise, its size may change when it is set again.
    if (!scaleOnly) button->setTitleSizeForState(largestTitle, allStates);
    const Size now = label->getTextSize();
    const float factor = scaleOnly ? std::min(widthShare, heightShare) : std::min(target.width / now.width, target.height / now.height);
    button->setTitleSizeForState(std::min(largestTitle, std::floor(label->getFontSize() * factor)), allStates);
}

}
