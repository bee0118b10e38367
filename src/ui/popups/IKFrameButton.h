#pragma once

#include <QObject>

class KStyleOptionAction;
class QPainter;

// An action that paints itself. The widget that shows it calls paint() with the action's rectangle in the
// option.
class IKFrameButton
{
public:
    virtual ~IKFrameButton() = default;
    virtual void paint(QPainter* painter, const KStyleOptionAction* option) const = 0;
};

Q_DECLARE_INTERFACE(IKFrameButton, "IKFrameButton")
