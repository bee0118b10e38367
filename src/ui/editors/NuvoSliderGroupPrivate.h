#pragma once

#include "core/kuiutil.h"
#include "ui/editors/NuvoSliderGroup.h"
#include "ui/editors/NuvoSpinEditor.h"

#include <QPointer>

// Private members of NuvoSliderGroup, shared by its source files.
class NuvoSliderGroup::Private
{
public:
    void place(QBoxLayout* layout, QWidget* widget, bool isFirst, Qt::Alignment alignment);
    void setSpacing(int spacing);
    QString valueText(ValueDisplay display) const;
    int widestText(const QWidget* widget, ValueDisplay display) const;
    NuvoButton* addButton(NuvoSliderGroup* group, NuvoButton*& button, int type, ValueDisplay display,
                          PosDisplay position, const QString& themeClass);
    void updateValidator();
    void apply(double newValue);

    QBoxLayout* layout = nullptr;
    // Contains the slider and, next to it, the step buttons.
    QBoxLayout* sliderLayout = nullptr;
    NuvoSlider* slider = nullptr;
    NuvoLabel* label = nullptr;
    NuvoLineEditor* editor = nullptr;
    const QValidator* validator = nullptr; // owned by the group
    QPointer<NuvoSpinEditor> spinBox;      // may be owned by the caller
    NuvoPopupWidget* popup = nullptr;
    NuvoButton* plusButton = nullptr;
    NuvoButton* minusButton = nullptr;
    ValueDisplay labelDisplay = ShowPercentage;
    ValueDisplay editorDisplay = ShowPercentage;
    ValueDisplay popupDisplay = ShowPercentage;
    bool showsToolTip = false;
    double value = 0;
    QString editorText; // the text for the present value
    // Set while a change made by the user is applied.
    kuiutil::Flag isSyncing;
};
