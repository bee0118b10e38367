#pragma once

#include "ui/controls/NuvoScrollBar.h"

#include <QPointer>

class NuvoComboBoxPopup;

// A scroll bar that floats over the items of a combo box, inside the popup's border.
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
