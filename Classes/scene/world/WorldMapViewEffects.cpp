/*
 * Plays the moving parts of the map: particle effects, series of images and the figures of
 * monsters. Particles are gathered in batches that share a texture and blend function, with
 * separate batches for those of walking marches. A fighting monster is shown by a figure that
 * repeats its attack while a timed sequence adds the particles of each blow; when the attack ends,
 * a callback either redraws the tile or starts the death, which redraws it later. Image series are
 * described as data first and then built into an action by one method.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/effects/ZDSkeleton.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
// The first is used both for the skeleton's attack and for its particles, so that the two match.
// The second is the number of extra times a still image is shown.
constexpr int attackBlows = 9, heldFrames = 10;
constexpr float freshTime = 1.8f;

/// Returns the newest batch with the blend function and texture of the particles; null if there is none.
Node* batchFor(const std::vector<Node*>& batches, const ParticleSystem* particles) {
    // A batch draws its children together, so they must agree in texture and blend function. The
    // cast relies on `addBatch` being what fills these lists.
    const auto found = std::find_if(batches.rbegin(), batches.rend(), [&](const Node* each) {
        const auto* batch = static_cast<const ParticleBatch*>(each);
        return batch->getBlendFunc() == particles->getBlendFunc() && batch->getTexture() == particles->getTexture();
    });
    return found == batches.rend() ? nullptr : *found;
}

// Only creates and records the batch. The caller must still add it to a layer.
Node* addBatch(std::vector<Node*>& batches, const ParticleSystem* particles) {
    ParticleBatch* batch = ParticleBatch::createWithTexture(particles->getTexture());
    batch->setBlendFunc(particles->getBlendFunc());
    return batches.emplace_back(batch);
}

/// A series of images whose names consist of a prefix and a number.
struct Frames {
    std::string name;
    // The defaults describe an empty series, by which `createMarchAni` recognises an unknown kind.
    int first = 0, last = -1;
    /// How often the series is played; 0 repeats it forever.
    unsigned loops = 0;
    // Extra showings of the first and last image, and the offset of the image with which the
    // series begins.
    int holdFirst = 0, holdLast = 0, startAt = 0;
};

// The braces follow the order of the fields in `Frames`: name, first, last, loops, holdFirst,
// holdLast, startAt. The last number depends on the monster, because their series differ in
// length.
Frames framesOf(int kind, const std::string& direction, const std::string& name) {
    const int last = name == "Kulou" || name == "Shixianggui" || name == "Yeren" ? 7 : 8;
    const int lastStanding = name == "rock" ? 15 : name == "Lion" ? 8 : 7;
    switch (kind) {
        case 0: return {"Protect_B_", 1, 7};
        case 1: return {"Protect_Y_", 1, 7};
        case 2: return {"CJ_body_" + direction + "_", 0, 7};
        case 3: return {"ZC_body_" + direction + "_", 0, 6};
        case 4: return {"JY_body_" + direction + "_", 0, 7};
        case 5: return {"edge_light_", 0, 5};
        case 6: return {name + "_gj_" + direction + "_", 0, name == "rock" ? 9 : last, 6};
        // Dying plays once and then stays on the last image for ten more frames.
        case 7: return {name + "_sw_0_", 0, name == "Griffin" ? 9 : last, 1, 0, heldFrames};
        // The random start keeps several standing monsters from moving in step.
        case 8: return {name + "_dj_0_", 0, lastStanding, 0, 0, 0, CCMathUtils::getRandomInt(0, lastStanding)};
        // The first image is held for ten extra frames, so there is a pause before each
        // repetition.
        case 9: return {"dj_", 0, 7, 0, heldFrames};
        case 10: return {"gj_" + direction + "_", 0, 7, 1};
        case 11: return {"AllianceTerritory_", 1, 11};
        default: return {};
    }
}

// Attacks of monsters

/// Returns whether the monster must turn right to face its attackers. Unused in the game.
bool facesRight(int index) {
    for (const auto& [uuid, march] : world()->marches) {
        // Only marches to this tile that have not gone beyond fighting count, and the first one
        // found decides. Without one the result is false.
        if (march.dp != index || march.actionMark > MarchInfo::Fighting) continue;
        const float angle = CCMathUtils::getAngle(DynamicTiledMap::positionOfTile(march.sp), DynamicTiledMap::positionOfTile(index));
        return std::abs(angle) > 90;
    }
    return false;
}

Point figureShift(const std::string& name, bool isMirrored) {
    struct Shift {
        float mirroredX, x, y;
    };
    static const std::map<std::string, Shift> shifts = {{"rock", {0, 0, 226}},  {"Kulou", {0, 0, 231}},        {"Yeren", {0, 10, 226}},
                                                        {"rm", {-10, 10, 226}}, {"Shixianggui", {5, -5, 236}}, {"Griffin", {-10, 15, 206}},
                                                        {"scws", {10, -10, 0}}, {"meidusha", {40, -40, 223}}};
    // Only x depends on the mirroring. "rm" is shifted by (10, 226), or by (-10, 226) if mirrored.
    // Names that are not listed get (0, 206).
    const Shift shift = shifts.count(name) ? shifts.at(name) : Shift{0, 0, 206};
    return {isMirrored ? shift.mirroredX : shift.x, shift.y};
}

/// The particles of a monster's attack. Unused in the game.
struct Blow {
    std::string name;
    Point shift;
    // The number of effects, numbered from 1. 0 means that `name` is itself a list, which
    // `addAttackParticle` takes apart.
    int total;
    float delay = 0.5f;
};

// `out` is the sign of the side that the figure faces, so an unmirrored Griffin gets "Griffin_LD_"
// at (-50, 0). The dying "scws" must be tested before the general case for that name. Names
// without a case of their own use the "rm" effects.
Blow blowOf(const std::string& name, bool isMirrored, bool isDying) {
    const float out = isMirrored ? 1 : -1;
    const std::string side = isMirrored ? "_RD_" : "_LD_";
    if (name == "rock") return {"rock_", {50 * out, 0}, 10};
    if (name == "Lion") return {"RockGolem_", Point(90 * out, isMirrored ? 0 : -60), 10, 0.8f};
    if (name == "scws" && isDying) return {"Crown_;1,2,3,4|FireBossDeath_;1,2,3,4,5,6,7,8,9", {-10 * out, 30}, 0, 2.2f};
    if (name == "scws") return {isMirrored ? "FireBossAttack_LD_" : "FireBossAttack_RD_", Point(-50 * out, isMirrored ? 55 : 50), 4};
    if (name == "Griffin") return {name + side, {50 * out, 0}, 6};
    if (name == "Shixianggui") return {name + side, {50 * out, 0}, 4};
    return {"rm" + side, {50 * out, 0}, 5};
}
}

// Particle effects on the map

void WorldMapView::addParticleToBatch(Node* particle, int tag) {
    auto* particles = dynamic_cast<ParticleSystem*>(particle);
    if (!particles) return;
    Node* batch = batchFor(m_state->particleBatches, particles);
    if (!batch) batch = m_state->layers.addEffect(addBatch(m_state->particleBatches, particles));
    m_state->put(particles, batch, particles->getPosition(), 0, tag);
}

// Both ends are included: "Medusa_" from 1 to 2 adds Medusa_1 and Medusa_2. A number without an
// effect is skipped. The systems remove themselves when they finish.
void WorldMapView::addParticles(const std::string& name, int first, int last, Point position, int tag) {
    for (int number = first; number <= last; ++number) {
        ParticleSystem* particles = ParticleController::createParticle(name + std::to_string(number));
        if (!particles) continue;
        particles->setPosition(position);
        particles->setAutoRemoveOnFinish(true);
        addParticleToBatch(particles, tag);
    }
}

// The systems are also listed under `tag`, because the batches are shared by several marches and
// `removeWalkParticle` must find those of one.
void WorldMapView::addWalkParticleToBatch(Node* particle, int tag) {
    auto* particles = dynamic_cast<ParticleSystem*>(particle);
    if (!particles) return;
    Node* batch = batchFor(m_state->walkParticleBatches, particles);
    if (!batch) m_state->layers.walkParticles->addChild(batch = addBatch(m_state->walkParticleBatches, particles));
    batch->addChild(particles);
    m_state->walkParticles[tag].push_back(particles);
}

void WorldMapView::removeWalkParticle(int tag) {
    for (Node* particles : m_state->walkParticles[tag]) particles->removeFromParent();
    // The list goes too, so that no removed system is used again. For an unknown tag this also
    // drops the empty list that the lookup has just created.
    m_state->walkParticles.erase(tag);
}

// These particles are not batched. They hang on one node and disappear with it after 1.8 seconds.
void WorldMapView::playFreshResAni(int index) {
    Node* effect = m_state->layers.addEffect(Node::create());
    effect->setPosition(DynamicTiledMap::positionOfTile(index) + Point(0, 72));
    for (const char* name : {"MovedCity_0", "MovedCity_1", "MovedCity_2"}) effect->addChild(ParticleController::createParticle(name));
    effect->runAction(Sequence::create(DelayTime::create(freshTime), RemoveSelf::create()));
}

// Frame animations

Action* WorldMapView::createMarchAni(int kind, int direction, float duration, const std::string& name) {
    const Frames frames = framesOf(kind, std::to_string(direction), name);
    const int count = frames.last - frames.first + 1;
    if (count <= 0) return nullptr;
    // Standing monsters ignore the caller's duration, except for "rock".
    if (kind == 8 && name != "rock") duration = 0.8f;
    Animation* animation = Animation::create();
    // Positions before the start or after the end are clamped and so repeat the first or last
    // image. A dying Griffin has 10 images and 10 held ones, so number 9 is shown 11 times in a
    // row. The remainder wraps a shifted start: 8 images starting at 5 give 5, 6, 7, 0, 1, 2, 3,
    // 4.
    for (int i = -frames.holdFirst; i < count + frames.holdLast; ++i) {
        const int number = frames.first + (std::clamp(i, 0, count - 1) + frames.startAt) % count;
        animation->addSpriteFrame(CCLoadSprite::loadResource(frames.name + std::to_string(number) + ".png"));
    }
    // Held images count as well: kind 9 spreads 18 frames over its duration, so 4 seconds give
    // about 0.22 each.
    animation->setDelayPerUnit(duration / animation->getFrames().size());
    // An endless series needs one full pass here, which RepeatForever then repeats.
    animation->setLoops(std::max(1u, frames.loops));
    Action* animate = Animate::create(animation);
    return frames.loops ? animate : RepeatForever::create(animate);
}

// Figures of monsters

void WorldMapView::addMonsterFigure(BatchTagType type, const WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    std::string name = CCCommonUtils::getPropById(tile.monsterId, "monster");
    // Monsters without a skeleton of their own borrow this one.
    if (name.empty() || !ZDFieldMonsterNode::isSkeExit(name)) name = "rm";
    // A standing figure is mirrored on odd tile indices, which varies the view. A fighting one
    // turns towards its attackers.
    const bool isStanding = type == MonsterStandTag, isMirrored = isStanding ? index % 2 : facesRight(index);
    const Point place = DynamicTiledMap::positionOfTile(index) + figureShift(name, isMirrored);
    // The index is also the drawing order, so a figure on a higher index covers one on a lower
    // index.
    auto* figure = m_state->put(ZDFieldMonsterNode::create(), m_state->layers.skeletons, place, index, getBatchTag(type, index));
    figure->setScaleX(isMirrored ? -1 : 1);
    if (Node* still = m_state->layers.pictures->getChildByTag(index)) still->setVisible(false);
    const int glowTag = getBatchTag(BossParticleTag, index);
    if (name == "scws") addParticles("WeaponsFire_Wood_", 2, 6, place + Point(isMirrored ? -10 : 10, 20), glowTag);
    if (name == "meidusha") addParticles("Medusa_", 1, 2, place + Point(isMirrored ? -30 : 30, 10), glowTag);
    // A standing figure needs neither blows nor a callback.
    if (isStanding) {
        figure->setSkeletonState(name, MonsterStandTag, 1, true, nullptr, 1);
        return;
    }

    // `doMonsterDeathCB` reads the index at position 0 and the name at position 1.
    Array* monster = numbersOf(std::vector{index});
    monster->addObject(String::create(name));
    Callback* afterwards = type == MonsterDeadTag ? Callback::create(this, &WorldMapView::doMonsterDeathCB, monster)
                                                  : Callback::create(this, &WorldMapView::refreshMonster, Integer::create(index));
    figure->setSkeletonState(name, MonsterAttackTag, attackBlows, true, afterwards->weakCopy(), attackBlows);
    const Blow blow = blowOf(name, isMirrored, type == MonsterDeadTag);
    const Point hit = place + blow.shift;
    Dictionary* effect = rowOf({{"str", blow.name}, {"x", hit.x}, {"y", hit.y}, {"index", index}, {"total", blow.total}});
    // Each strike adds the particles and waits a second. With a delay of 0.5 the nine strikes fall
    // at 0.5, 1.5 and so on up to 8.5 seconds.
    Action* strike = Sequence::create(Callback::create(this, &WorldMapView::addAttackParticle, effect)->weakCopy(), DelayTime::create(1));
    figure->runAction(Sequence::create(DelayTime::create(blow.delay), Repeat::create(strike, attackBlows)));
}

void WorldMapView::doMonsterDeathCB(Object* indexAndName) {
    const auto* monster = dynamic_cast<Array*>(indexAndName);
    // The figure is looked up again by its tag, because it may have been removed during the
    // attack. In that case nothing more happens.
    auto* figure = monster ? dynamic_cast<ZDFieldMonsterNode*>(m_state->findItem(getBatchTag(MonsterDeadTag, monster->intAt(0)))) : nullptr;
    if (!figure) return;
    figure->setSkeletonState(monster->stringAt(1), MonsterDeadTag, 1, false, nullptr, 1);
    figure->setCascade(true);
    Callback* redraw = Callback::create(this, &WorldMapView::refreshMonster, monster->firstObject());
    // The tile is redrawn only after 5 seconds: 3 for the dying movement and 2 for the fading.
    figure->runAction(Sequence::create(DelayTime::create(3), FadeOut::create(2), redraw->weakCopy()));
}

// With a positive total, the effects 1 to total are added. Otherwise the text is a list: "|"
// separates the entries, and in each the name comes before ";" and the numbers after it.
// "Crown_;1,2,3,4" adds Crown_1 to Crown_4. The tag is the one used for a monster's glow, so both
// are removed together.
void WorldMapView::addAttackParticle(Object* effect) {
    const Dictionary* blow = CCCommonUtils::castDict(effect);
    const Point place(blow->floatForKey("x"), blow->floatForKey("y"));
    const int tag = getBatchTag(BossParticleTag, blow->intForKey("index"));
    if (blow->intForKey("total") >= 1) return addParticles(blow->stringForKey("str"), 1, blow->intForKey("total"), place, tag);
    for (const std::string& entry : CCCommonUtils::splitString(blow->stringForKey("str"), "|")) {
        const std::vector<std::string> words = CCCommonUtils::splitString(entry, ";,");
        for (std::size_t i = 1; i < words.size(); ++i) addParticles(words[0], text::toInt(words[i]), text::toInt(words[i]), place, tag);
    }
}

}
