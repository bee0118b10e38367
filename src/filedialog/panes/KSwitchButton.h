#pragma once

#include "ui/composite/navigation/NuvoSegmentedController.h"

// A row of texts, of which one is chosen: which kinds of files a list shows.
class CORVANE_EXPORT KSwitchButton : public NuvoSegmentedController
{
    Q_OBJECT

public:
    explicit KSwitchButton(QWidget* parent = nullptr);

    bool addItem(const QString& text);

Q_SIGNALS:
    // The person has chosen another one.
    void switched(int index);

protected Q_SLOTS:
    void onButtonItemClicked() override;
};
