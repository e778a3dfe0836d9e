/*
 * Plays the opening: init() loads the layout, fills in its texts, starts the "Main" animation and,
 * half a second later, the title music. The end of the animation and the skip button both lead to
 * OpenEnd(), which only posts a message and leaves closing the view to others. The music is
 * stopped in onExit().
 */
#include "Classes/view/popup/account/start/OpeningView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/SoundController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/guiExt/holdSheets.h"

namespace game {

namespace {
constexpr int sheet = 516;
/// The space below the button, less a margin.
constexpr float buttonRoom = 60;

/// Opens a sample of the view, at the same position as in the loading scene.
void showSample(Node* view) {
    popups()->addPopupView(static_cast<OpeningView*>(view));
    // This brings the point at `middle` to half the window's height: in a window 1136 high, y is
    // 568 - 463.5 = 104.5.
    view->setPosition(0, windowSize().height / 2 - OpeningView::middle);
}

const ViewEntry<OpeningView> s_entry("OpeningView", &OpeningView::create, true, &showSample);
}

OpeningView* OpeningView::create() { return initialised(new OpeningView); }

bool OpeningView::init() {
    if (!PopupBaseView::init()) return false;
    holdSheets(this, {sheet});
    // Loading the layout binds the labels and the text node, so it must come before the lines that
    // fill and move them.
    if (!CCBLoadFile("OpenScreenCCB", this, this) || !getAnimationManager()) return false;
    m_desTF1->setString(lang(texts::kingIsDead));
    m_desTF2->setString(lang(texts::familiesReturnToRuins));
    m_desTF3->setString(lang(texts::theyHaveChosenYou));
    m_skip->setString(lang(texts::skipOpening));
    // In a low window, the button would be below the lower edge.
    m_textNode->setPositionY(std::max(0.0f, middle - windowSize().height / 2 - buttonRoom));
    // The callback is set before the animation starts, so that its end can't be missed.
    getAnimationManager()->setAnimationCompletedCallback(this, &OpeningView::OpenEnd);
    getAnimationManager()->runAnimationsForSequenceNamed("Main");
    runAction(Sequence::create(DelayTime::create(0.5f), Callback::createWeak(this, &OpeningView::playMusic)));
    return true;
}

void OpeningView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_textNode, m_desTF1, m_desTF2, m_desTF3, m_skip);
    // The layout calls the button's action "OpenEnd", but a control event brings two parameters,
    // so skip() takes it and passes it on.
    layout.selector("OpenEnd", this, &OpeningView::skip);
}

void OpeningView::onExit() {
    SoundController::sharedSound()->stopAllMusic();
    PopupBaseView::onExit();
}

void OpeningView::OpenEnd() { post("opening_play_end"); }

void OpeningView::skip(Object*, ControlEvent) { OpenEnd(); }

void OpeningView::playMusic() { SoundController::sharedSound()->playBGMusic("ui_titles"); }

}
