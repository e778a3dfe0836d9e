/*
 * Builds an alliance flag from its picture and the particle effects listed for that picture in
 * `designs`. init() adds the cloth and then createPar() the effects, both around the flag's
 * origin. addTo() also calls setFlagToTop(), which moves them so that the cloth fills the flag's
 * content size, then scales the flag for the window and puts it in a holder. FlagAniCCB is a
 * layout with an animation, used for one of the designs.
 */
#include "Classes/view/popup/alliance/AllianceFlagPar.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
// One particle effect of a design. Without coordinates, it is at the flag's centre.
struct Effect {
    const char* name;
    float x = 0, y = 0;  // position relative to the centre of the flag
};

// clang-format off
const std::map<std::string, std::vector<Effect>> designs = {
    {"Blood.png", {{"Fx_Blood_01", 4, 4}, {"Fx_Blood_02", 4, -13}, {"Fx_Blood_03", -14, 19}, {"Fx_Blood_04", 23, 19},
                   {"Fx_Blood_05", 8, -139}}},
    {"Snow.png", {{"Fx_Snow_01", -5, 7}, {"Fx_Snow_03", -5, 181}, {"Fx_Snow_04", -21, 20}, {"Fx_Snow_05", 10, 20}}},
    {"Warhammer.png", {{"FlagWarhammer_1"}, {"FlagWarhammer_2"}, {"FlagWarhammer_3"}, {"FlagWarhammer_4"}, {"FlagWarhammer_5"},
                       {"FlagWarhammer_6", 0, -50}}},
    {"Tree.png", {{"FlagTree_1"}, {"FlagTree_2"}, {"FlagTree_3"}, {"FlagTree_4"}}},
    {"Cure.png", {{"FlagCure_1", 25, 37}, {"FlagCure_2", -25, 37}, {"FlagCure_3"}, {"FlagCure_4"}, {"FlagCure_5", 0, 40}}},
    {"Death.png", {{"Fx_Death_01", -3, 11}, {"Fx_Death_03", -3, 11}}},
    {"Fire.png", {{"Fx_Fire_01", 6, -24}, {"Fx_Fire_02", 6, -24}, {"Fx_Fire_03_1", -14, -9}, {"Fx_Fire_03_2", -26, 2},
                  {"Fx_Fire_03_4", -37, 15}, {"Fx_Fire_04_1", 25, -9}, {"Fx_Fire_04_2", 34, 2}, {"Fx_Fire_04_4", 43, 14}}},
    {"Ocean.png", {{"FlagOcean_1"}, {"FlagOcean_2", 0, -35}, {"FlagOcean_3", 0, -35}}},
    {"Sun.png", {{"Fx_Sun_01", 5, 25}, {"Fx_Sun_02", 5, 25}, {"Fx_Sun_03", 5, 25}}},
    {"Wolf.png", {{"Fx_Wolf_01", 0, 17}, {"Fx_Wolf_02", 0, 17}, {"Fx_Wolf_03", 0, 17}}},
    {"Angel.png", {{"Fx_Angel_01", 0, 17}, {"Fx_Angel_02", 0, 17}, {"Fx_Angel_03", 0, 17}, {"Fx_Angel_04", 0, 17}}},
    {"Cattle.png", {{"FlagCattle_1"}, {"FlagCattle_2"}, {"FlagCattle_3"}, {"FlagCattle_4"}, {"FlagCattle_5"}}},
    {"FireWolf.png", {{"FireWolf_1", -6, 18}, {"FireWolf_2", -12, 22}, {"FireWolf_3", 6, 20}}},
    {"Grail.png", {{"FlagGrail_1"}, {"FlagGrail_2"}, {"FlagGrail_3"}, {"FlagGrail_4"}}},
    {"Knight.png", {{"FlagDeath_4", 3, 17}, {"FlagDeath_4", -6, 21}, {"FlagKnight_R", 48, -17}, {"FlagKnight_L", -50, -15},
                    {"FlagKnight_1", 0, 18}, {"FlagKnight_2", 0, -32}, {"FlagKnight_3", 0, 91}, {"FlagKnight_4", -3, -40},
                    {"FlagKnight_4", -40, -60}, {"FlagKnight_4", -20, -54}, {"FlagKnight_4", 45, -40}}},
};
// clang-format on

