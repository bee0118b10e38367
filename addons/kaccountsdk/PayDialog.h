#pragma once

#include "services/account/AccountInterfaces.h"

#include <QPointer>
#include <QSize>
#include <QWidget>

// Stores the settings of a purchase dialog, and deletes itself when the dialog is shown.
class PayDialog final : public kacctoutsdk::IUnifiedPayDialog
{
public:
    // Sets the mode. In all modes except 0, the dialog has a close button.
    void setMode(int mode) override { m_mode = mode; }
    void setModal(bool isModal) override { m_isModal = isModal; }
    void setParent(QWidget* parent) override { m_parent = parent; }
    void setSize(const QSize& size) override { m_size = size; }
    void setUrl(const QString& url) override { m_url = url; }
    // Shows the dialog and returns it. It is a KxLumioUnifyPayDlg, or null if the dialogs aren't installed.
    QObject* run() override;

private:
    ~PayDialog() = default;

    int m_mode = 0;
    bool m_isModal = true;
    QPointer<QWidget> m_parent;
    QSize m_size;
    QString m_url;
};
