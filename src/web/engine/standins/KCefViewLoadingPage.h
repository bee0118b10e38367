#pragma once

#include "ui/controls/NuvoWidget.h"

#include <memory>

// Covers a page while it loads, with a spinner. After startWaiting() the spinner appears with a delay, which
// the configuration centre sets.
class CORVANE_EXPORT KCefViewLoadingPage : public NuvoWidget
{
    Q_OBJECT

public:
    // Creates the page. The types are those of NuvoWaitingWidget; waitingSize is in design pixels.
    KCefViewLoadingPage(QWidget* parent, int waitingSizeType, int waitingBgType, const QString& waitingText,
                        const QSize& waitingSize);
    ~KCefViewLoadingPage() override;

    // Delays the spinner each time this page is shown.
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
