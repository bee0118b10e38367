#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// Shown while a plug-in's page loads: its skeleton below a thin progress bar, and when that fails a message
// with a button to try again. The host emits downloadProgress, calls onCreateWidgetFailed and hears
// retryDownload.
class CORVANE_EXPORT NuvoPluginWaitingWidget : public QWidget
{
    Q_OBJECT

public:
    // The name is that of a skeleton; without one there is none.
    NuvoPluginWaitingWidget(QWidget* parent, const QString& skeletonName, bool showProgress);
    explicit NuvoPluginWaitingWidget(QWidget* parent, bool showProgress = false);
    ~NuvoPluginWaitingWidget() override;

    void setVisible(bool visible) override;
    // Also before the page is first seen.
    void onCreateWidgetFailed();
    void resetColor();

Q_SIGNALS:
    void retryDownload();
    // From 0 to 1.
    void downloadProgress(double progress);
    void closeBtnClicked();

public Q_SLOTS:
    virtual void onDownloadFailed();

protected:
    virtual void initLayout();
    virtual void setupUI();
    virtual void ensureContent();
    // As NuvoSkeletonWaitingWidget knows the name.
    void ensureSkeleton(const QString& name);

protected Q_SLOTS:
    void onRetryDownload();
    void onRetryDownloadLater();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
