/*
 * Creates the engine's nodes for the elements of a layout. A table maps each element name to a
 * factory, which `findFactory` hands to the layout builder and `registerClass` can extend or
 * replace. A factory reads the attributes that its kind of node needs at creation or treats
 * specially. Reading one also claims it: the builder afterwards applies its general setters, such
 * as size or position, only to attributes that are still unread.
 */
#include <charconv>
#include <unordered_map>

#include "engine/control/Button.h"
#include "engine/control/EditBox.h"
#include "engine/control/ScrollView.h"
#include "engine/effect/Particles.h"
#include "engine/layout/LayoutBuilder.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/Layer.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/ProgressTimer.h"
#include "engine/scene/Sprite.h"
#include "engine/text/Label.h"

namespace engine {

namespace {
using Attributes = LayoutAttributes;

constexpr BlendFunc additive{1, 1};  // GL_ONE, GL_ONE

/// Converts the word in an attribute to a value. `choices` lists the words with their values; the first one is the default.
template <class T>
T choice(const Attributes& a, const char* name, std::initializer_list<std::pair<const char*, T>> choices) {
    // The list must not be empty. An absent attribute yields the first word and so the first
    // value; an unknown word yields the same value but is logged.
    std::string word = a.text(name, choices.begin()->first);
    for (const auto& one : choices)
        if (word == one.first) return one.second;
    a.complain(std::string(name) + "=\"" + word + "\" is not known");
    return choices.begin()->second;
}

TextAlign align(const Attributes& a) {
    return choice<TextAlign>(a, "align", {{"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}});
}

VerticalAlign verticalAlign(const Attributes& a) {
    return choice<VerticalAlign>(a, "valign",
                                 {{"top", VerticalAlign::Top}, {"center", VerticalAlign::Center}, {"bottom", VerticalAlign::Bottom}});
}

/// Returns the sprite frame that an attribute names; null if the attribute is empty.
SpriteFrame* frame(const Attributes& a, const char* name) { return a.text(name).empty() ? nullptr : a.frame(name); }

void setInsets(const Attributes& a, NineSlice* picture) {
    // Read before the null check, so that the attribute counts as read even if there is no picture
    // to apply it to.
    std::vector<float> insets = a.numbers("insets");
    if (insets.empty() || !picture) return;
    // With any count but four, no inset is set.
    if (insets.size() != 4) return a.complain("insets are left, top, right and bottom");
    picture->setInsetLeft(insets[0]);
    picture->setInsetTop(insets[1]);
    picture->setInsetRight(insets[2]);
    picture->setInsetBottom(insets[3]);
}

// Without a picture, the slice is empty but still created, so the insets can be applied either
// way.
NineSlice* nineSlice(const Attributes& a, const char* name) {
    SpriteFrame* picture = frame(a, name);
    NineSlice* slice = picture ? NineSlice::createWithSpriteFrame(picture) : NineSlice::create();
    setInsets(a, slice);
    return slice;
}

Node* colorLayer(const Attributes& a) {
    std::string fill = a.text("fill", "000000ff");
    unsigned rgba = 0;
    auto result = std::from_chars(fill.data(), fill.data() + fill.size(), rgba, 16);
    if (fill.size() != 8 || result.ptr != fill.data() + 8) a.complain("fill=\"" + fill + "\" is not a colour like 000000c0");
    // The digits are red, green, blue and alpha: "000000c0" is black with alpha 192. After a
    // complaint, the layer is still created from whatever number was read, or from 0.
    return ColorLayer::create(Color4(int(rgba >> 24), int(rgba >> 16 & 255), int(rgba >> 8 & 255), int(rgba & 255)));
}

Node* sprite(const Attributes& a) {
    SpriteFrame* picture = frame(a, "frame");
    Sprite* sprite = picture ? Sprite::createWithSpriteFrame(picture) : Sprite::create();
    sprite->setFlipX(a.flag("flipX"));
    sprite->setFlipY(a.flag("flipY"));
    if (choice<bool>(a, "blend", {{"normal", false}, {"add", true}})) sprite->setBlendFunc(additive);
    Size own = sprite->getContentSize();
    // A sprite reaches its wanted size by scaling: a picture of 100 x 50 with size="200 200" gets
    // the scales 2 and 4. A picture without extent would mean a division by zero; its size then
    // stays unread, and the builder sets it as the content size.
    if (a.has("size") && own.width > 0 && own.height > 0) {
        Size wanted = a.size("size");
        sprite->setScale(wanted.width / own.width, wanted.height / own.height);
    }
    return sprite;
}

Node* label(const Attributes& a) {
    return Label::create(a.text("text"), a.text("font"), a.number("fontSize", 20), a.size("box"), align(a), verticalAlign(a));
}

Node* bitmapLabel(const Attributes& a) { return BitmapLabel::create(a.text("text"), a.text("font"), a.number("width", -1), align(a)); }

// Links a control state to the names of the attributes, not their values, that give its background
// and title colour.
struct ButtonLook {
    ControlState state;
    const char *frame, *color;
};
const ButtonLook buttonLooks[] = {
    {ControlStateNormal, "frame", "titleColor"},
    {ControlStateHighlighted, "frameHighlighted", "titleColorHighlighted"},
    {ControlStateDisabled, "frameDisabled", "titleColorDisabled"},
};

// The font is read only if there is a title or a font size; on its own, it stays unread and is
// reported.
Node* button(const Attributes& a) {
    Button* button =
        a.has("title") || a.has("fontSize") ? Button::create(a.text("title"), a.text("font"), a.number("fontSize", 24)) : Button::create();
    if (a.has("title")) button->setTitleForState(a.text("title"), ControlStateNormal);
    for (const ButtonLook& look : buttonLooks) {
        // Each state gets its own slice, but `nineSlice` reads the same `insets` for all of them.
        if (!a.text(look.frame).empty()) button->setBackgroundSpriteForState(nineSlice(a, look.frame), look.state);
        if (a.has(look.color)) button->setTitleColorForState(a.color(look.color), look.state);
    }
    // Because the size is read here, the builder does not set it as the content size as well.
    if (a.has("size")) button->setPreferredSize(a.size("size"));
    // The defaults must be given, as an absent flag is otherwise false.
    button->setEnabled(a.flag("enabled", true));
    button->setZoomOnTouchDown(a.flag("zoom", true));
    if (a.has("priority")) button->setTouchPriority(a.wholeNumber("priority"));
    if (a.has("sound")) button->setClickSound(a.text("sound"));
    return button;
}

Node* editBox(const Attributes& a) {
    EditBox* box = EditBox::create(a.size("size", {400, 30}), nineSlice(a, "frame"));
    // Asked for only if present, so that the box otherwise keeps its own font size.
    if (a.has("fontSize")) box->setFontSize(a.number("fontSize"));
    box->setPlaceHolder(a.text("placeholder"));
    box->setMaxLength(a.wholeNumber("maxLength"));
    return box;
}

Node* scrollView(const Attributes& a) {
    ScrollView* view = ScrollView::create(a.size("size"));
    view->setDirection(choice<ScrollDirection>(
        a, "direction",
        {{"vertical", ScrollDirection::Vertical}, {"horizontal", ScrollDirection::Horizontal}, {"both", ScrollDirection::Both}}));
    return view;
}

Node* particles(const Attributes& a) {
    ParticleSystem* system = ParticleSystem::create(a.text("file"));
    // duration="-1" equals `ParticleSystem::endless`. If there is no system, null goes back to
    // `LayoutBuilder::make`, which logs it.
    if (system && a.has("duration")) system->setDuration(a.number("duration"));
    return system;
}

Node* progressTimer(const Attributes& a) {
    SpriteFrame* picture = frame(a, "frame");
    ProgressTimer* timer = ProgressTimer::create(picture ? Sprite::createWithSpriteFrame(picture) : Sprite::create());
    timer->setType(choice<ProgressTimer::Type>(a, "type", {{"bar", ProgressTimer::Type::Bar}, {"radial", ProgressTimer::Type::Radial}}));
    if (timer->getType() == ProgressTimer::Type::Bar) {
        // By default, a bar grows to the right.
        timer->setMidpoint({0, 0.5f});
        timer->setBarChangeRate({1, 0});
    }
    // Must come after the defaults for bars, which would otherwise overwrite the attribute's
    // value.
    if (a.has("midpoint")) timer->setMidpoint(a.point("midpoint"));
    timer->setPercentage(a.number("percentage"));
    return timer;
}

std::unordered_map<std::string, LayoutReader::Factory>& factories() {
    // Being local, the table is created on first use, so `registerClass` also works during the
    // initialization of static objects in other source files.
    static std::unordered_map<std::string, LayoutReader::Factory> library = {
        {"Node", [](const Attributes&) { return Node::create(); }},
        {"Layer", [](const Attributes&) { return Layer::create(); }},
        {"ClipNode", [](const Attributes& a) { return ClipNode::create(a.size("size")); }},
        {"ColorLayer", colorLayer},
        {"Sprite", sprite},
        {"NineSlice", [](const Attributes& a) { return nineSlice(a, "frame"); }},
        {"Label", label},
        {"BitmapLabel", bitmapLabel},
        {"Button", button},
        {"EditBox", editBox},
        {"ScrollView", scrollView},
        {"Particles", particles},
        {"ProgressTimer", progressTimer},
    };
    return library;
}
}

// An element that is already known gets the new factory, even one of the engine's own.
void LayoutReader::registerClass(const std::string& element, Factory factory) { factories()[element] = std::move(factory); }

const LayoutReader::Factory* findFactory(const std::string& element) {
    auto found = factories().find(element);
    // The pointer stays valid when more classes are registered, because an unordered map does not
    // move its entries; registering the same element again changes the factory behind it.
    return found == factories().end() ? nullptr : &found->second;
}

}
