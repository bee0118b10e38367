/*
 * Keeps the handler's address in a dynamic property of the popup, where get() finds it.
 */
#include "ui/gestures/IKPopupTouchHandler.h"

#include <QVariant>

namespace {

constexpr char HandlerProperty[] = "AsIKPopupTouchHandler";

} // namespace

IKPopupTouchHandler::IKPopupTouchHandler(QWidget* popup)
    : m_popup(popup)
{
    const auto name = [this] {
        if (m_popup)
            m_popup->setProperty(HandlerProperty, QVariant::fromValue<void*>(this));
    };
    // If the handler is deleted first, m_naming goes with it and Qt drops the queued call.
    QMetaObject::invokeMethod(&m_naming, name, Qt::QueuedConnection);
}

IKPopupTouchHandler::~IKPopupTouchHandler()
{
    // Leaves the entry of a handler that has since replaced this one.
    if (get(m_popup) == this)
        m_popup->setProperty(HandlerProperty, QVariant());
}

IKPopupTouchHandler* IKPopupTouchHandler::get(QWidget* widget)
{
    return widget ? static_cast<IKPopupTouchHandler*>(widget->property(HandlerProperty).value<void*>())
                  : nullptr;
}
