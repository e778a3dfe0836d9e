#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class EnemyInfo;
class TitleCell;

/// All that the watchtower can tell of one march: who leads it, from where, when it comes and with which soldiers.
class NewEnemyInfoMoreView : public PopupBaseView, public LayoutOwner {
public:
    static NewEnemyInfoMoreView* create(const std::string& uid, int buildingId, int type) {
        return initialised(new NewEnemyInfoMoreView, uid, buildingId, type);
    }
    bool init(const std::string& uid, int buildingId, int type);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    /// Whether the building's level lists this item of information.
    static bool isContains(const std::string& item, int buildingId);
    /// Null once the march is no longer on the list.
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
    /// A tap on the area leads to the tile.
    void showPlace(Node* area, CCLabelZD* label, const std::string& text, int tile);
    void onGoHomeClick(Object* sender, ControlEvent event);
    void sendFriendHome(const EnemyInfo& friendly);
    void ignore(EnemyInfo& enemy);

    std::string m_uid;
    int m_buildingId = 0, m_type = 0;
    /// How far the sections reach down.
    float m_height = 0;
    /// By how much the numbers are off while they are not known exactly.
    float m_factor = 0;
    CCSafeObject<Node> m_infoList, m_picContainer, m_coordTextNode, m_coordTextNode2, m_progress, m_statusFlgBar, m_downNode, m_sections;
    CCSafeObject<Label> m_nameText;
    CCSafeObject<CCLabelZD> m_stateText, m_coordText, m_coordText2, m_progressText, m_labEnemyLv, m_adviceText;
    CCSafeObject<Button> m_goHomeBtn;
};

}
