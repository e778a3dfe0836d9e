/*
 * Loads skeleton data through a shared cache and uses it to draw monsters. A monster node builds
 * its skeleton on the first successful `setSkeletonState`; later calls only switch the animation
 * on that skeleton. Downloaded files take precedence over packaged ones, and a damaged download is
 * dropped before building again. The skeleton reports each finished round to `onRoundEnded`, which
 * runs the stored callback when the requested count is reached.
 */
#include "Classes/Ext/effects/ZDSkeleton.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/updates/DynamicResourceController.h"
#include "engine/device/Files.h"

namespace game {

namespace {
constexpr Size drawnBeyondWindow(300, 200);
constexpr const char* anyMonster = "rm";

Ref<ZDSkeletonDataManager> s_manager;

struct MonsterFiles {
    std::string json, atlas;
    bool isDownloaded = false;
};

MonsterFiles filesOf(const std::string& name) {
    const std::string downloads = Files::shared()->getWritablePath() + "dresource/", atlas = downloads + "World_3.atlas";
    // The atlas decides for both files, so that skeleton and atlas come from the same set. If the
    // downloaded atlas exists, the packaged skeleton is not considered, even if the downloaded one
    // is missing.
    if (Files::shared()->isFileExist(atlas)) return {downloads + name + ".json", atlas, true};
    return {"Skeleton/World/" + name + ".json", "World/World_3.atlas"};
}
}

ZDSkeletonDataManager* ZDSkeletonDataManager::shared() {
    if (!s_manager) s_manager = adopt(new ZDSkeletonDataManager);
    return s_manager;
}

void ZDSkeletonDataManager::purge() {
    s_manager = nullptr;
    SkeletonData::purgeCache();
}

SkeletonData* ZDSkeletonDataManager::getSkeletonData(const std::string& json, const std::string& atlas, float scale) {
    if (const auto known = m_data.find(json); known != m_data.end()) return known->second;
    SkeletonData* skeleton = SkeletonData::load(json, atlas, scale);
    // A failed load is not stored, so the next request tries the files again.
    if (skeleton) m_data[json] = skeleton;
    return skeleton;
}

ZDSkeletonAnimation* ZDSkeletonAnimation::create(const std::string& json, const std::string& atlas, float scale) {
    return initialised(new ZDSkeletonAnimation, ZDSkeletonDataManager::shared()->getSkeletonData(json, atlas, scale));
}

void ZDSkeletonNode::cleanup() {
    // A round that ends after the cleanup then finds no callback to run.
    m_completed = nullptr;
    Node::cleanup();
}

ZDSkeletonBatchLayer* ZDSkeletonBatchLayer::create() { return initialised(new ZDSkeletonBatchLayer); }

void ZDSkeletonBatchLayer::visit(Renderer& renderer) {
    if (!isVisible() || !getParent()) return;
    const Size window = windowSize(), rim = drawnBeyondWindow;
    // For a window of 800 x 600, this covers x from -300 to 1100 and y from -200 to 800. Only a
    // child's position is tested, not its size.
    const Rect near(-rim.width, -rim.height, window.width + 2 * rim.width, window.height + 2 * rim.height);
    const Transform toWindow = getParent()->nodeToWorldTransform();
    for (Node* child : getChildren())
        if (near.containsPoint(toWindow.apply(child->getPosition())) && dynamic_cast<ZDSkeletonNode*>(child)) child->visit(renderer);
}

// `ZDFieldMonsterNode`, a monster on the world map

ZDFieldMonsterNode* ZDFieldMonsterNode::create() { return initialised(new ZDFieldMonsterNode); }

bool ZDFieldMonsterNode::isSkeExit(const std::string& name) { return Files::shared()->isFileExist(filesOf(name).json); }

ZDSkeletonAnimation* ZDFieldMonsterNode::setSkeletonState(const std::string& name, int state, int, bool loop, Callback* completed,
                                                          int count) {
    static const std::map<int, std::string> animations = {{Attack, "gj"}, {Death, "sw"}, {Standby, "dj"}};
    // A state without an entry keeps the previous animation name.
    if (animations.count(state)) m_animationName = animations.at(state);
    m_count = count;
    // Once the skeleton exists, `name` is no longer used. To show another monster, create another
    // node.
    if (!m_animation && !build(name)) return nullptr;
    m_animation->setToSetupPose();
    // The duration serves as the speed: an animation of 2.5 seconds runs 2.5 times as fast and so
    // takes one second.
    if (m_animation->setAnimation(0, m_animationName, loop)) m_animation->setTimeScale(m_animation->getData()->durationOf(m_animationName));
    // Without a new callback, one from an earlier call stays in place.
    if (completed) m_completed = completed;
    return m_animation;
}

bool ZDFieldMonsterNode::build(const std::string& name) {
    const MonsterFiles files = filesOf(name);
    if (!Files::shared()->isFileExist(files.json) || !Files::shared()->isFileExist(files.atlas)) return false;
    m_animation = ZDSkeletonAnimation::create(files.json, files.atlas);
    const bool hasOtherFiles = !m_animation && files.isDownloaded && DynamicResourceController::getInstance()->dropDamaged("monster");
    // `filesOf` chooses again here, and a monster without a skeleton file is replaced by
    // `anyMonster`. The recursion ends at the packaged files, because `isDownloaded` is then
    // false.
    if (hasOtherFiles) return build(isSkeExit(name) ? name : anyMonster);
    if (!m_animation) return false;
    m_animation->setCompleteListener([this](int, int rounds) { onRoundEnded(rounds); });
    addChild(m_animation);
    return true;
}

void ZDFieldMonsterNode::onRoundEnded(int rounds) {
    if (rounds != m_count || !m_completed) return;
    // Clear the callback before it runs, because it may set another callback or remove the monster.
    const Ref<Node> self = this;
    std::exchange(m_completed, nullptr)->execute();
}

}
