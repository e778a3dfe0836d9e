/*
 * Loads a skeleton from a JSON file and an atlas into content that refers to its parts by index,
 * and computes the values of animation tracks at a given time. load lets Atlas collect the images,
 * then SkeletonReader fills the content in a fixed order: bones, slots, attachments, animations,
 * since each step looks up indexes that earlier ones stored. Finished data is cached until
 * purgeCache. Track::at finds the keys around a time and blends them by Key::share.
 */
#include <cmath>
#include <map>
#include <sstream>

#include "engine/base/colorOf.h"
#include "engine/base/endsWith.h"
#include "engine/device/Files.h"
#include "engine/device/Json.h"
#include "engine/device/Log.h"
#include "engine/device/PropertyList.h"
#include "engine/render/Quads.h"
#include "engine/skeleton/Content.h"

namespace engine {

namespace {

constexpr float degree = 0.01745329f;

/// Images of an atlas file. The file lists pages, with blank lines between them. A page is the name of an image file, followed by the
/// regions of that image. Instead, a page can be the name of a property list, which describes a sprite sheet; the regions are then the
/// frames of the sheet.
class Atlas {
public:
    struct Region {
        Ref<SpriteFrame> frame;
        bool turnedLeft = false;  // whether the atlas stores the image rotated counter-clockwise; a SpriteFrame expects clockwise
    };

    /// Returns false and logs one error if the atlas or a page is missing.
    bool read(const std::string& file) {
        std::string text;
        if (!Files::shared()->read(file, text)) {
            log::error("Atlas %s cannot be read", file.c_str());
            return false;
        }
        // Page names are relative to the atlas. Without a slash, rfind gives npos, and npos + 1
        // wraps to 0, so the folder is empty.
        const std::string folder = file.substr(0, file.rfind('/') + 1);
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            const auto first = line.find_first_not_of(" \t\r"), last = line.find_last_not_of(" \t\r"), colon = line.find(':');
            // A blank line ends the page but not the region being collected; that one is stored by
            // the next open or by the final finish.
            if (first == std::string::npos) {
                m_page = nullptr;
                m_hasPage = false;
            } else if (colon != std::string::npos) {
                // A line with a colon is a property, whether it belongs to a page or a region.
                // Page properties do not reach the first region, because begin calls finish, which
                // resets them.
                take(line.substr(first, colon - first), line.substr(colon + 1));
            } else if (m_hasPage) {
                begin(line.substr(first, last + 1 - first));
            } else if (!open(folder + line.substr(first, last + 1 - first))) {
                return false;
            }
        }
        // No further line follows the last region to store it.
        finish();
        return true;
    }

    Region find(const std::string& name) const {
        const auto found = m_regions.find(name);
        // Names without a region are looked up in the shared frame cache, which also serves the
        // pages that are sprite sheets. The frame can be null; addAttachment checks for that.
        return found == m_regions.end() ? Region{FrameCache::shared()->frameByName(name + ".png"), false} : found->second;
    }

private:
    bool open(const std::string& page) {
        finish();
        m_hasPage = true;
        // For a sheet, m_page stays null, as a blank line or the start of the file left it. This
        // is why m_hasPage exists beside it.
        if (endsWith(page, ".plist")) return FrameCache::shared()->addSheet(page);
        m_page = TextureCache::shared()->addImage(page);
        return m_page;
    }

    void begin(const std::string& name) {
        finish();
        m_name = name;
        // The region keeps its own reference to the page, because a blank line clears m_page
        // before finish needs the texture.
        m_regionPage = m_page;
    }

    void take(const std::string& key, const std::string& value) {
        if (key == "rotate") m_turned = value.find("true") != std::string::npos;
        if (key == "xy") m_place = PropertyList::numbers(value, 2);
        if (key == "size") m_size = PropertyList::numbers(value, 2);
        if (key == "orig") m_original = PropertyList::numbers(value, 2);
        if (key == "offset") m_offset = PropertyList::numbers(value, 2);
    }

