#pragma once

#include "ui/controls/NuvoWidget.h"

#include <memory>

// Shown while a web view that was kept ready comes up: a ring, once that takes a while.
class CORVANE_EXPORT KCefCacheLoadingWidget : public NuvoWidget
{
    Q_OBJECT

public:
    // The name decides about the background. The ring begins where another one's sweep has got to.
    KCefCacheLoadingWidget(QWidget* parent, const QString& name, double roamingProgress, bool delayPlay,
                           bool hasCloseButton);
    ~KCefCacheLoadingWidget() override;

    void setDelayPlay(bool isDelayed);
    // False without a ring.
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
