#pragma once

#include "platform/Export.h"
#include "ui/composite/loading/KAbstractLitePluginLoadItf.h"

#include <QWidget>

#include <memory>

class NuvoPluginWaitingWidget;

// The loading page of a plug-in or an app, which shows progress and failure. It contains the skeleton that is
// registered for the app's ID, or else a plain one.
class CORVANE_EXPORT NuvoPluginLoadWidget : public QWidget, public KAbstractLitePluginLoadItf
{
    Q_OBJECT
    Q_PROPERTY(QString appId READ appId WRITE setAppId)

public:
    explicit NuvoPluginLoadWidget(QWidget* parent = nullptr);
    ~NuvoPluginLoadWidget() override;

    QString appId() const;
    void setAppId(const QString& id);

    void setVisible(bool visible) override;
    void onLoadProgress(double progress) override;
    void onLoadFailed() override;
    void onCreateWidgetFailed() override;

Q_SIGNALS:
    void downloadProgress(double progress);
    void retryDownload();
    void downloadFailed();
    void createWidgetFailed();
    void closeBtnClicked();

protected:
    virtual void setupUI();
    // Creates the contents. Called once. Derived classes can create a child widget and pass it to
    // setContentWidget().
    virtual void ensureContent();
    void setContentWidget(NuvoPluginWaitingWidget* content);
    NuvoPluginWaitingWidget* contentWidget() const;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
