#pragma once

#include <QObject>

class KStyleOptionAction;
class QPainter;

// An action that paints itself into the widget that shows it, in the option's rectangle.
class IKFrameButton
{
public:
    virtual ~IKFrameButton() = default;
    virtual void paint(QPainter* painter, const KStyleOptionAction* option) const = 0;
};

Q_DECLARE_INTERFACE(IKFrameButton, "IKFrameButton")
