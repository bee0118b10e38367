#pragma once

#include "ui/popups/NuvoStaticMenuAction.h"

class QLabel;

// A gap between items of a menu.
class CORVANE_EXPORT NuvoSpacingMenuAction : public NuvoStaticMenuAction
{
    Q_OBJECT

public:
    // The distance between the items beside it, in pixels of the screen; -1 for the usual one.
    NuvoSpacingMenuAction(QWidget* parent, int spacing);
    ~NuvoSpacingMenuAction() override;

    // Of the gap alone, without the margins of the items beside it.
    unsigned int spacing() const;
    void setSpacing(unsigned int spacing);

private:
    QLabel* m_label = nullptr;
};
