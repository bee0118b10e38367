#pragma once

#include "ui/controls/NuvoWidget.h"

#include <memory>

// Shown while a page loads: a spinner, from the start or only once loading takes a while. How long a while is
// stands in the configuration centre.
class CORVANE_EXPORT KCefViewLoadingPage : public NuvoWidget
{
    Q_OBJECT

public:
    // The types are those of NuvoWaitingWidget; the size is one of the design.
    KCefViewLoadingPage(QWidget* parent, int waitingSizeType, int waitingBgType, const QString& waitingText,
                        const QSize& waitingSize);
    ~KCefViewLoadingPage() override;

    // From now on the spinner waits for a while each time the page is shown.
    void startWaiting();

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private Q_SLOTS:
    void onStartPlay();

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
