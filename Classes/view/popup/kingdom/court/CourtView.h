#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class OfficeTile;

/// Base class of the pages about a court: a list of eight officers and eight servants.
class CourtView : public LayoutPopup {
public:
    void refreshView();

protected:
    using MakeTile = std::function<OfficeTile*(OfficeInfo*)>;
    struct Seating {
        const char* layout;
        int columns;
        float columnWidth;
    };
    static constexpr Seating ownSeating{"CourtBlocks", 3, 185}, foreignSeating{"ForeignCourtBlocks", 4, 154};

    /// Stretches the area to the window's height and fills it with the offices.
    void showCourt(Node* area, const MakeTile& officer, const MakeTile& servant, const Seating& seating = ownSeating);
    /// Shows the offices with the usual tiles for officers and servants.
    void showCourt(Node* area, bool isOwnCourt);
    void showCaptions(const std::string& officers, const std::string& servants);
    static std::string kingsLine(const OfficeInfo& king);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_officialsTxt1, m_officialsTxt2;
    CCSafeObject<Node> m_oNode, m_sNode;
    Court m_court;

private:
    void addTile(Node* block, OfficeTile* tile, int seat, const Seating& seating);

    std::vector<CCSafeObject<OfficeTile>> m_tiles;
};

}
