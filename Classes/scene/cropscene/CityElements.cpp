/*
 * Makes three kinds of elements available to layouts. When the program initialises its static
 * data, each creating function is registered with `LayoutReader` under a name. It receives the
 * attributes of an element and returns the node for it. Unusable attributes are reported through
 * `complain`.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/scene/cropscene/life/Person.h"

// Elements that the city's layouts can contain: particle effects, repeated animations, and people who walk.

namespace game {

namespace {
Node* particle(const LayoutAttributes& attributes) {
    ParticleController::initParticle();
    return ParticleController::createParticle(attributes.text("name"));
}

/// Sprite that repeats a series of pictures: `frame="worker_%d.png" count="8"`.
Node* animated(const LayoutAttributes& attributes) {
    const std::string pattern = attributes.text("frame");
    const std::size_t place = pattern.find("%d");
    Sprite* sprite = Sprite::create();
    Animation* animation = Animation::create();
    animation->setDelayPerUnit(attributes.number("delay", 0.1f));
    // With `worker_%d.png` and a count of 8, this loads `worker_0.png` to `worker_7.png`. Without
    // `%d` the loop must not run, because `replace` would throw an exception for that position.
    for (int i = 0; i < attributes.wholeNumber("count", 8) && place != std::string::npos; ++i)
        animation->addSpriteFrame(CCLoadSprite::loadResource(std::string(pattern).replace(place, 2, std::to_string(i))));
    if (animation->getFrames().empty()) {
        attributes.complain("frame is a pattern like worker_%d.png");
        return sprite;
    }
    sprite->setSpriteFrame(animation->getFrames().front());
    sprite->setFlipX(attributes.flag("flipX"));
    sprite->runAction(RepeatForever::create(Animate::create(animation)));
    return sprite;
}

Node* person(const LayoutAttributes& attributes) {
    const std::vector<float> ways = attributes.numbers("path");
    std::vector<Point> path;
    // Every two numbers form a point, and a single number at the end is ignored: 10, 20, 30, 40,
    // 50 gives (10, 20) and (30, 40). Writing `i + 1 < size` avoids an unsigned underflow if the
    // list is empty.
    for (std::size_t i = 0; i + 1 < ways.size(); i += 2) path.emplace_back(ways[i], ways[i + 1]);
    Person* walker =
        Person::create(path, attributes.number("pace", 30), static_cast<Person::Kind>(attributes.number("kind", Person::Townsman)));
    if (!walker) attributes.complain("a person needs a path");
    return walker;
}

// The constant exists only so that its initialiser runs. Nothing outside can refer to the
// functions above, so the registration is lost if the linker drops this object file from a static
// library.
[[maybe_unused]] const bool s_registered = [] {
    LayoutReader::registerClass("Particle", &particle);
    LayoutReader::registerClass("Animated", &animated);
    LayoutReader::registerClass("Person", &person);
    return true;
}();
}

}
