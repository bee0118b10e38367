#pragma once

#include "core/kuiutil.h"
#include "ui/editors/NuvoSliderGroup.h"
#include "ui/editors/NuvoSpinEditor.h"

#include <QPointer>

// Shared by the sources of NuvoSliderGroup only.
class NuvoSliderGroup::Private
{
public:
    void place(QBoxLayout* layout, QWidget* widget, bool isFirst, Qt::Alignment alignment);
    void setSpacing(int spacing);
    QString valueText(ValueDisplay display) const;
    int widestText(const QWidget* widget, ValueDisplay display) const;
    NuvoButton* addButton(NuvoSliderGroup* group, NuvoButton*& button, int type, ValueDisplay display,
                          const QString& themeClass);
    void updateValidator();
    void apply(double newValue);

    QBoxLayout* layout = nullptr;
    // The step buttons are next to the slider.
    QBoxLayout* sliderLayout = nullptr;
    NuvoSlider* slider = nullptr;
    NuvoLabel* label = nullptr;
    NuvoLineEditor* editor = nullptr;
    const QValidator* validator = nullptr; // the group's own
    QPointer<NuvoSpinEditor> spinBox;      // may be the caller's
    NuvoPopupWidget* popup = nullptr;
    NuvoButton* plusButton = nullptr;
    NuvoButton* minusButton = nullptr;
    ValueDisplay labelDisplay = ShowPercentage;
    ValueDisplay editorDisplay = ShowPercentage;
    ValueDisplay popupDisplay = ShowPercentage;
    bool showsToolTip = false;
    double value = 0;
    QString editorText; // that shows the value
    // While what the user changed is applied.
    kuiutil::Flag isSyncing;
};
