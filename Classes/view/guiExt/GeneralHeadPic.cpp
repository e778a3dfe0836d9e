/*
 * Assembles a framed icon, which is complete after `init`, and a bust, whose picture follows a
 * moment later. For the icon, `iconOf` picks the image by kind, and background and image are
 * scaled to the width of the frame. The bust's `init` stores its values and schedules
 * `addPicture`, which loads the sprite sheet, arranges its release and adds the sprite.
 */
#include "Classes/view/guiExt/GeneralHeadPic.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/effects/ShaderSprites.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/GeneralManager.h"

namespace game {

namespace {
constexpr float backgroundMargin = 20, pictureMargin = 10;
constexpr Color3 dimmed{166, 166, 166};

const ViewEntry<GeneralBodySprite> s_bust("GeneralBodySprite", [] {
    const std::string general = "240000";
    // Load the sprite sheet first, because `GeneralBodySprite` does not load it itself.
    CCLoadSprite::doResourceByVekGeneralIndex(generals()->getBustPlistIndex(general), true);
    return GeneralBodySprite::create(general, 300, false);
});

// Items and generals share the icon lookup by id, but only items are loaded with the goods type.
// For a resource, the id is ignored and `kind` alone selects the picture.
Sprite* iconOf(const std::string& id, int kind) {
    if (kind == GeneralHeadPic::Item) return CCLoadSprite::createSprite(CCCommonUtils::getIcon(id), true, CCLoadSpriteType_GOODS);
    return CCLoadSprite::createSprite(kind == GeneralHeadPic::General ? CCCommonUtils::getIcon(id)
                                                                      : CCCommonUtils::getResourceIconByType(kind));
}
}

GeneralHeadPic* GeneralHeadPic::create(const std::string& id, int color, int kind) {
    return initialised(new GeneralHeadPic, id, color, kind);
}

bool GeneralHeadPic::init(const std::string& id, int color, int kind) {
    if (!Node::init()) return false;
    if (color == -1) color = text::toInt(CCCommonUtils::getPropById(id, "color"));
    m_icon = iconOf(id, kind);
    m_background = CCLoadSprite::createSprite(CCCommonUtils::getToolBgByColor(color));
    m_frame = CCLoadSprite::createSprite("icon_kuang.png");
    setContentSize(m_icon->getContentSize());
    const float width = m_frame->getContentSize().width;
    // With a frame 100 points wide, the background becomes 80 wide and the icon 90.
    m_background->setScale((width - backgroundMargin) / m_background->getContentSize().width);
    m_icon->setScale((width - pictureMargin) / m_icon->getContentSize().width);
    addChild(m_frame);
    addChild(m_background);
    addChild(m_icon);
    return true;
}

// The background keeps its colour, so the quality stays recognisable.
void GeneralHeadPic::setGray() {
    m_icon->setColor(dimmed);
    m_frame->setColor(dimmed);
}

GeneralBodySprite* GeneralBodySprite::create(const std::string& generalId, int size, bool gray) {
    return initialised(new GeneralBodySprite, generalId, size, gray);
}

bool GeneralBodySprite::init(const std::string& generalId, int size, bool gray) {
    m_generalId = generalId;
    m_height = size;
    m_gray = gray;
    scheduleOnce(&GeneralBodySprite::addPicture, 0.1f);
    return Node::init();
}

void GeneralBodySprite::addPicture(float) {
    const int sheet = generals()->getBustPlistIndex(m_generalId);
    CCLoadSprite::doResourceByGeneralIndex(sheet, true);
    // The release is arranged before the picture is looked up, so that the sheet is given back
    // even if no bust is found.
    setCleanFunction([sheet] { CCLoadSprite::doResourceByGeneralIndex(sheet, false); });
    const std::string picture = CCCommonUtils::getGeneralBustPicById(m_generalId);
    Sprite* bust = m_gray ? CCGraySprite::createWithSpriteFrameName(picture) : CCLoadSprite::createSprite(picture);
    if (!bust) return;
    // A size of 300 gives a bust 290 points high; 0 or less keeps the picture's own size.
    if (m_height > 0) bust->setScale((m_height - pictureMargin) / bust->getContentSize().height);
    addChild(bust);
}

}
