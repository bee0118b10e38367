#pragma once

#include "ui/windows/NuvoShadowBorder.h"

namespace corvane {

class KxCommonWebDlgCloseButton;

} // namespace corvane

// The shadow around a web dialog, and its close button. The button is inside the dialog, above the page,
// because not every desktop shows shadows.
class CORVANE_EXPORT KxCommonWebShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    KxCommonWebShadowBorder(QWidget* host, bool needResize, int thickness);

    // Returns the close button, or null if ensureCloseButton() hasn't been called.
    corvane::KxCommonWebDlgCloseButton* closeButton() const { return m_closeButton; }
    // Returns the close button. The first call creates and shows it.
    corvane::KxCommonWebDlgCloseButton* ensureCloseButton();
    // Moves the close button to the upper right corner of the page, which is given in the host's coordinates.
    virtual void moveCloseButton(const QRect& page);
    // Raises the close button above other widgets.
    void raiseCloseButton();

Q_SIGNALS:
    void closeClicked();

protected:
    QRect rectFromHost(const QRect& host) override;
    bool ingoreShadowClose() const override;

private:
    corvane::KxCommonWebDlgCloseButton* m_closeButton = nullptr;
};
