#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ArmyInfo;
class CCLabelZD;
class CountChooser;

/// What the windows for training soldiers and building traps share: the count with its costs, the two ways to order it,
/// the server's answer, and the progress of a running job.
class ProductionView : public PopupBaseView, public LayoutOwner {
public:
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    bool needsLowerPart() const override { return true; }
    /// For the tutorial, whatever it asks for: the button that orders; null while that is disabled.
    Node* getGuideNode(const std::string& name);
    /// The kind that an order would make.
    const std::string& getKind() const { return m_kindId; }

protected:
    /// In what the two windows differ.
    struct Style {
        TrainingOrder::Rules rules;
        Color3 costColor;
        const char* noQueueAfterConfirming;
    };

    bool init(const std::string& layout, int buildingId, const Style& style);
    void bindLayout(LayoutBinder& layout) override;
    /// Shows the current kind anew. Unless `keepsCount`, the count begins again.
    virtual void showKind(bool keepsCount) = 0;
    /// Arranges the page for the running job. It may be found long after the page has opened: its order may have been answered late,
    /// or given on a page that has closed.
    virtual void showJob() = 0;

    bool makesTraps() const { return m_buildingId / 1000 == FUN_BUILD_WALL; }
    ArmyInfo* findKind(const std::string& id) const;
    /// Of the current kind, which must exist.
    TrainingOrder order() const;
    bool hasJob() const { return m_queueId != QueueController::none; }
    /// The kind that the running job makes.
    std::string kindOfJob() const;
    /// The range of the count, its costs, and whether it can be ordered.
    void showOrder(bool keepsCount);
    void showPrices(bool visible);
    void setTrainEnable(bool enabled);

    int m_buildingId = 0;
    /// Those that the building makes, the one unlocked first at the front.
    std::vector<std::string> m_kindIds;
    std::string m_kindId;
    CCSafeObject<CountChooser> m_count;
    CCSafeObject<Node> m_resNode, m_cdBarNode, m_ironNode;
    CCSafeObject<CCLabelZD> m_immedTrainTxt, m_trainTxt;

private:
    using PopupBaseView::init;
    int queueType() const;
    void findJob();
    /// False when it has ended.
    bool showProgress();
    void endJob();
    void showCosts();

    void onImmediateBtnClick(Object* sender, ControlEvent event);
    void onTrainBtnClick(Object* sender, ControlEvent event);
    void onAddClick(Object* sender, ControlEvent event);
    void onReduceClick(Object* sender, ControlEvent event);
    void onClearCDClick(Object* sender, ControlEvent event);
    /// Tells the player when the queue is taken.
    bool isQueueTaken(const char* textId);
    void confirmShortfall();
    void startTraining(int agreedGold);
    /// An answer can come between the halves of a double tap, and sets another count and price.
    bool hasJustOrdered() const;
    /// False, and the player is told, when room or gold is missing.
    bool mayOrder(int gold);
    void send(int gold, request::Finish finish);

    void onAnswer();
    void onAccepted();
    void onTrainedAtOnce();
    void checkAnswer(float seconds);
    void onArmyChanged(Object* object);
    void onCityChanged(Object* object = nullptr);
    void leave();

    Style m_style{};
    int m_queueId = QueueController::none, m_clearPrice = 0;
    std::string m_orderedKind;
    int m_orderedCount = 0;
    double m_lastOrderTime = 0;
    bool m_isAsking = false;
    Weak<PopupBaseView> m_noAnswer;
    CCSafeObject<Button> m_immediateBtn, m_trainBtn;
    CCSafeObject<Node> m_sliderNode, m_useEditNode, m_costGoldIcon, m_costTimeIcon;
    CCSafeObject<NineSlice> m_progrossBar;
    CCSafeObject<CCLabelZD> m_useWoodTxt, m_useFoodTxt, m_useIronTxt, m_useStoneTxt, m_timeTxt, m_btnUseGoldTxt;
    CCSafeObject<CCLabelZD> m_timeText, m_cdBtnTxt, m_cdGoldTxt;
};

}
