#include "Classes/controller/mail/MailPages.h"

#include "Classes/Ext/values.h"

namespace game {

void MailPages::came(int page, int brought, int here, int elsewhere) {
    m_lastBrought = brought;
    // Both estimates can be too high, so use the lower one. The first is too high if mails were deleted while the page was requested, the
    // second if pages overlap.
    if (brought) m_leftOut = std::min(wholeNumber((page + 1.0) * size - here), minus(m_leftOut + size, brought - elsewhere));
}

void MailPages::renewed(int known, int here) {
    if (known) return;
    // The whole first page is new, so there may be more new mails between this page and the mails fetched earlier.
    m_leftOut = size - here;
    m_lastBrought = size;
}

}
