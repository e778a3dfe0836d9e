#pragma once

#include <string>
#include <vector>

#include "Classes/view/popup/world/tiles/BaseTileInfo.h"

namespace game {

class CCLabelZD;

/// Names a tile and picks its kind before it becomes a favourite, or changes one.
class AddFavorite : public BaseTileInfo {
public:
    using BaseTileInfo::BaseTileInfo;
    /// A favourite that is edited may lie in another kingdom than the one on view.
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
