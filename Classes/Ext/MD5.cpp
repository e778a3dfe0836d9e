#include "Classes/Ext/MD5.h"

#include <glib.h>

#include <memory>

namespace game {

MD5::MD5(const std::string& text) {
    std::unique_ptr<char, decltype(&g_free)> digits(
        g_compute_checksum_for_data(G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(text.data()), text.size()), &g_free);
    m_digits = digits.get();
}

}