    void finish() {
        if (m_regionPage && !m_name.empty()) {
            // Without an original size, the region counts as untrimmed and its own size is used.
            // For an original width of 100, a region width of 60 and an atlas offset of 10, the
            // converted offset is 10 + (60 − 100) / 2 = −10: the centre of the region is at 40,
            // that of the original at 50.
            const auto& original = m_original.empty() ? m_size : m_original;
            // Convert the offset: an atlas measures it between the lower left corners of original and region, a SpriteFrame between their
            // centres.
            const Point offset(m_offset[0] + (m_size[0] - original[0]) / 2, m_offset[1] + (m_size[1] - original[1]) / 2);
            const Rect rect(m_place[0], m_place[1], m_size[0], m_size[1]);
            m_regions[m_name] = {SpriteFrame::create(m_regionPage, rect, m_turned, offset, Size(original[0], original[1])), m_turned};
        }
        // The reset runs even if nothing was stored, so that no value passes on to the next
        // region. The original size becomes empty instead of zero, since empty means that the
        // atlas gave none.
        m_name.clear();
        m_turned = false;
        m_place = m_size = m_offset = {0, 0};
        m_original.clear();
    }

    std::map<std::string, Region> m_regions;
    Ref<Texture> m_page, m_regionPage;
    bool m_hasPage = false;
    std::string m_name;
    bool m_turned = false;
    std::vector<float> m_place{0, 0}, m_size{0, 0}, m_original, m_offset{0, 0};
};

float real(const Json& item, const char* name, float otherwise) {
    const auto value = static_cast<float>(item.item(name).real(otherwise));
    // Infinity and NaN are replaced by the default. A NaN as key time, for example, would pass the
    // order check in addTrack, as comparisons with it are false.
    return std::isfinite(value) ? value : otherwise;
}

}

/// Reads a skeleton file and replaces its names by indexes. Throws a std::string that describes what is wrong.
class SkeletonReader {
public:
    SkeletonReader(const Atlas& atlas, float scale, SkeletonData::Content& content) : m_atlas(atlas), m_scale(scale), m_content(content) {}

    void read(const Json& root) {
        const Json bones = root.item("bones"), slots = root.item("slots"), animations = root.item("animations");
        if (bones.size() == 0) throw std::string("it has no bones");
        for (const Json& bone : bones) addBone(bone);
        for (const Json& slot : slots) addSlot(slot);
        readSkin(root.item("skins").item("default"));
        // The slots are visited a second time because attachment indexes exist only once the skin
        // has been read. The count matches the indexes from addSlot, which appends one slot per
        // item.
        int number = 0;
        for (const Json& slot : slots) {
            m_content.slots[static_cast<std::size_t>(number)].attachment = attachment(number, slot.getString("attachment"));
            ++number;
        }
        for (const Json& animation : animations) addAnimation(animation);
    }

private:
    using Content = SkeletonData::Content;
    using Kind = Content::Track::Kind;

    static int numberOf(const std::map<std::string, int>& names, const std::string& name) {
        const auto found = names.find(name);
        if (found == names.end()) throw "\"" + name + "\" is unknown";
        return found->second;
    }

    void addBone(const Json& item) {
        Content::Bone bone;
        // Only bones that were added earlier can be found here, and the bone itself is registered
        // further below. So a parent always has a smaller index than its child, and cycles cannot
        // occur.
        if (const std::string parent = item.getString("parent"); !parent.empty()) bone.parent = numberOf(m_bones, parent);
        // The scale of the skeleton applies to lengths only; the bone's own scale factors and its
        // rotation stay as they are.
        bone.place = Point(real(item, "x", 0), real(item, "y", 0)) * m_scale;
        bone.scale = Point(real(item, "scaleX", 1), real(item, "scaleY", 1));
        bone.rotation = real(item, "rotation", 0);
        // The size before push_back is the index of the new bone. If a name occurs twice, later
        // lookups find the last one.
        m_bones[item.getString("name")] = static_cast<int>(m_content.bones.size());
        m_content.bones.push_back(bone);
    }

