#pragma once

#include <string>

#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/moving/PlacementView.h"

namespace game {

class CommandBase;
struct TerritoryTileInfo;

/// Places an alliance building. Unused in the game.
class TerritoryPlacementView : public PlacementView {
public:
    void ccTouchMoved(Touch* touch) override;

protected:
    /// Subclasses call `begin`, then draw the building, then call `finish`.
    bool begin(int index, bool isLarge);
    bool finish();
    virtual bool allows(const TerritoryTileInfo& land) const = 0;
    virtual CommandBase* newCommand(int point) const = 0;

private:
    void reDraw() override;
    bool isCanRelocationTile(Point cell) const;
    void addMark(Point cell, bool isValid);
    void onConfirmBtnClick(Object*, ControlEvent) { doBuy(); }
    void doBuy();

    bool m_isLarge = true;
    Point m_tilePos;
};

/// Places an alliance's fortress. Unused in the game.
class AllianceAreaPopupView : public TerritoryPlacementView {
public:
    static AllianceAreaPopupView* create(const std::string& uid, int index) { return initialised(new AllianceAreaPopupView, uid, index); }
    bool init(const std::string& uid, int index);

private:
    using PopupBaseView::init;
    bool allows(const TerritoryTileInfo& land) const override;
    CommandBase* newCommand(int point) const override;

    std::string m_uid;
};

/// Places an alliance's turret. Unused in the game.
class ZDAddTowerPopup : public TerritoryPlacementView {
public:
    static ZDAddTowerPopup* create(const std::string& uid, int index) { return initialised(new ZDAddTowerPopup, uid, index); }
    bool init(const std::string& uid, int index);

private:
    using PopupBaseView::init;
    bool allows(const TerritoryTileInfo& land) const override;
    CommandBase* newCommand(int point) const override;

    std::string m_uid;
};

/// Places an alliance's mine. Unused in the game.
class SuperMinePopupView : public TerritoryPlacementView {
public:
    static SuperMinePopupView* create(int resourceType, int index) { return initialised(new SuperMinePopupView, resourceType, index); }
    bool init(int resourceType, int index);

private:
    using PopupBaseView::init;
    bool allows(const TerritoryTileInfo& land) const override;
    CommandBase* newCommand(int point) const override;

    int m_resourceType = 0;
};

}
