#pragma once

#include <vector>

#include "Classes/net/QuestionPause.h"

namespace game {

class PopupBaseView;

/// Lets an open page ask its question anew when it hears of something that only the server can tell in full: soon, and once
/// for many news.
class NewsQuestion : public Node {
public:
    static void addTo(PopupBaseView* page, std::vector<const char*> news);
    void onEnter() override;
    void onExit() override;

private:
    void askSoon(Object*);
    void ask(float);

    std::vector<const char*> m_news;
    QuestionPause m_pause;
};

}
