/*
 * Implements the skeleton classes without any playback: load yields null, the animation calls
 * return false or do nothing, and draw shows nothing. What the setters receive is kept in the
 * node's state. As createWithFile passes the result of load to createWithData, it returns null
 * too.
 */
#include "engine/skeleton/Skeleton.h"

namespace engine {

struct SkeletonData::Content {};

SkeletonData* SkeletonData::load(const std::string&, const std::string&, float) { return nullptr; }
SkeletonData::SkeletonData() = default;
// Defined after Content, because a unique_ptr can only delete a complete type.
SkeletonData::~SkeletonData() = default;
bool SkeletonData::hasAnimation(const std::string&) const { return false; }
float SkeletonData::durationOf(const std::string&) const { return 0; }
void SkeletonData::purgeCache() {}

struct SkeletonNode::State {
    // The reference keeps the data alive as long as the node exists.
    Ref<SkeletonData> data;
    std::function<void(int, int)> completed;
    float timeScale = 1;
    bool flipX = false;
};

// The state exists from construction on, so the other methods use it without a check.
SkeletonNode::SkeletonNode() : m_state(new State) {}
SkeletonNode::~SkeletonNode() = default;

SkeletonNode* SkeletonNode::createWithData(SkeletonData* data) {
    if (!data) return nullptr;
    auto* node = initialised(new SkeletonNode);
    node->m_state->data = data;
    return node;
}

SkeletonNode* SkeletonNode::createWithFile(const std::string& json, const std::string& atlas, float scale) {
    return createWithData(SkeletonData::load(json, atlas, scale));
}

bool SkeletonNode::setAnimation(int, const std::string&, bool) { return false; }
bool SkeletonNode::addAnimation(int, const std::string&, bool, float) { return false; }
void SkeletonNode::clearTrack(int) {}
void SkeletonNode::clearTracks() {}
void SkeletonNode::setToSetupPose() {}
void SkeletonNode::setTimeScale(float scale) { m_state->timeScale = scale; }
float SkeletonNode::getTimeScale() const { return m_state->timeScale; }
void SkeletonNode::setCompleteListener(std::function<void(int, int)> listener) { m_state->completed = std::move(listener); }
SkeletonData* SkeletonNode::getData() const { return m_state->data; }
void SkeletonNode::setFlipX(bool flip) { m_state->flipX = flip; }
void SkeletonNode::update(float) {}
void SkeletonNode::onEnter() { Node::onEnter(); }
void SkeletonNode::draw(Renderer&) {}

}
