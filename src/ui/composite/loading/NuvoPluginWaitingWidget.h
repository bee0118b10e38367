#pragma once

#include "platform/Export.h"

#include <QWidget>

#include <memory>

// The contents of a loading page: a skeleton below a thin progress bar or, after a failure, a message with a
// button to try again. The host emits downloadProgress(), calls onCreateWidgetFailed() and handles
// retryDownload().
class CORVANE_EXPORT NuvoPluginWaitingWidget : public QWidget
{
    Q_OBJECT

public:
    // If skeletonName is empty, no skeleton is shown.
    NuvoPluginWaitingWidget(QWidget* parent, const QString& skeletonName, bool showProgress);
    explicit NuvoPluginWaitingWidget(QWidget* parent, bool showProgress = false);
    ~NuvoPluginWaitingWidget() override;

    void setVisible(bool visible) override;
    // Shows that the page couldn't be loaded. Can be called before the widget is shown.
    void onCreateWidgetFailed();
    void resetColor();

Q_SIGNALS:
    void retryDownload();
    // Emitted by the host with the progress from 0 to 1.
    void downloadProgress(double progress);
    void closeBtnClicked();

public Q_SLOTS:
    virtual void onDownloadFailed();

protected:
    virtual void initLayout();
    virtual void setupUI();
    virtual void ensureContent();
    // Creates the skeleton. `name` is one that NuvoSkeletonWaitingWidget accepts.
    void ensureSkeleton(const QString& name);

protected Q_SLOTS:
    void onRetryDownload();
    void onRetryDownloadLater();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
