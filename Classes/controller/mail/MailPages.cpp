#include "Classes/controller/mail/MailPages.h"

#include "Classes/Ext/values.h"

namespace game {

void MailPages::came(int page, int brought, int here, int elsewhere) {
    m_lastBrought = brought;
    // Either is too high at times: the first when mails went while the page was on its way, the second when pages overlap.
    if (brought) m_leftOut = std::min(wholeNumber((page + 1.0) * size - here), minus(m_leftOut + size, brought - elsewhere));
}

void MailPages::renewed(int known, int here) {
    if (known) return;
    // So many have come that some may lie between these and the others.
    m_leftOut = size - here;
    m_lastBrought = size;
}

}
