/*
 * Declares the dialog for clearing land as a `BuildingJobView` whose overrides supply the job, the
 * wording and the start action.
 */
#pragma once

#include "Classes/view/popup/city/BuildingJobView.h"

namespace game {

class RowList;

/// Dialog with the requirements for clearing a block of wild land, and the button that clears it.
class TileOpenView : public BuildingJobView {
public:
    static TileOpenView* create(int blockId);
    bool init(int blockId);
    std::function<void()> getReopening() const override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    Words words() const override;
    BuildingJob findJob() const override;
    // Returns true only if the clearing has started, in which case the dialog has closed itself.
    bool start(int gold, bool goldPaysShortfall) override;
    void updateInfo(Object* object = nullptr) override;
    const char* closingNews() const override { return "msg_tileopen_close"; }
    void onClickCloseBtn(Object* sender, ControlEvent event);

    // The block's number, from which `findJob` looks up the job anew each time.
    int m_id = 0;
    CCSafeObject<Node> m_touchNode, m_panel, m_detailNode, m_infoList;
    CCSafeObject<CCLabelZD> m_nameLabel, m_nextMsgLabel, m_unlockRequireLabel;
    // Created in `init` and refilled by each `updateInfo`.
    CCSafeObject<RowList> m_list;
};

}