    void addSlot(const Json& item) {
        Content::Slot slot;
        slot.bone = numberOf(m_bones, item.getString("bone"));
        slot.color = colorOf(item.getString("color"));
        slot.additive = item.getString("blend") == "additive" || item.item("additive").flag();
        m_slots[item.getString("name")] = static_cast<int>(m_content.slots.size());
        m_content.slots.push_back(slot);
    }

    void readSkin(const Json& skin) {
        for (const Json& slot : skin) {
            const int number = numberOf(m_slots, slot.name());
            for (const Json& picture : slot) addAttachment(number, picture);
        }
    }

    void addAttachment(int slot, const Json& item) {
        // Other types get no index, so a slot or key that names one shows nothing.
        if (item.getString("type", "region") != "region") return;
        // The image is searched by path, else by name, else by the key of the item. Slots and
        // animations refer to the attachment by that key alone.
        const std::string path = item.getString("path", item.getString("name", item.name()));
        const Atlas::Region region = m_atlas.find(path);
        if (!region.frame) throw "its atlas lacks \"" + path + "\"";
        const Size original = region.frame->getOriginalSize(), stored = region.frame->getRect().size;
        // The file gives the size of the untrimmed image. A width of 50 for an original of 100
        // gives a factor of 0.5; an original without extent gives 0 instead of a division by zero.
        const float sx = original.width > 0 ? real(item, "width", original.width) / original.width : 0;
        const float sy = original.height > 0 ? real(item, "height", original.height) / original.height : 0;
        // The quad is laid out with the centre of the original image at the origin. An offset of
        // −10 and a stored width of 60 place it from −40 to 20.
        const Point middle = region.frame->getOffset();
        Quad quad = texturedQuad(*region.frame->getTexture(), region.frame->getRect(), region.frame->isRotated(),
                                 Rect({middle.x - stored.width / 2, middle.y - stored.height / 2}, stored), Color4());
        // Clockwise and counter-clockwise storage differ by half a turn, so the texture
        // coordinates of opposite corners are exchanged.
        if (region.turnedLeft) {
            std::swap(quad[0].u, quad[3].u), std::swap(quad[0].v, quad[3].v);
            std::swap(quad[1].u, quad[2].u), std::swap(quad[1].v, quad[2].v);
        }
        const float angle = real(item, "rotation", 0) * degree, c = std::cos(angle), s = std::sin(angle);
        const float wide = sx * real(item, "scaleX", 1) * m_scale, high = sy * real(item, "scaleY", 1) * m_scale;
        // Scales first, then rotates, then moves. With a rotation of 90 degrees and a wide of 2,
        // the corner (10, 0) goes to (0, 20) before the move.
        const Transform place{c * wide, s * wide, -s * high, c * high, real(item, "x", 0) * m_scale, real(item, "y", 0) * m_scale};
        for (Vertex& corner : quad) {
            const Point at = place.apply({corner.x, corner.y});
            corner.x = at.x;
            corner.y = at.y;
        }
        // The slot is part of the key, so two slots can use the same name for different
        // attachments.
        m_attachments[{slot, item.name()}] = static_cast<int>(m_content.attachments.size());
        m_content.attachments.push_back({region.frame, quad});
    }

    /// Returns the index of an attachment. Any other name gives −1, which shows nothing.
    int attachment(int slot, const std::string& name) const {
        const auto found = m_attachments.find({slot, name});
        return found == m_attachments.end() ? -1 : found->second;
    }

    void addAnimation(const Json& item) {
        // Creates the entry even if no track follows; such an animation has a duration of 0.
        Content::Animation& animation = m_content.animations[item.name()];
        const auto addTracks = [&](const Json& targets, const std::map<std::string, int>& names) {
            for (const Json& target : targets) {
                const int number = numberOf(names, target.name());
                for (const Json& track : target) addTrack(animation, number, track);
            }
        };
        addTracks(item.item("bones"), m_bones);
        addTracks(item.item("slots"), m_slots);
    }

