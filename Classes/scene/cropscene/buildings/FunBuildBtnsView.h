#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;

/// The ring of up to five round buttons that opens under a tapped building. The city has one, which it moves about.
///
/// Button 1 upgrades the building or ends its job, 2 tells about it, 3 and 4 are the building's own, 5 uses an item.
class FunBuildBtnsView : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    /// In the window, however far the map is zoomed.
    static constexpr float shownScale = 0.9f;

    static FunBuildBtnsView* create();
    /// Where a button stands in a ring of so many, counted from the left.
    static Point placeOf(std::size_t index, std::size_t count);
    /// Makes the area that takes touches as wide as a ring of so many buttons, so that the ground beside it can be tapped.
    static void fitTouchArea(Node* area, std::size_t count);
    /// What cannot be done in such a building while it is upgraded; "" when nothing is missed.
    static std::string workThatRests(int buildingType);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void doShow(int buildingId);
    void doHide();
    /// The building whose buttons wait for a tap; 0 when the ring is closed or on its way.
    int getOpenId() const { return m_isReady && isVisible() ? m_id : 0; }
    /// Of the buttons that it shows, at scale 1.
    float getWidth() const;
    /// At once, and the building stops pulsing.
    void doHideShadow();
    /// For the tutorial: "up", "detail", "cd", "soldier", "science" or "forge"; null until the ring is open. The next tap on
    /// any button then counts as one on this.
    Node* getGuideNode(const std::string& key);

    /// The finger is on one of its buttons.
    bool covers(Touch* touch) const;
    bool ccTouchBegan(Touch* touch) override;

private:
    static constexpr int lastButton = 5;

    void bindLayout(LayoutBinder& layout) override;
    void animationFunc();
    void keepSize(float seconds);

    // Which buttons show, and where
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
    /// The building's builders, or what works in it.
    const QueueInfo* queue() const;
    const FunBuildInfo* info() const;
    int type() const { return m_id / 1000; }

    void onEnterFrame(float seconds);
    void followBag(Object* = nullptr);
    void updatePrice();
    /// Fades by itself, and the building stops pulsing.
    void endWithJob();
    void letGo();

    // What they do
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

    bool m_showsJob = false;                   // its buttons are for a job, which may end or be refused while it is open
    std::vector<CCSafeObject<Button>> m_btns;  // by number, as the layout names them
    std::vector<CCSafeObject<Node>> m_icons;
    std::vector<CCSafeObject<CCLabelZD>> m_names, m_notes;
    CCSafeObject<Node> m_toolNode, m_spdNode, m_touchNode;
    CCSafeObject<CCLabelZD> m_goldLabel, m_nameLabel;
    int m_id = 0, m_price = 0, m_item = 0;
    int m_guidedButton = 0;  // the one that the tutorial has asked for
    bool m_isReady = false;
    bool m_showsBoost = false;  // and how long it will last
};

}
