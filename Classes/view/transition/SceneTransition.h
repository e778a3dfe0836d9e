#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Transition between two scenes. Usually, clouds close over the old scene and open on the new one. Only one transition can run at a time.
class SceneTransition : public CCAniNode, public LayoutOwner {
public:
    /// Creates a transition; returns null while another one is running.
    static SceneTransition* createTransition(int sceneId, bool keep, bool cleanUp, bool playCloud, int index);
    /// Returns true while a transition is running.
    static bool isUnderWay();
    /// Runs `show`, which opens a dialog or page after a reply. During a change of scene, which would close the dialog again,
    /// `PopupViewController::showNotice` runs `show` later.
    static void showAfterwards(std::function<void()> show);
    void start();
    void forceTransitionFinish() { handleFinishMsg(nullptr); }
    bool getIsSendedFinishMsg() const { return m_finishHeard; }
    bool getIsTransitionMiddleFinished() const { return m_middleDone; }
    void onEnter() override;
    void onExit() override;
    bool init(int sceneId, bool keep, bool cleanUp, bool playCloud, int index);

private:
    void bindLayout(LayoutBinder& layout) override;
    void onTransitionMiddleFinish();
    void handleFinishMsg(Object* object);
    void playTransitionEnd(float seconds);
    void doFinish();

    CCSafeObject<NineSlice> m_centerBg1, m_centerBg2;
    CCSafeObject<Sprite> m_topBg1, m_topBg2;
    std::vector<CCSafeObject<Sprite>> m_tags;
    int m_sceneId = 0, m_index = -1;
    bool m_keep = false, m_cleanUp = true, m_playCloud = false, m_finishHeard = false, m_middleDone = false;
};

}
