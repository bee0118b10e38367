#include "PayDialog.h"

#include "AccountDialogs.h"

QObject* PayDialog::run()
{
    QObject* const dialog = accountdialogs::showPayDialog(m_url, m_size, m_isModal, m_mode != 0, m_parent);
    delete this;
    return dialog;
}
