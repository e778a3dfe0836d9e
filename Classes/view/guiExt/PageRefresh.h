#pragma once

#include <vector>

#include "Classes/net/RequestInterval.h"

namespace game {

class PopupBaseView;

/// Repeats the server request of a page when one of certain notifications arrives, because only the server knows the new data in full.
/// Several notifications in a short time cause only one request. A page that another page covers sends its request when it returns.
class PageRefresh : public Node {
public:
    static void addTo(PopupBaseView* page, std::vector<const char*> names);
    void onEnter() override;

private:
    void askSoon(Object*);
    void ask(float);

    RequestInterval m_interval;
};

}
