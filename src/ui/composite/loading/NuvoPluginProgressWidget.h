#pragma once

#include "platform/Export.h"

#include <QWidget>

// The thin progress bar above a loading page.
class CORVANE_EXPORT NuvoPluginProgressWidget : public QWidget
{
    Q_OBJECT

public:
    explicit NuvoPluginProgressWidget(QWidget* parent = nullptr);
    ~NuvoPluginProgressWidget() override;

    void resetProgress();

public Q_SLOTS:
    // Sets the progress from 0 to 1.
    void onDownloadProgress(double progress);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    double m_progress = 0;
};
