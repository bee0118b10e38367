/*
 * Declares the button whose size hints and style option differ from NuvoButton's, with ST_Large as
 * the size type if none is given.
 */
#pragma once

#include "ui/controls/NuvoButton.h"

// A button of NuvoContentDlg.
class CORVANE_EXPORT NuvoContentDlgButton : public NuvoButton
{
public:
    explicit NuvoContentDlgButton(QWidget* parent = nullptr,
                                  NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void initStyleOption(KStyleOptionLiteButton& option) const override;
};
