#include "PayDialog.h"

#include "ui/draw/Scaling.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

QObject* PayDialog::run()
{
    auto* const dialog =
        new KxLumioUnifyPayDlg(m_parent, m_size.width(), m_size.height(), m_isModal, m_mode != 0, 0);
    dialog->showWindow(m_url);
    // The purchase page defines its own size. For other pages, the caller sets it.
    if (!m_size.isEmpty()) {
        QRect place(QPoint(), Scaling::dpiScaledSize(m_size).boundedTo(dialog->size()));
        place.moveCenter(dialog->geometry().center());
        dialog->setGeometry(place);
    }
    delete this;
    return dialog;
}
