#pragma once

#include "platform/Export.h"

#include <QWidget>

class QLabel;

// An empty area with an animation in the centre, shown while something loads.
class CORVANE_EXPORT KxCommonLoadingWidget : public QWidget
{
public:
    KxCommonLoadingWidget(QWidget* parent, const QString& movieFile);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QLabel* const m_label;
};
