#pragma once

#include "platform/Export.h"

#include <QWidget>

// Takes a skeleton's place when the page couldn't be loaded: says so and offers to try again.
class CORVANE_EXPORT NuvoPluginLoadFailedWidget : public QWidget
{
    Q_OBJECT

public:
    // Without a text it says that online resources couldn't be loaded.
    explicit NuvoPluginLoadFailedWidget(QWidget* parent = nullptr, const QString& text = QString());
    ~NuvoPluginLoadFailedWidget() override;

Q_SIGNALS:
    void retryDownload();

private:
    void initUi(const QString& text);
};
