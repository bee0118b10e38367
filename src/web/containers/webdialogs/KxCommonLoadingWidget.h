#pragma once

#include "platform/Export.h"

#include <QWidget>

class QLabel;

// Plays an animation in the middle of an empty area, while something loads.
class CORVANE_EXPORT KxCommonLoadingWidget : public QWidget
{
public:
    KxCommonLoadingWidget(QWidget* parent, const QString& movieFile);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QLabel* const m_label;
};
