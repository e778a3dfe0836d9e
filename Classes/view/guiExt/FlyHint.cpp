#include "Classes/view/guiExt/FlyHint.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"

namespace game {

namespace {
constexpr int hintLevel = 5;
constexpr float width = 420, textWidth = 380, border = 40, smallestText = 50, gap = 3;
constexpr float roomBelow = 240, roomAbove = 130;

/// Prevents line breaks inside a reward, in texts such as "Gold + 10  Wood + 2,000". Lines then break only between rewards.
std::string keepRewardsWhole(std::string text) {
    if (text.find(" + ") == std::string::npos) return text;
    for (size_t i = 1; i + 1 < text.size(); ++i)
        if (text[i] == ' ' && text[i - 1] != ' ' && text[i + 1] != ' ') text.replace(i, 1, "\u00a0");
    return text;
}

/// Returns true if the lower part of the window is in use up to this height: by the tutorial, which is drawn above all hints, by the open
/// page or dialog, or by the buttons around a building.
bool isTakenUpTo(float height) {
    if (guide()->isInTutorial()) return true;
    if (const PopupBaseView* open = popups()->getCurrentPopupView()) return open->needsLowerPart();
    const ImperialScene* city = ImperialScene::current();
    return city && city->isRingBelow(height);
}

const ViewEntry<FlyHint> s_entry(
    "FlyHint", [] { return FlyHint::create("", lang(texts::food), lang(texts::whatFoodIsFor)); }, true, [](Node*) {});
}

FlyHint* FlyHint::create(const std::string& icon, const std::string& title, const std::string& text, float seconds, float y,
                         bool usesDefault) {
    if (!ChatServiceLumo::isChatShowing) return initialised(new FlyHint, title, text);
    ChatServiceLumo::flyHint(icon, title, text, seconds, y, usesDefault);
    return nullptr;
}

bool FlyHint::init(const std::string& title, const std::string& text) {
    if (!Node::init() || !CCBLoadFile("FlyHintCCBNew", this, this)) return false;
    m_titleText->setString(title);
    m_contentText->setDimensions(textWidth, 0);
    m_contentText->setString(keepRewardsWhole(text));
    const float textHeight = m_contentText->getTextSize().height, titleHeight = title.empty() ? 0 : m_titleText->getTextSize().height;
    if (!title.empty()) {
        m_contentText->setPositionY(-(titleHeight + gap) / 2);
        m_titleText->setPositionY((textHeight + gap) / 2);
    }
    const float height = textHeight + titleHeight;
    m_bgScaSp->setPreferredSize(Size(width, std::max(smallestText, height) + border));
    m_spJiao0->setPositionX(-width / 2);
    m_spJiao1->setPositionX(width / 2);
    show();
    return true;
}

void FlyHint::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleText, m_contentText, m_bgScaSp, m_spJiao0, m_spJiao1); }

void FlyHint::show() {
    post("removeAllHint");
    Layer* level = scenes()->getCurrentLayerByLevel(hintLevel);
    if (!level) return;
    level->addChild(this, 1000);
    setScaleY(0);
    findPlace(0);
}

void FlyHint::unfold() {
    m_isUnfolded = true;
    runAction(Sequence::create(EaseExponentialIn::create(ScaleTo::create(0.2f, 1)), DelayTime::create(2),
                               EaseExponentialIn::create(ScaleTo::create(0.4f, 1, 0.1f)), RemoveSelf::create()));
}

/// Moves the hint to a place where it covers no buttons. Runs in each frame, because buttons may appear after the hint.
void FlyHint::findPlace(float) {
    // The level-up window covers both possible places, so the hint waits until that window has closed.
    if (!m_isUnfolded && UserUpgradeView::exists()) return;
    if (!m_isUnfolded) unfold();
    const Size window = windowSize();
    const float half = m_bgScaSp->getContentSize().height / 2;
    setPosition(window.width / 2, isTakenUpTo(roomBelow + 2 * half) ? window.height - roomAbove - half : roomBelow + half);
}

void FlyHint::onEnter() {
    Node::onEnter();
    schedule(&FlyHint::findPlace);
    news()->addObserver(this, &FlyHint::removeSelf, "removeAllHint");
}

void FlyHint::onExit() {
    news()->removeObserver(this, "removeAllHint");
    Node::onExit();
}

void FlyHint::removeSelf(Object*) { removeFromParent(); }

}
