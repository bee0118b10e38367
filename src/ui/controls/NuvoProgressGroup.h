#pragma once

#include "platform/Export.h"

#include <QWidget>

// A progress indicator with its usual companion beside or below it. The parts are made when they are
// needed, at the latest before it shows first.
class CORVANE_EXPORT NuvoProgressGroup : public QWidget
{
    Q_OBJECT

public:
    enum LayoutDirection { Horizontal, Vertical };
    Q_ENUM(LayoutDirection)

    ~NuvoProgressGroup() override;

    // 0 is the indicator, 1 its companion; null for one that isn't there.
    virtual QWidget* subControl(int type) const = 0;
    LayoutDirection layoutDirection() const;

protected:
    explicit NuvoProgressGroup(QWidget* parent);
    NuvoProgressGroup(QWidget* parent, LayoutDirection direction);

    virtual void setLayoutDirection(LayoutDirection direction);

private:
    LayoutDirection m_layoutDirection;
};
