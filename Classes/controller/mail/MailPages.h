#pragma once

#include <algorithm>

namespace game {

/// How far a tab of the inbox has been fetched. The server counts its pages from the newest mail, so all mails that come or go move
/// them; and it may leave a mail out of a page.
class MailPages {
public:
    static constexpr int size = 10;

    /// The page to ask for next, while so many of the tab's mails are here. It may repeat some, but skips none.
    int next(int here) const { return std::max(0, here + m_leftOut) / size; }
    /// A page has brought so many, and with them so many of the tab's mails are here. The others, which the client lists elsewhere,
    /// keep their places on the page all the same.
    void came(int page, int brought, int here, int elsewhere = 0);
    /// The first page was asked for again, and so many of its mails were here already.
    void renewed(int known, int here);

    bool hasMore() const { return m_lastBrought > 0; }
    /// The last page was short, and only an empty one tells for certain that no more follow.
    bool isInDoubt() const { return hasMore() && m_lastBrought < size; }

private:
    /// Places on the pages so far whose mails are not here.
    int m_leftOut = 0;
    int m_lastBrought = size;
};

}
