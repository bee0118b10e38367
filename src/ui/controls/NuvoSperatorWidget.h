/*
 * Declares a widget that keeps only the orientation, margins and thickness of a separator and
 * hands the drawing to the style through an option that subclasses can extend.
 */
#pragma once

#include "platform/Export.h"

#include <QMargins>
#include <QWidget>

class KStyleOptionLiteSeprarator;

// A separator that the application's style draws.
class CORVANE_EXPORT NuvoSperatorWidget : public QWidget
{
    Q_OBJECT

public:
    NuvoSperatorWidget(QWidget* parent, Qt::Orientation orientation);
    ~NuvoSperatorWidget() override;

    void setOrientation(Qt::Orientation orientation);
    void setThinMode(bool thin);

    QSize sizeHint() const override;

Q_SIGNALS:
    void hoverStateChanged();

protected:
    virtual void initStyleOption(KStyleOptionLiteSeprarator* option) const;

    void enterEvent(QEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    // Scaled once in the constructor and fixed for the widget's lifetime.
    const QMargins m_margins;
    Qt::Orientation m_orientation;
    bool m_isThin = false;
};
