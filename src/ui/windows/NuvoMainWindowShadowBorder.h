#pragma once

#include "ui/windows/NuvoShadowBorder.h"

// The shadow window of a main window. It waits until that has shown once.
class CORVANE_EXPORT NuvoMainWindowShadowBorder : public NuvoShadowBorder
{
    Q_OBJECT

public:
    NuvoMainWindowShadowBorder(QWidget* host, QWidget* parent);

protected:
    void processOnHostFirstShown() override;
    bool isNeedHide() const override;

private Q_SLOTS:
    void onHostMainWinFirstShown();
};
