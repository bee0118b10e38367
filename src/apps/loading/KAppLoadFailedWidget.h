#pragma once

#include "apps/loading/AppPanel.h"

// A short message that an app couldn't be loaded.
class CORVANE_EXPORT KAppLoadFailedWidget : public AppPanel
{
    Q_OBJECT

public:
    explicit KAppLoadFailedWidget(QWidget* parent = nullptr);
    ~KAppLoadFailedWidget() override;

protected:
    void initUI();
    NuvoLabel* label() const;

private:
    NuvoLabel* m_label = nullptr;
};
