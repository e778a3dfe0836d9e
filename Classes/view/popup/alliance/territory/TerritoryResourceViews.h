#pragma once

#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/CommandBase.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Base class of dialogs about a building in an alliance's territory, with a button for officers to abandon it. Unused in the game.
class TerritorySiteView : public LayoutPopup {
public:
    void onExit() override;

protected:
    bool load(const std::string& layoutName, const WorldCityInfo& tile);
    void bindLayout(LayoutBinder& layout) override;
    virtual std::string siteName() const = 0;
    virtual CommandBase* withdrawal() const = 0;
    void onWithdrawBtnClick(Object* sender, ControlEvent event);

    WorldCityInfo m_tile;

    // Nodes from the layout
    CCSafeObject<Node> m_buildBG;
    CCSafeObject<Button> m_withdrawBtn;
    CCSafeObject<CCLabelZD> m_withdrawLabel;
};

/// Dialog about the alliance's turret. Unused in the game.
class TerritoryTowerTipsView : public TerritorySiteView {
public:
    static TerritoryTowerTipsView* create(const WorldCityInfo& tile, bool showWithdraw);
    bool init(const WorldCityInfo& tile, bool showWithdraw);

private:
    using PopupBaseView::init;
    std::string siteName() const override { return ""; }
    CommandBase* withdrawal() const override;
};

/// Dialog about a building where all members can gather one resource. Shows how much of the resource is left, or the progress of the
/// building's construction. Unused in the game.
class TerritoryResourceInfoView : public TerritorySiteView {
public:
    static TerritoryResourceInfoView* create(const WorldCityInfo& tile);
    bool init(const WorldCityInfo& tile) { return load("TerritoryResourceInfoView", tile); }

protected:
    enum State { Building = 0, Unmanned = 1, Idle = 3, Manned = 4, Gathering = 6 };

    bool load(const std::string& layoutName, const WorldCityInfo& tile);
    void bindLayout(LayoutBinder& layout) override;
    std::string siteName() const override;
    CommandBase* withdrawal() const override;
    virtual void refreshView(float = 0);
    /// Whether to show the details even while nobody is building or gathering.
    virtual bool tellsOfRest() const { return true; }

    // Nodes from the layout
    CCSafeObject<Node> m_resourceNode, m_icon;
    CCSafeObject<CCLabelZD> m_nameAndLevelText, m_capLabel, m_capText, m_speedText, m_alreadyGetText, m_defLabel, m_timeLabel,
        m_smalIntoTxt;

private:
    using PopupBaseView::init;
};

/// Dialog about a resource building where the player's soldiers are gathering. Also lists these soldiers. Unused in the game.
class TerritoryResourceDetailView : public TerritoryResourceInfoView {
public:
    static TerritoryResourceDetailView* create(const WorldCityInfo& tile);
    bool init(const WorldCityInfo& tile);
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onTroops(Object* result);
    void refreshView(float = 0) override;
    bool tellsOfRest() const override { return false; }
    void onSpeedAddBtnClick(Object* sender, ControlEvent event);

    double m_speed = 0, m_startTime = 0, m_most = 0;
    CCSafeObject<RowList> m_list;

    // Nodes from the layout
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<CCLabelZD> m_speedAddText, m_speedAddLabel;
};

/// Cell of `TerritoryResourceDetailView` for one type of soldier.
class TerritoryResourceTroopInfo : public Node, public LayoutOwner {
public:
    static TerritoryResourceTroopInfo* create(const Dictionary* troop);
    bool init(const Dictionary* troop);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameTxt, m_numTxt;
    CCSafeObject<Node> m_iconNode, m_levelNode;
};

}
