#pragma once

#include "ui/windows/NuvoShadowBorder.h"

// A shadow window of a main window. It stays hidden until the main window has first been shown.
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
