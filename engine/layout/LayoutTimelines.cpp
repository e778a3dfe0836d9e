/*
 * Converts <timeline> elements to `Timeline` objects that are tied to the nodes and the owner of
 * one built layout. A track is resolved by node name and property, and the kind of the property
 * decides how its keys are read. Keys and events are sorted by time, which playback relies on.
 * Mistakes in the file are logged and reading continues, so a timeline can come out with fewer
 * tracks than its element lists.
 */
#include <algorithm>

#include "engine/layout/LayoutBuilder.h"
#include "engine/layout/TimelineTracks.h"
#include "engine/run/Director.h"

namespace engine {

namespace {
using Kind = TimelineProperty::Kind;

TimelineValue readValue(const ElementAttributes& a, Kind kind) {
    TimelineValue value;
    std::vector<float> numbers;
    switch (kind) {
        case Kind::Place: {
            Point place = a.point("value");
            value.numbers = {place.x, place.y, 0};
            break;
        }
        case Kind::Color: {
            Color3 color = a.color("value");
            // Colors are stored as floats so that a track can blend them like any other numbers.
            value.numbers = {float(color.r), float(color.g), float(color.b)};
            break;
        }
        case Kind::Flag: value.numbers[0] = a.flag("value"); break;
        case Kind::Frame: value.frame = a.frame("value"); break;
        case Kind::Number:
        case Kind::Pair:
            // A single number fills both parts: "2" becomes 2 and 2, so a scale stays even, while
            // "2 3" becomes 2 and 3. With no number the value stays zero.
            numbers = a.numbers("value");
            if (numbers.empty())
                a.complain("a key needs a value");
            else
                value.numbers = {numbers[0], numbers.size() > 1 ? numbers[1] : numbers[0], 0};
    }
    return value;
}

TimelineKey readKey(const LayoutElement& element, const LayoutScope& scope, Kind kind) {
    ElementAttributes a(element, scope);
    TimelineKey key;
    key.time = a.number("time");
    key.value = readValue(a, kind);
    if (a.has("ease")) {
        std::string ease = a.text("ease");
        // An unknown name leaves the ease null, so after the complaint the key interpolates
        // linearly.
        key.ease = TimelineEase::find(ease);
        if (!key.ease) a.complain("no ease \"" + ease + "\"");
    }
    a.complainAboutPending();
    return key;
}

/// Reads a <track> element. Its `node` attribute may name several nodes: adds one track to the timeline for each of them.
void readTrack(const LayoutElement& element, LayoutInstance& instance, Timeline& timeline) {
    LayoutScope scope{&instance, {}};
    ElementAttributes a(element, scope);
    std::string name = a.text("node"), propertyName = a.text("property");
    a.complainAboutPending();
    const TimelineProperty* property = TimelineProperty::find(propertyName);
    // Without a property there is no kind, so the keys cannot be read.
    if (!property) return a.complain("no property \"" + propertyName + "\"");

    std::size_t before = timeline.tracks.size();
    // Several nodes can have the same name. The keys are read again for each of them, because
    // `scope.whole` depends on the node's parent. A node without a parent uses the window size.
    for (const auto& named : instance.names) {
        if (named.first != name) continue;
        const Node* parent = named.second->getParent();
        scope.whole = parent ? parent->getContentSize() : Director::getInstance()->getWinSize();
        TimelineTrack track{named.second, property, {}};
        for (const LayoutElement& key : element.children) track.keys.push_back(readKey(key, scope, property->kind));
        // Stable, so keys with equal times keep their order in the file. `TimelineTrack::apply`
        // then takes the last of them from that time on.
        std::stable_sort(track.keys.begin(), track.keys.end(), [](const auto& x, const auto& y) { return x.time < y.time; });
        timeline.tracks.push_back(std::move(track));
    }
    // An unchanged count means that no node had the name.
    if (timeline.tracks.size() == before) a.complain("no node \"" + name + "\"");
}

TimelineEvent readEvent(const LayoutElement& element, LayoutInstance& instance, Object* owner) {
    LayoutScope scope{&instance, {}};
    ElementAttributes a(element, scope);
    TimelineEvent event;
    event.time = a.number("time");
    if (element.name == "sound") {
        event.sound = a.text("name");
    } else if (auto* resolver = dynamic_cast<LayoutSelectorResolver*>(owner)) {
        // The handler is looked up once, while the timeline is read, and not each time the event
        // fires.
        ControlHandler handler = resolver->onResolveCCBCCControlSelector(owner, a.text("selector").c_str());
        event.target = handler.target;
        event.method = handler.method;
    } else {
        // The result is dropped: with no owner, or one that resolves no selectors, the event keeps
        // a null method and calls nothing.
        a.text("selector");
    }
    a.complainAboutPending();
    return event;
}
}

Timeline readTimeline(const LayoutElement& element, LayoutInstance& instance, Object* owner) {
    LayoutScope scope{&instance, {}};
    ElementAttributes a(element, scope);
    Timeline timeline;
    timeline.name = a.text("name");
    timeline.next = a.text("next");
    timeline.length = a.number("length");
    timeline.autoplay = a.flag("autoplay");
    a.complainAboutPending();
    for (const LayoutElement& child : element.children) {
        if (child.name == "track")
            readTrack(child, instance, timeline);
        else if (child.name == "call" || child.name == "sound")
            timeline.events.push_back(readEvent(child, instance, owner));
        else
            instance.file->complain(child.line, "<timeline> cannot contain <" + child.name + ">");
    }
    // `fireEvents` stops at the first event that is still to come, so an event out of order would
    // hold back earlier ones behind it. Events at the same time fire in file order.
    std::stable_sort(timeline.events.begin(), timeline.events.end(), [](const auto& x, const auto& y) { return x.time < y.time; });
    return timeline;
}

}
