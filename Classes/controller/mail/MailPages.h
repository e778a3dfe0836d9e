#pragma once

#include <algorithm>

namespace game {

/// Tracks how much of a tab of the inbox has been fetched. The server counts its pages from the newest mail, so every mail that arrives or
/// is deleted shifts them. The server may also omit mails from a page.
class MailPages {
public:
    static constexpr int size = 10;

    /// Returns the page to request next; `here` is the number of the tab's mails on the client. The page may repeat mails, but none is
    /// skipped.
    int next(int here) const { return std::max(0, here + m_leftOut) / size; }
    /// Records a received page of `brought` mails. `here` is the number of the tab's mails now on the client; `elsewhere` is the number of
    /// mails on the page that the client lists in another tab.
    void came(int page, int brought, int here, int elsewhere = 0);
    /// Records that the first page was requested again and that the client already had `known` of its mails. `here` is the number of the
    /// tab's mails now on the client.
    void renewed(int known, int here);

    bool hasMore() const { return m_lastBrought > 0; }
    /// True if the latest page was neither full nor empty. The tab may have more mails then: only an empty page marks its end.
    bool isInDoubt() const { return hasMore() && m_lastBrought < size; }

private:
    /// How many places on the fetched pages have no mail in this tab on the client. The server may omit mails, and the client may list some
    /// in another tab.
    int m_leftOut = 0;
    int m_lastBrought = size;
};

}
