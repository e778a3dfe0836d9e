#pragma once

#include <map>

#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// The cities that the minimap marks, by tile index.
struct MinimapInfo : Object {
    enum Mark { City = 1, Territory = 2 };
    int ownCity = 0;
    /// Tile index of the alliance leader's city; 0 if it is unknown, −1 if there is none.
    int leaderCity = 0;
    std::map<int, Mark> marks;
};

/// The minimap: the whole kingdom as one image, with the cities of the player and the alliance. A tap moves the world map to that place.
class MinimapView : public PopupBaseView, public ITouchDelegate, public TouchDelegate {
public:
    /// While a view with this tag is open, the world map ignores taps.
    static constexpr int popupTag = 99999999;

    static MinimapView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override { getData(); }
    void closeSelf();

    /// These functions convert a tile to its position on the image of the kingdom, and back.
    static Point getMiniMapPosByWorldNewPos(Point tile);
    static Point getWorldMapNewViewPosByMiniMapPos(Point position);
    /// Returns the icon of the city on this tile; null if the minimap does not mark the city.
    Node* getCityIcon(int index) const { return m_icons->getChildByTag(index); }

    bool ccTouchBegan(Touch* touch) override { return !m_isLeaving && (actionAt(touch) || isOnHeading(touch)); }
    void ccTouchEnded(Touch* touch) override;
    using ITouchDelegate::onSingleTouchEnd;
    void onSingleTouchEnd(Point position) override;

private:
    enum CityType { OwnCity, LeaderCity, MemberCity, Relic, AllianceTerritory };
    using Handler = void (MinimapView::*)();

    void initMap();
    /// Returns the tile to which a tap at this position leads: that of the city icon or throne there, or else the one at the position.
    Point tileAt(Point position) const;
    void scrollTo(Point position);
    void scaleBack();
    void moveBack();

    // Functions that show the cities of the player and the alliance
    void showSelfCity();
    void addCity(int index, CityType type);
    void getData();
    void onMemberDataBack(Object* answer);
    void showAllianceMember();
    void setAllianceMemeberVisible(bool visible);

    // Functions that show the resource zones
    void showResource(bool animated);
    void hideResource();
    void openResourceWithAnimation();
    void showFirstOpenGuide();

    // Functions for the title, the legend and the buttons, defined in MinimapViewControls.cpp
    /// Shows the names of the kingdom and its king.
    void showTitle(Object* = nullptr);
    void addLegend();
    void showLegendEffect();
    void endShowLegendEffect();
    void addButtons();
    void addMenu();
    Handler actionAt(const Touch* touch) const;
    /// Returns whether the touch is on the heading. The map below the heading ignores it.
    bool isOnHeading(const Touch* touch) const;
    void doClickBackBtn() { closeSelf(); }
    void doClickShowMember();
    void clickResourceBtn();
    void clickServerBtn();
    void doClickServerBtn();
    void loadingIconRun();
    void loadingIconStopRun();
    void showSettingNode();
    void resetSettingNode();

    HFViewport* m_viewport = nullptr;
    Node *m_mapNode = nullptr, *m_frame = nullptr, *m_icons = nullptr, *m_bands = nullptr, *m_arrow = nullptr, *m_throne = nullptr;
    Node *m_heading = nullptr, *m_legend = nullptr, *m_menu = nullptr, *m_resourceArea = nullptr, *m_allianceArea = nullptr;
    Sprite *m_backButton = nullptr, *m_serverButton = nullptr, *m_loadingIcon = nullptr, *m_toggle = nullptr;
    Sprite *m_resourceOff = nullptr, *m_allianceOff = nullptr;
    bool m_isMenuMoving = false, m_showsMembers = true, m_isServerButtonReady = true, m_isLeaving = false;
    MinimapInfo m_info;
};

}
