#include "ui/gestures/IKPopupTouchHandler.h"

#include <QVariant>
#include <QWidget>

namespace {

constexpr char HandlerProperty[] = "AsIKPopupTouchHandler";

} // namespace

IKPopupTouchHandler::IKPopupTouchHandler(QWidget* popup)
{
    if (!popup)
        return;
    const auto name = [this, popup] {
        popup->setProperty(HandlerProperty, QVariant::fromValue<void*>(this));
    };
    QMetaObject::invokeMethod(popup, name, Qt::QueuedConnection);
}

IKPopupTouchHandler::~IKPopupTouchHandler() = default;

IKPopupTouchHandler* IKPopupTouchHandler::get(QWidget* widget)
{
    return widget ? static_cast<IKPopupTouchHandler*>(widget->property(HandlerProperty).value<void*>())
                  : nullptr;
}
