#pragma once

#include "ui/controls/NuvoWidget.h"

#include <memory>

// Covers a web view from the pool while it gets ready. Shows a progress ring if that takes some time.
class CORVANE_EXPORT KCefCacheLoadingWidget : public NuvoWidget
{
    Q_OBJECT

public:
    // Creates the widget. `name` determines the background colour. The ring's animation starts at
    // roamingProgress, so that it can continue the animation of another ring.
    KCefCacheLoadingWidget(QWidget* parent, const QString& name, double roamingProgress, bool delayPlay,
                           bool hasCloseButton);
    ~KCefCacheLoadingWidget() override;

    void setDelayPlay(bool isDelayed);
    // Sets `progress` to the current position of the ring's animation. Returns false if there is no ring.
    bool roamingProgress(double& progress) const;

public Q_SLOTS:
    void resetBaseColor();

Q_SIGNALS:
    void closeBtnClicked();

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

private Q_SLOTS:
    void onStartPlay();

private:
    void setLoadingPageState(bool isLoading);
    void initUi(double roamingProgress, bool hasCloseButton);

    struct Private;
    const std::unique_ptr<Private> d;
};
