#pragma once

#include "ui/controls/NuvoButton.h"

// A button of the content dialog. It looks finished also under a style that knows no sizes for it.
class CORVANE_EXPORT NuvoContentDlgButton : public NuvoButton
{
public:
    explicit NuvoContentDlgButton(QWidget* parent = nullptr,
                                  NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void updateContentsMargins() override;
};
