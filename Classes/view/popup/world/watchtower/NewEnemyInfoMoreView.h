#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class EnemyInfo;
class TitleCell;

/// The watchtower's details about one march: leader, origin, arrival time and soldiers.
class NewEnemyInfoMoreView : public LayoutPopup {
public:
    static NewEnemyInfoMoreView* create(const std::string& uid, int buildingId, int type) {
        return initialised(new NewEnemyInfoMoreView, uid, buildingId, type);
    }
    bool init(const std::string& uid, int buildingId, int type);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    /// Returns whether the watchtower reveals this item of information at its present level. `item` is the number of a `warnings::Item`, as
    /// text.
    static bool isContains(const std::string& item, int buildingId);
    /// Returns the record of the march; null if the march is no longer in the watchtower's list.
    EnemyInfo* getEnemyInfo() const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void prepareButton(const EnemyInfo& enemy);
    void addSections(const EnemyInfo& enemy);
    TitleCell* addTitleCell(const std::string& title, const std::string& subtitle);
    void addMarchInfo(const EnemyInfo& enemy);
    void addResourceInfo(const EnemyInfo& enemy);
    void addArmyInfo(const EnemyInfo& enemy);
    float addArmyRows(const std::vector<Dictionary*>& entries);
    void showCountdown(const EnemyInfo& enemy);
    /// Shows the coordinates of a tile. A tap on `area` closes the page and shows the tile on the map.
    void showPlace(Node* area, CCLabelZD* label, const std::string& text, int tile);
    void onGoHomeClick(Object* sender, ControlEvent event);
    void sendFriendHome(const EnemyInfo& friendly);
    void ignore(EnemyInfo& enemy);

    std::string m_uid;
    int m_buildingId = 0, m_type = 0;
    /// The total height of the sections.
    float m_height = 0;
    /// The relative error of the displayed numbers while the exact ones are unknown.
    float m_factor = 0;
    CCSafeObject<Node> m_infoList, m_picContainer, m_coordTextNode, m_coordTextNode2, m_progress, m_statusFlgBar, m_downNode, m_sections;
    CCSafeObject<Label> m_nameText;
    CCSafeObject<CCLabelZD> m_stateText, m_coordText, m_coordText2, m_progressText, m_labEnemyLv, m_adviceText;
    CCSafeObject<Button> m_goHomeBtn;
};

}