float scaleForWindow(float growsFrom) {
    constexpr float smallest = 0.9f, largest = 1.2f, low = 852, high = 1136;
    const float height = windowSize().height;
    // The scale grows in a straight line from 0.9 at 852 to 1.2 at 1136 and above; at 994, half
    // way, it is 1.05. `growsFrom` doesn't move this line: with 1000, the scale jumps from 0.9 to
    // about 1.06 at that height. With less than 852, windows between the two would get less than
    // 0.9.
    return height < growsFrom ? smallest : smallest + (largest - smallest) * (std::min(height, high) - low) / (high - low);
}
}

FlagAniCCB* FlagAniCCB::create(const std::string& layoutName) { return initialised(new FlagAniCCB, layoutName); }

bool FlagAniCCB::init(const std::string& layoutName) {
    if (!CCBLoadFile(layoutName, this, this)) return false;
    // The sequence to play has the same name as the layout. A layout without animations is
    // accepted too.
    if (Timelines* timelines = getAnimationManager()) timelines->runAnimationsForSequenceNamed(layoutName);
    return true;
}

AllianceFlagPar* AllianceFlagPar::create(const std::string& picture) { return initialised(new AllianceFlagPar, picture); }

// Replaces everything in `holder` with the new flag. `growsFrom` is the window height below which
// the flag keeps its smallest scale.
AllianceFlagPar* AllianceFlagPar::addTo(Node* holder, const std::string& picture, float growsFrom) {
    AllianceFlagPar* flag = create(picture);
    flag->setFlagToTop();
    // With the anchor at the top centre, the flag hangs from its position, and a larger scale
    // extends it downwards and to both sides.
    flag->setAnchorPoint(0.5f, 1);
    flag->setScale(scaleForWindow(growsFrom));
    holder->removeAllChildren();
    holder->addChild(flag);
    return flag;
}

bool AllianceFlagPar::init(const std::string& picture) {
    Sprite* cloth = CCLoadSprite::createSprite(picture);
    // The flag takes the size of its cloth, because the anchor point is a fraction of the content
    // size.
    setContentSize(cloth->getContentSize());
    // The tag is how setFlagToTop() finds the cloth again.
    addChild(cloth, 0, pictureTag);
    createPar(picture);
    return true;
}

void AllianceFlagPar::createPar(const std::string& picture) {
    const auto design = designs.find(picture);
    // A picture without a design is a plain cloth, and m_effects stays null. The name must match
    // exactly, including the extension.
    if (design == designs.end()) return;
    if (picture == "Cure.png")
        if (FlagAniCCB* glow = FlagAniCCB::create("cure")) addChild(glow);
    // The effects share one parent, so that setFlagToTop() can move them together and their
    // positions stay relative to the centre.
    m_effects = Node::create();
    addChild(m_effects);
    for (const Effect& effect : design->second) {
        ParticleSystem* particles = ParticleController::createParticle(effect.name);
        // An effect that can't be created is left out, and the others still appear.
        if (!particles) continue;
        particles->setPosition(effect.x, effect.y);
        m_effects->addChild(particles);
    }
}

void AllianceFlagPar::setFlagToTop() {
    Node* cloth = getChildByTag(pictureTag);
    const Size size = cloth->getContentSize();
    cloth->setAnchorPoint(0.5f, 1);
    // For a cloth of 100 x 160, the top centre goes to (50, 160) and the effects to (50, 80),
    // which is again the centre of the cloth.
    cloth->setPosition(size.width / 2, size.height);
    if (m_effects) m_effects->setPosition(size.width / 2, size.height / 2);
}

}
