#pragma once

#include "ui/composite/navigation/NuvoSegmentedController.h"

// A row of texts, of which the user chooses one.
class CORVANE_EXPORT KSwitchButton : public NuvoSegmentedController
{
    Q_OBJECT

public:
    explicit KSwitchButton(QWidget* parent = nullptr);

    bool addItem(const QString& text);

Q_SIGNALS:
    // Emitted when the user chooses another text.
    void switched(int index);

protected Q_SLOTS:
    void onButtonItemClicked() override;
};
