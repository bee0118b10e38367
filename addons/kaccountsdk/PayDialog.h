#pragma once

#include "services/account/AccountInterfaces.h"

#include <QPointer>
#include <QSize>
#include <QWidget>

// What is wanted of a purchase dialog, until it is shown. It deletes itself then.
class PayDialog final : public kacctoutsdk::IUnifiedPayDialog
{
public:
    // Others than 0 have a close button.
    void setMode(int mode) override { m_mode = mode; }
    void setModal(bool isModal) override { m_isModal = isModal; }
    void setParent(QWidget* parent) override { m_parent = parent; }
    void setSize(const QSize& size) override { m_size = size; }
    void setUrl(const QString& url) override { m_url = url; }
    // Answers the dialog, a KxLumioUnifyPayDlg.
    QObject* run() override;

private:
    ~PayDialog() = default;

    int m_mode = 0;
    bool m_isModal = true;
    QPointer<QWidget> m_parent;
    QSize m_size;
    QString m_url;
};
