#pragma once

#include "ui/windows/NuvoShadowBorder.h"

namespace corvane {

class KxCommonWebDlgCloseButton;

} // namespace corvane

// The shadow around a web dialog, and its close button. The button lies in the dialog's own corner, above the
// page: shadows aren't there on every desktop.
class CORVANE_EXPORT KxCommonWebShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    KxCommonWebShadowBorder(QWidget* host, bool needResize, int thickness);

    // Null until it was needed.
    corvane::KxCommonWebDlgCloseButton* closeButton() const { return m_closeButton; }
    // Makes it and shows it, the first time.
    corvane::KxCommonWebDlgCloseButton* ensureCloseButton();
    // Into the upper right corner of the page, wherever that lies in the host.
    virtual void moveCloseButton(const QRect& page);
    // Above what has come to lie over it.
    void raiseCloseButton();

Q_SIGNALS:
    void closeClicked();

protected:
    QRect rectFromHost(const QRect& host) override;
    bool ingoreShadowClose() const override;

private:
    corvane::KxCommonWebDlgCloseButton* m_closeButton = nullptr;
};
