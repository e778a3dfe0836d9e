#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/world/tiles/BaseTileInfo.h"

namespace game {

class CCLabelZD;

/// Dialog that sets the name and type of a favourite tile, new or existing.
class AddFavorite : public BaseTileInfo {
public:
    using BaseTileInfo::BaseTileInfo;
    /// Creates the dialog for a tile. `kingdom` is needed when editing a favourite outside the kingdom that the map shows.
    static AddFavorite* create(unsigned index, const std::string& name, int type, bool isEdit, int kingdom = 0);
    bool init(const std::string& name, int type, bool isEdit, int kingdom);
    void clickIcon(int type);

private:
    using BaseTileInfo::init;
    void bindLayout(LayoutBinder& layout) override;
    void keyPressedBtnOk(Object* sender, ControlEvent event);

    std::string m_name;
    int m_type = 0, m_kingdom = 0;
    bool m_isEdit = false;
    CCSafeObject<CCLabelZD> m_location, m_choLabel, m_titleNew;
    CCSafeObject<EditBox> m_editBox;
    std::vector<CCSafeObject<Node>> m_icons;
    CCSafeObject<Node> m_selectSprite;
    CCSafeObject<Button> m_btnOk;
};

}
