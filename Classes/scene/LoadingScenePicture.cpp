/*
 * Builds the picture of the loading scene and keeps its bar and texts up to date. initLoading adds
 * the layers from back to front and then starts the log-in. Heights are measured from the lower
 * edge: the space for log-in buttons comes first, and the bar, tips and logo follow in multiples
 * of the height of one bar image. The bar itself is a complete picture behind a clip, which
 * showProgress widens as m_loadingCount falls.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/SceneController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/LoadingScene.h"

namespace game {

namespace {
// Must equal the initial value of m_loadingCount; otherwise the bar would not start at 1/80 and
// end at exactly 1.
constexpr int steps = 80;
// Half of the tips' font size of 22.
constexpr float halfLine = 11;

/// Returns the height of the space for log-in buttons below the progress bar; 0 on the channels that have no such buttons.
float roomForButtons() {
    const std::string& channel = data()->publishChannel;
    // The channels must be the same as in requestLogingData, which adds the buttons; otherwise
    // they would overlap the bar or leave a gap.
    return channel == "1043" || channel == "1006" ? 70 : 0;
}

CCLabelZD* createLabel(const std::string& text, float size, Color3 color, Point position) {
    CCLabelZD* label = CCLabelZD::create(text, size);
    label->setColor(color);
    label->setPosition(position);
    return label;
}
}

// The order matters: the log-in buttons are placed relative to the tips label, so addTexts must
// come before requestLogingData. addDebugInput must too, because it fills in a connection that the
// account's answer replaces.
void LoadingScene::initLoading() {
    addBackground();
    addBar();
    addTexts();
    if (CCLoadSprite::getSF("platform_logo.png")) {
        m_platformLogo = CCLoadSprite::createSprite("platform_logo.png");
        m_platformLogo->setPosition(windowSize().width / 2, windowSize().height / 2);
        addChild(m_platformLogo);
    }
    setCleanFunction([] { CCLoadSprite::releaseResourceBySceneId(SCENE_ID_LOADING, nullptr); });
    addDebugInput();
    requestLogingData();
    setLoadingTips();
    defaults()->setIntegerForKey("day_load_count", plus(defaults()->getIntegerForKey("day_load_count"), 1));
    defaults()->flush();
}

void LoadingScene::addBackground() {
    Sprite* picture = CCLoadSprite::createSprite("loading_bg.png");
    // Ties the picture to the upper left corner, so that a lower window cuts off its bottom and
    // not its top.
    picture->setAnchorPoint(0, 1);
    picture->setPosition(0, windowSize().height);
    addChild(picture);
    Sprite* shade = CCLoadSprite::createSprite("loading_bg_black.png");
    shade->setAnchorPoint(0.5f, 0);
    shade->setPosition(windowSize().width / 2, 0);
    // Stretches the width only: a shade of 640 in a window of 960 gets the factor 1.5 and keeps
    // its height.
    shade->setScaleX(windowSize().width / shade->getContentSize().width);
    addChild(shade);
}

void LoadingScene::addBar() {
    // With a bar image 40 high, the bar's centre is at 80, or at 150 on a channel with buttons.
    const float width = windowSize().width,
                y = roomForButtons() + 2 * CCLoadSprite::loadResource("loading_bar.png")->getOriginalSize().height;
    Sprite* back = CCLoadSprite::createSprite("loading_bar_BG.png");
    back->setPosition(width / 2, y);
    addChild(back);

    m_progressSprite = CCLoadSprite::createSprite("loading_progress.png");
    const Size fill = m_progressSprite->getContentSize();
    const float left = (width - fill.width) / 2;
    m_barSize = Size(fill.width - 30, fill.height + 30);
    m_progressSprite->setAnchorPoint(0, 0);
    // The clip starts one fill height below the bar's centre, and the fill half its height above
    // that. A fill 40 high thus reaches from 20 below the centre to 20 above, in line with the
    // back.
    m_progressSprite->setPosition(0, fill.height / 2);
    // Starts with width 0, so nothing of the fill shows before the first call of showProgress.
    m_progressClip = ClipNode::create(Size(0, m_barSize.height));
    m_progressClip->setPosition(left, y - fill.height);
    m_progressClip->addChild(m_progressSprite);
    addChild(m_progressClip);

    Sprite* glow = CCLoadSprite::createSprite("Loading_bar_glow.png");
    // Exactly one glow width left of the clip, so the jump back at the end of each round is not
    // visible.
    const Point start(-glow->getContentSize().width, 8);
    glow->setAnchorPoint(0, 0);
    glow->setPosition(start);
    glow->runAction(RepeatForever::create(Sequence::create(MoveTo::create(1.5f, Point(fill.width, 8)), Place::create(start))));
    m_glowClip = ClipNode::create(Size(0, m_barSize.height));
    m_glowClip->setPosition(left + 20, y - 30);
    m_glowClip->addChild(glow);
    addChild(m_glowClip);

    m_particleNode = Node::create();
    m_particleNode->setPosition(left + 15, y);
    for (int i = 1; i <= 3; ++i) m_particleNode->addChild(ParticleController::createParticle("Loading_" + std::to_string(i)));
    addChild(m_particleNode);
}

void LoadingScene::addTexts() {
    const float bottom = roomForButtons();
    const float width = windowSize().width, unit = CCLoadSprite::loadResource("loading_bar.png")->getOriginalSize().height;

    // Needed apart from the label: it records the version in the shared data, so keep it if the
    // label goes.
    data()->clientVersion = CCDevice::getVersionName();
    CCLabelZD* version = createLabel("V " + CCDevice::getVersionName() + " (" + CCDevice::getVersionCode() + ")", 40, WHITE,
                                     Point(width - 10, windowSize().height));
    version->setAnchorPoint(1, 1);
    // The text is set at size 40 and halved, so it appears as large as size 20.
    version->setScale(0.5f);
    addChild(version);

    m_connectHintLabel = createLabel(lang(texts::serverCannotBeReached), 20, WHITE, Point(width / 2 - 40, bottom + 30));
    m_connectHintLabel->setFntFile("Arial_Bold_Border.fnt");
    m_connectHintLabel->setVisible(false);
    addChild(m_connectHintLabel);

    m_tipsLabel = CCLabelZD::create("loading...", 22, Size(600, 300), TextAlign::Center, VerticalAlign::Bottom);
    m_tipsLabel->setFntFile("Arial_Bold_Border.fnt");
    m_tipsLabel->setColor(Color3(157, 179, 193));
    // Fix the text's lower edge, so that a second line extends upwards, away from the progress bar.
    m_tipsLabel->setAnchorPoint(0.5f, 0);
    // With a unit of 40 and no buttons, the lower edge is at 120 - 11 = 109.
    m_tipsLabel->setPosition(width / 2, bottom + 3 * unit - halfLine);
    addChild(m_tipsLabel);

    Sprite* logo = CCLoadSprite::createSprite("logo.png");
    // Half of the logo's height is added because its position is its centre. Its lower edge is
    // therefore at 3.5 units, whatever the size of the image.
    logo->setPosition(width / 2, bottom + 3 * unit + unit / 2 + logo->getContentSize().height / 2);
    addChild(logo);

    m_uidLabel = createLabel("", 18, Color3(121, 121, 121), Point(width / 2, bottom + unit));
    m_uidLabel->setVisible(false);
    addChild(m_uidLabel);
}

// Also called when the player tries again, so existing buttons are reused and shown, as
// dealThirdPartyLoginBack may have hidden them. A single button is centred. In a window 640 wide,
// two stand at 192 and 448, which leaves a gap between them at a width of 186.
void LoadingScene::addPlatformButtons(bool both) {
    if (!m_qqBtn) m_qqBtn = addPlatformButton("qq.png", "QQ", both ? 0.3f : 0.5f, &LoadingScene::onQQLoginBtnClick);
    if (!m_weixinBtn && both) m_weixinBtn = addPlatformButton("weixin.png", "WeChat", 0.7f, &LoadingScene::onWeiXinLoginBtnClick);
    for (Button* button : {m_qqBtn.get(), m_weixinBtn.get()})
        if (button) button->setVisible(true);
}

Button* LoadingScene::addPlatformButton(const char* frame, const char* title, float shareOfWidth,
                                        void (LoadingScene::*action)(Object*, ControlEvent)) {
    Button* button = Button::create(CCLoadSprite::createScale9Sprite(frame));
    CCCommonUtils::setButtonTitle(button, title);
    button->setPreferredSize(Size(186, 60));
    button->setPosition(shareOfWidth * windowSize().width, m_tipsLabel->getPositionY() / 2.5f);
    button->addTarget(this, action, ControlEventTouchUpInside);
    addChild(button);
    return button;
}

void LoadingScene::showProgress() {
    // Count 80 gives 1/80, count 41 gives one half, and count 1 gives the full bar. The cast is
    // needed because a division of integers would give 0 for all but the last.
    const float share = static_cast<float>(steps + 1 - m_loadingCount) / steps;
    const Size size(share * m_barSize.width, m_barSize.height);
    m_progressClip->setContentSize(size);
    m_glowClip->setContentSize(size);
    // Keeps the particles at the right end of the visible part, so they move along with the bar.
    m_particleNode->setPositionX(m_glowClip->getPositionX() + size.width - 20);
}

void LoadingScene::setUIDLabel() {
    m_uidLabel->setString("UID:" + CCCommonUtils::Uid4CltShow(m_gameUid));
    m_uidLabel->setVisible(true);
}

void LoadingScene::setLoadingTips() {
    // Without a stored level, the setting reads as 0, which counts as level 1 here.
    const int level = std::max(1, defaults()->getIntegerForKey("fun_build_main_level"));
    std::vector<std::string> tips;
    Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("loadingTips");
    for (const std::string& id : rows->keys()) {
        Dictionary* row = rows->dictForKey(id);
        std::vector<std::string> range;
        CCCommonUtils::splitString(row->stringForKey("level_range"), ";", range);
        // Both limits are included: "5;10" fits levels 5 to 10. A row whose range does not have
        // exactly two parts is skipped. One description may name several tips, separated by
        // semicolons.
        if (range.size() == 2 && text::toInt(range[0]) <= level && level <= text::toInt(range[1]))
            CCCommonUtils::splitString(row->stringForKey("description"), ";", tips);
    }
    // Keeps the text "loading..." if no tip fits the level.
    if (tips.empty()) return;
    data()->initRand();
    m_tipsLabel->setString(lang(tips[static_cast<std::size_t>(data()->getRand(0, static_cast<int>(tips.size())))]));
}

}
