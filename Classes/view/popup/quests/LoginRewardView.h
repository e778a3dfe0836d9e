#pragma once

#include <array>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// One cell of a reel.
class LotteryItem : public Node {
public:
    enum Type { Gold, Silver, Card, Multiplier };
    /// Creates the cell; returns null if `type` is unknown.
    static LotteryItem* create(int type, int color);
    bool init(int type, int color);
    int getType() const { return m_type; }
    CCLabelZD* getLabel() const;
    void showAmount(int amount);

private:
    using Node::init;
    std::string kindText() const;
    CCSafeObject<CCLabelZD> m_label;
    int m_type = Gold;
};

/// The daily log-in reward. Unused in the game.
class LoginRewardView : public Node, public LayoutOwner, public TouchDelegate, public KeypadDelegate {
public:
    static LoginRewardView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void closeSelf();

    bool ccTouchBegan(Touch* touch) override;
    void keyBackClicked() override;
    bool isClickSwallowed() override { return true; }

private:
    static constexpr int cellCount = 5;
    struct Reel {
        std::array<CCSafeObject<LotteryItem>, cellCount> cells;
        int target = -1;
        float delay = 0, distance = 0, speed = 0;
        bool isRunning = true;
    };

    void bindLayout(LayoutBinder& layout) override;
    void initItemArray();
    static void placeCells(Reel& reel);
    static void updateSingle(Reel& reel, float seconds);
    void keypressedBtnLottery(Object* sender, ControlEvent event);
    void onLotteryCallback(Object* result);
    /// Reads where the reels stop. Returns false if one of them has no valid target.
    bool takeResult(const Dictionary& answer);
    void tellRefusal(Object* result);
    void setSpinning(bool spins);
    void lotteryFinish();
    /// Makes the HUD show the amounts that the player has now.
    void afterGetReward();
    void floatText(const std::string& text);

    CCSafeObject<Node> m_nodeLotteryView, m_nodeLotteryCell;
    CCSafeObject<Button> m_btnLottery;
    CCSafeObject<CCLabelZD> m_title;
    std::array<Reel, 4> m_reels;
    bool m_isSpinning = false;
};

}
