#include "PayDialog.h"

#include "AccountDialogs.h"

QObject* PayDialog::run()
{
    const auto show = accountdialogs::function<accountdialogs::ShowPayDialog>("corvane_showPayDialog");
    QObject* const dialog = show ? show(m_url, m_size, m_isModal, m_mode != 0, m_parent) : nullptr;
    delete this;
    return dialog;
}
