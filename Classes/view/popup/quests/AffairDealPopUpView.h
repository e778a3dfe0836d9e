#pragma once

#include <string>

#include "Classes/model/quests/AffairInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Row with one possible answer to an affair.
class RewardChooseCell : public Node {
public:
    enum Kind { First = 1, Second, Special };
    static RewardChooseCell* create(int kind, const std::string& uid, int cost, const std::string& text, int affairType);
    bool init(int kind, const std::string& uid, int cost, const std::string& text, int affairType);

private:
    using Node::init;
    void addPrice(const Button* button, const std::string& text);
    bool canDeal() const;
    void onClick(Object* sender, ControlEvent event);
    void sendCommand();

    std::string m_uid;
    int m_kind = First, m_cost = 0, m_affairType = 0;
};

/// Icon and amount of one resource in an affair's reward, centred on the node's position.
class NormalRewardCell : public Node {
public:
    static NormalRewardCell* create(int resource, int amount);
    bool init(int resource, int amount);

private:
    using Node::init;
};

/// Page for an affair, a small task in the city. Unused in the game.
class AffairDealPopUpView : public LayoutPopup {
public:
    static AffairDealPopUpView* create(AffairInfo* affair);
    void onEnter() override;
    bool init(AffairInfo* affair);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    // `addChooseCell` adds the possible answers or the button that collects the reward; `addRewardCell` adds the list of rewards above `y`.
    // Both return the height of the content so far.
    float addChooseCell();
    float addRewardCell(float y);
    void addPickUp();
    void pickupReward(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_listContainer, m_nodeContainer, m_buildBG;
    CCSafeObject<CCLabelZD> m_descriptionText, m_rewardTitle, m_nameText;
    CCSafeObject<ScrollView> m_scroll;
    Ref<AffairInfo> m_affair;
};

}
