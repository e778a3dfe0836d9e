#include "Classes/controller/mail/MailPages.h"

#include "Classes/Ext/values.h"

namespace game {

void MailPages::came(int page, int brought, int here, int elsewhere) {
    m_lastBrought = brought;
    // There are two ways to estimate how many mails of the fetched pages the client lacks. The first result is too high if mails were
    // deleted during the request, the second one if pages overlap. So use the lower one.
    if (brought) m_leftOut = std::min(wholeNumber((page + 1.0) * size - here), minus(m_leftOut + size, brought - elsewhere));
}

void MailPages::renewed(int known, int here) {
    if (known) return;
    // All mails on the first page are new, so the second page may contain more new ones: make it the next page to request.
    m_leftOut = size - here;
    m_lastBrought = size;
}

}
