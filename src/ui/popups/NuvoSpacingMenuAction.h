#pragma once

#include "ui/popups/NuvoStaticMenuAction.h"

class QLabel;

// A gap between menu items.
class CORVANE_EXPORT NuvoSpacingMenuAction : public NuvoStaticMenuAction
{
    Q_OBJECT

public:
    // Expects the distance between the neighbouring items in screen pixels, or -1 for the default.
    NuvoSpacingMenuAction(QWidget* parent, int spacing);
    ~NuvoSpacingMenuAction() override;

    // Returns the height of the gap without the neighbouring items' margins.
    unsigned int spacing() const;
    void setSpacing(unsigned int spacing);

private:
    QLabel* m_label = nullptr;
};