    void addTrack(Content::Animation& animation, int target, const Json& keys) {
        static const std::map<std::string, Kind> kinds = {{"rotate", Kind::Rotate},
                                                          {"translate", Kind::Translate},
                                                          {"scale", Kind::Scale},
                                                          {"attachment", Kind::Attachment},
                                                          {"color", Kind::Color}};
        const auto kind = kinds.find(keys.name());
        // Unknown kinds are ignored. Tracks without keys must be left out, because Track::at reads
        // the first key without a check.
        if (kind == kinds.end() || keys.size() == 0) return;
        Content::Track track;
        track.kind = kind->second;
        track.target = target;
        for (const Json& item : keys) {
            const Content::Key key = keyOf(item, track);
            // The binary search in Track::at needs ascending times. Equal times are allowed; from
            // that time on, the later key counts.
            if (!track.keys.empty() && key.time < track.keys.back().time) throw std::string("its keys are out of order");
            track.keys.push_back(key);
        }
        // The last key has the greatest time of its track, so the duration is that of the longest
        // track.
        animation.duration = std::max(animation.duration, track.keys.back().time);
        animation.tracks.push_back(std::move(track));
    }

    Content::Key keyOf(const Json& item, const Content::Track& track) const {
        Content::Key key;
        key.time = real(item, "time", 0);
        switch (track.kind) {
            case Kind::Rotate: key.values[0] = real(item, "angle", 0); break;
            // Offsets are lengths and take the scale of the skeleton, unlike angles and scale
            // factors. A missing coordinate means 0 here, but 1 for a scale.
            case Kind::Translate: key.values = {real(item, "x", 0) * m_scale, real(item, "y", 0) * m_scale}; break;
            case Kind::Scale: key.values = {real(item, "x", 1), real(item, "y", 1)}; break;
            case Kind::Attachment: key.values[0] = static_cast<float>(attachment(track.target, item.getString("name"))); break;
            case Kind::Color: {
                const Color4F color = colorOf(item.getString("color"));
                key.values = {color.r, color.g, color.b, color.a};
            }
        }
        const Json curve = item.item("curve");
        // Attachment values are indexes, which cannot be blended: halfway between 2 and 4 would be
        // the unrelated image 3.
        if (curve.text() == "stepped" || track.kind == Kind::Attachment) key.way = Content::Key::Way::Stepped;
        if (curve.isArray() && curve.size() == 4) bend(key, curve);
        return key;
    }

    /// Stores a Bézier curve from (0, 0) to (1, 1), given by its two control points, as points on the curve.
    static void bend(Content::Key& key, const Json& curve) {
        float c[4];
        for (int i = 0; i < 4; ++i) c[i] = static_cast<float>(curve.item(i).real());
        key.way = Content::Key::Way::Curved;
        for (int i = 0; i <= Content::Key::steps; ++i) {
            const float t = static_cast<float>(i) / Content::Key::steps, r = 1 - t;
            // The start point 0 adds nothing to the sum, and the end point 1 adds t³. For control
            // values 0.25 and 0.75 at t = 0.5, the sum is 0.09375 + 0.28125 + 0.125 = 0.5.
            const auto at = [t, r](float first, float second) { return 3 * r * r * t * first + 3 * r * t * t * second + t * t * t; };
            // The file lists x and y of the first control point, then x and y of the second.
            key.curve[static_cast<std::size_t>(i)] = {at(c[0], c[2]), at(c[1], c[3])};
        }
    }

    // The atlas and the content are only referenced and must outlive the reader.
    const Atlas& m_atlas;
    float m_scale;
    Content& m_content;
    std::map<std::string, int> m_bones, m_slots;
    std::map<std::pair<int, std::string>, int> m_attachments;
};

// Interpolation between keys

