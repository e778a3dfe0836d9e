#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Loads the sprite sheet with the portraits of the speakers.
void loadStoryPictures();

/// Story dialog of the tutorial with one or two speakers, from a row of the table "plot". The present dialogs all close when the player
/// taps.
class NewPlotView : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    static NewPlotView* create(const std::string& plotId);
    bool init(const std::string& plotId);
    void onEnter() override;
    void onExit() override;
    Node* getGuideNode() const;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    std::string attribute(const char* name) const;
    void refreshWord();
    void showSpeaker();
    void showExchange();
    void playMove();
    /// Returns the seconds until the dialog closes by itself; 0 if the dialog stays open until the player taps.
    float secondsUntilItCloses() const;
    void canClick(float);
    void onCloseClick(Object* sender = nullptr, ControlEvent event = ControlEventTouchUpInside);

    CCSafeObject<Node> m_mainNode, m_iconNode, m_txtNode, m_nextNode, m_npcNode, m_main2Node, m_icon2Node, m_txt2Node;
    CCSafeObject<CCLabelZD> m_contentText, m_npcNameTTF, m_nextTTF, m_content2Text, m_name2Text;
    CCSafeObject<Button> m_atkBtn;
    std::string m_plotId, m_stepId;
    bool m_isOnRight = false, m_canTap = false, m_isMeant = false, m_hasEntered = false, m_isButtonPressed = false;
};

/// Caption of the tutorial, which is shown until the step ends. The caption with the text id `sceneCaption` covers the whole window, and
/// ends its step by itself.
class GuidePlotView : public Node, public LayoutOwner {
public:
    static constexpr const char* sceneCaption = texts::newReignBegins;
    static GuidePlotView* create(const std::string& textId);
    bool init(const std::string& textId);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void playScene();
    void guideToNext();
    void guideBattleEnd();

    CCSafeObject<CCLabelZD> m_contentText;
    CCSafeObject<Node> m_bg, m_colorLayer;
    std::string m_textId;
};

}
