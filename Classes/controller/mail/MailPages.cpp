#include "Classes/controller/mail/MailPages.h"

#include "Classes/Ext/values.h"

namespace game {

void MailPages::came(int page, int brought, int here, int elsewhere) {
    m_lastBrought = brought;
    // Estimate in two ways how many mails of the fetched pages the client lacks, and use the lower number. The first estimate is too high
    // if mails were deleted while the page was requested, the second if pages overlap.
    if (brought) m_leftOut = std::min(wholeNumber((page + 1.0) * size - here), minus(m_leftOut + size, brought - elsewhere));
}

void MailPages::renewed(int known, int here) {
    if (known) return;
    // All mails on the first page are new, so the second page may contain more new ones: make it the next page to request.
    m_leftOut = size - here;
    m_lastBrought = size;
}

}
