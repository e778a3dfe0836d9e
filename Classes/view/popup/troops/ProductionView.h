#pragma once

#include <string>
#include <vector>

#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class ArmyInfo;
class CCLabelZD;
class CountChooser;

/// Base class of the pages for training soldiers and building traps: the count with its costs, the two order buttons, the server's answer,
/// and the progress of a running job.
class ProductionView : public LayoutPopup {
public:
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void askServer() override;
    bool needsLowerPart() const override { return true; }
    /// Returns the order button for the tutorial to highlight; null while the button is disabled. `name` is ignored.
    Node* getGuideNode(const std::string& name);
    /// Returns the type that an order would produce.
    const std::string& getKind() const { return m_kindId; }

protected:
    /// The values that differ between the page for soldiers and the page for traps.
    struct Style {
        TrainingOrder::Rules rules;
        Color3 costColor;
        const char* noQueueAfterConfirming;
    };

    bool init(const std::string& layout, int buildingId, const Style& style);
    void bindLayout(LayoutBinder& layout) override;
    /// Updates the page for the current type. `keepsCount` is passed to `showOrder`.
    virtual void showKind(bool keepsCount) = 0;
    /// Prepares the page to show the running job instead of a new order. The page may already be open at that time, for example if the
    /// server's reply to an order was late.
    virtual void showJob() = 0;

    bool makesTraps() const { return m_buildingId / 1000 == FUN_BUILD_WALL; }
    ArmyInfo* findKind(const std::string& id) const;
    /// Returns the rules and costs for ordering the current type, which must exist.
    TrainingOrder order() const;
    bool hasJob() const { return m_queueId != QueueController::none; }
    /// Returns the type that the running job produces.
    std::string kindOfJob() const;
    /// Updates the range of the count, the costs, and the order buttons. Without `keepsCount`, selects the suggested count.
    void showOrder(bool keepsCount);
    void showPrices(bool visible);
    void setTrainEnable(bool enabled);

    int m_buildingId = 0;
    /// The types that the building produces; the one that is unlocked first is at the front.
    std::vector<std::string> m_kindIds;
    std::string m_kindId;
    CCSafeObject<CountChooser> m_count;
    CCSafeObject<Node> m_resNode, m_cdBarNode, m_ironNode;
    CCSafeObject<CCLabelZD> m_immedTrainTxt, m_trainTxt;

private:
    using PopupBaseView::init;
    int queueType() const;
    void findJob();
    /// Shows the progress of the running job. Returns false if no job is running.
    bool showProgress();
    void endJob();
    void showCosts();

    void onImmediateBtnClick(Object* sender, ControlEvent event);
    void onTrainBtnClick(Object* sender, ControlEvent event);
    void onAddClick(Object* sender, ControlEvent event);
    void onReduceClick(Object* sender, ControlEvent event);
    void onClearCDClick(Object* sender, ControlEvent event);
    /// Returns whether the queue is in use; if so, shows this text.
    bool isQueueTaken(const char* textId);
    void confirmShortfall();
    /// Orders `count`, which the player has chosen or confirmed. Pays `agreedGold` for missing resources, or less if fewer are missing now.
    void startTraining(int count, int agreedGold);
    /// Returns whether the last order is so recent that the present tap may be the second half of a double tap. Such a tap must not order
    /// again, because the server's answer may already have changed the count and the price.
    bool hasJustOrdered() const;
    /// Returns whether the order can be sent. Tells the player if there is not enough gold, or not enough room for the traps.
    bool mayOrder(int gold);
    /// Sends the order. Until the server answers, both order buttons are blocked.
    void send(int gold, request::Finish finish);

    void onAnswer();
    void onAccepted();
    void onTrainedAtOnce();
    void checkAnswer(float seconds);
    void onCityChanged(Object* object = nullptr);
    void leave();

    Style m_style{};
    int m_queueId = QueueController::none, m_clearPrice = 0;
    std::string m_orderedKind;
    int m_orderedCount = 0;
    double m_lastOrderTime = 0;
    bool m_isAsking = false;
    /// Whether `showOrder` still has to select the suggested count, because the maximum has been 0 since the type was chosen.
    bool m_isSuggestionDue = false;
    Weak<PopupBaseView> m_noAnswer;
    CCSafeObject<Button> m_immediateBtn, m_trainBtn;
    CCSafeObject<Node> m_sliderNode, m_useEditNode, m_costGoldIcon, m_costTimeIcon;
    CCSafeObject<NineSlice> m_progrossBar;
    CCSafeObject<CCLabelZD> m_useWoodTxt, m_useFoodTxt, m_useIronTxt, m_useStoneTxt, m_timeTxt, m_btnUseGoldTxt;
    CCSafeObject<CCLabelZD> m_timeText, m_cdBtnTxt, m_cdGoldTxt;
};

}
