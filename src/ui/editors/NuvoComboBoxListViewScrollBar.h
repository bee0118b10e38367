#pragma once

#include "ui/controls/NuvoScrollBar.h"

#include <QPointer>

class NuvoComboBoxPopup;

// Floats over the items of a combo box, inside the border of the popup.
class NuvoComboBoxListViewScrollBar : public NuvoScrollBar
{
public:
    explicit NuvoComboBoxListViewScrollBar(QWidget* parent);

    QRect actualRect(const QRect& rect) override;

private:
    NuvoComboBoxPopup* popup() const;
    void updateThemeClass();

    mutable QPointer<NuvoComboBoxPopup> m_popup;
};
