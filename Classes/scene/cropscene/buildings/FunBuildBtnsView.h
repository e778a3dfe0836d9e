#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;

/// Ring of up to five round buttons below a tapped building. The city has a single ring, which it moves from building to building.
///
/// Button 1 upgrades the building or finishes its job, 2 opens its details, 3 and 4 depend on the building, 5 uses an item. Without a job,
/// two buildings differ: the turret's button 1 opens its ammunition, the embassy's button 5 opens the trade.
class FunBuildBtnsView : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    /// The ring's scale in the window. It does not change when the player zooms the map.
    static constexpr float shownScale = 0.9f;

    static FunBuildBtnsView* create();
    /// Returns the position of a button in a ring with `count` buttons. `index` counts from the left.
    static Point placeOf(std::size_t index, std::size_t count);
    /// Makes the touch area as wide as a ring with `count` buttons, so that the player can tap the ground beside it.
    static void fitTouchArea(Node* area, std::size_t count);
    /// Returns the name of the work that a building of this type cannot do during its upgrade; "" if there is none.
    static std::string workThatRests(int buildingType);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void doShow(int buildingId);
    void doHide();
    /// The building whose buttons can be tapped; 0 if the ring is closed, opening or closing.
    int getOpenId() const { return m_isReady && isVisible() ? m_id : 0; }
    /// Returns the ring's width at scale 1.
    float getWidth() const;
    /// Closes the ring without an animation, and stops the building's pulsing.
    void doHideShadow();
    /// For the tutorial: returns the button "up", "detail", "cd", "soldier", "science" or "forge"; null if it is not ready. The next tap on
    /// any button then counts as a tap on this one.
    Node* getGuideNode(const std::string& key);

    /// Whether the touch is on one of the visible buttons.
    bool covers(Touch* touch) const;
    bool ccTouchBegan(Touch* touch) override;

private:
    static constexpr int lastButton = 5;

    void bindLayout(LayoutBinder& layout) override;
    void animationFunc();
    void keepSize(float seconds);

    // Choice and position of the buttons
    void setUp();
    void setUpFirst();
    void setUpOwn();
    void setUpBoost();
    void setUpItem();
    void show(int number, const std::string& picture, const std::string& caption, const std::string& sign = "");
    void setGrey(int number, bool grey);
    void layOut();
    bool isShown(int number) const;
    bool isHighest() const;
    bool isBusy() const;
    /// Returns the queue for the building's construction, upgrade or demolition. Without such a job, returns the queue for the work in the
    /// building. Null if there is neither.
    const QueueInfo* queue() const;
    const FunBuildInfo* info() const;
    int type() const { return m_id / 1000; }

    void onEnterFrame(float seconds);
    void followBag(Object* = nullptr);
    void updatePrice();
    /// Closes the ring with its animation, and stops the building's pulsing.
    void endWithJob();
    void letGo();

    // Actions of the buttons
    void onBtnClick(Object* sender, ControlEvent event);
    void act(int number);
    void upgradeOrFinish();
    void askToFinish();
    void onCostGoldBack();
    void openOwn();
    void openSecond();
    void askBoost();
    void yesUseIncreated();
    void useItem();

    bool m_showsJob = false;                   // whether the ring was opened during a job; it then closes when the job ends
    std::vector<CCSafeObject<Button>> m_btns;  // the index is the number in the button's name in the layout
    std::vector<CCSafeObject<Node>> m_icons;
    std::vector<CCSafeObject<CCLabelZD>> m_names, m_notes;
    CCSafeObject<Node> m_toolNode, m_spdNode, m_touchNode;
    CCSafeObject<CCLabelZD> m_goldLabel, m_nameLabel;
    int m_id = 0, m_price = 0, m_item = 0;
    int m_guidedButton = 0;  // the button that the tutorial highlights, from 1 to 5; 0 if there is none
    bool m_isReady = false;
    bool m_showsBoost = false;  // whether button 3 shows the remaining time of a boost
};

}
