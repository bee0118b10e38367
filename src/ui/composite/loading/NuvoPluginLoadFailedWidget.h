#pragma once

#include "platform/Export.h"

#include <QWidget>

// Replaces a skeleton when its page couldn't be loaded. The user can try again.
class CORVANE_EXPORT NuvoPluginLoadFailedWidget : public QWidget
{
    Q_OBJECT

public:
    // If `text` is empty, the widget says that online resources couldn't be loaded.
    explicit NuvoPluginLoadFailedWidget(QWidget* parent = nullptr, const QString& text = QString());
    ~NuvoPluginLoadFailedWidget() override;

Q_SIGNALS:
    void retryDownload();

protected:
    void showEvent(QShowEvent* event) override;

private:
    void initUi(const QString& text);
};
