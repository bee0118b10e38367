#pragma once

#include "platform/Export.h"

#include <QWidget>

// A progress indicator with a companion beside or below it. The parts are created when they are needed, at
// the latest when the group is first shown.
class CORVANE_EXPORT NuvoProgressGroup : public QWidget
{
    Q_OBJECT

public:
    enum LayoutDirection { Horizontal, Vertical };
    Q_ENUM(LayoutDirection)

    ~NuvoProgressGroup() override;

    // Returns the indicator if `type` is 0, or its companion if `type` is 1. Returns null for a part that
    // doesn't exist.
    virtual QWidget* subControl(int type) const = 0;
    LayoutDirection layoutDirection() const;

protected:
    explicit NuvoProgressGroup(QWidget* parent);
    NuvoProgressGroup(QWidget* parent, LayoutDirection direction);

    virtual void setLayoutDirection(LayoutDirection direction);

private:
    LayoutDirection m_layoutDirection;
};