float SkeletonData::Content::Key::share(float linear) const {
    if (way == Way::Linear) return linear;
    // A share of 0 holds the value of the earlier key until the next key is reached.
    if (way == Way::Stepped) return 0;
    // Finds the first stored point that is not left of the given share. The search stops at the
    // last point, so the index stays within the array.
    std::size_t next = 1;
    while (next < steps && curve[next].x < linear) ++next;
    // Interpolates on the line between two points: from (0.2, 0.1) to (0.4, 0.5), an input of 0.3
    // gives 0.3. Points with equal x would divide by zero, so the second one is taken.
    const Point from = curve[next - 1], to = curve[next];
    return to.x > from.x ? from.y + (to.y - from.y) * (linear - from.x) / (to.x - from.x) : to.y;
}

std::array<float, 4> SkeletonData::Content::Track::at(float time) const {
    // Finds the first key that is later than the time. With keys at 0, 1 and 2, a time of 1 finds
    // the key at 2, and the blend starts from the key at 1.
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().values;
    const Key& from = *(next - 1);
    // After the last key its values are held, just as those of the first key apply before it.
    if (next == keys.end()) return from.values;
    // The divisor is positive even if keys share a time, because the next key is later than the
    // time and this one is not. Keys at 1 and 3 and a time of 1.5 give 0.25.
    const float share = from.share((time - from.time) / (next->time - from.time));
    std::array<float, 4> values = from.values;
    for (std::size_t i = 0; i < values.size(); ++i) {
        // From 350 to 10 degrees, the difference of −340 becomes 20, so half the way leads to 360
        // and not to 180.
        float way = next->values[i] - values[i];
        // Use the smaller of the two possible rotations.
        if (kind == Kind::Rotate) way = std::remainder(way, 360.0f);
        values[i] += way * share;
    }
    return values;
}

// Loading and caching of files

namespace {
std::map<std::string, Ref<SkeletonData>>& cache() {
    // The map is created on first use and never destroyed, so it releases no data while the
    // program exits.
    static auto* map = new std::map<std::string, Ref<SkeletonData>>;
    return *map;
}
}

SkeletonData::SkeletonData() : m_content(new Content) {}
SkeletonData::~SkeletonData() = default;

SkeletonData* SkeletonData::load(const std::string& json, const std::string& atlas, float scale) {
    // The scale belongs to the key because it is worked into the stored positions. The line breaks
    // keep different pairs of names from forming the same key.
    const std::string key = json + "\n" + atlas + "\n" + std::to_string(scale);
    const auto known = cache().find(key);
    if (known != cache().end()) return known->second;
    std::string text;
    if (!Files::shared()->read(json, text) || text.find_first_not_of(" \t\r\n") == std::string::npos) {
        log::error("Skeleton %s is missing or empty", json.c_str());
        return nullptr;
    }
    const Json root = Json::parse(text, json);
    if (!root) return nullptr;
    Atlas pictures;
    if (!pictures.read(atlas)) return nullptr;
    Ref<SkeletonData> data = adopt(new SkeletonData);
    try {
        // A scale that is not positive counts as 1.
        SkeletonReader(pictures, scale > 0 ? scale : 1, *data->m_content).read(root);
    } catch (const std::string& problem) {
        // The partly filled content is dropped together with the data.
        log::error("Skeleton %s is damaged: %s", json.c_str(), problem.c_str());
        return nullptr;
    }
    // Only complete data is cached, so a failed load is tried again on the next call. The cache's
    // reference keeps the returned pointer valid after the local one ends; a caller that needs the
    // data beyond purgeCache must hold its own.
    return cache()[key] = data;
}

float SkeletonData::durationOf(const std::string& animation) const {
    const auto found = m_content->animations.find(animation);
    return found == m_content->animations.end() ? 0 : found->second.duration;
}

// Data that nodes still reference lives on, while the next load reads the files again.
void SkeletonData::purgeCache() { cache().clear(); }

}
