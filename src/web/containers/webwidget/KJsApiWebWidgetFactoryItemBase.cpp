/*
 * Holds the class name under which the factory registers, finds and removes an item.
 */
#include "web/containers/webwidget/KJsApiWebWidgetFactoryItemBase.h"

KJsApiWebWidgetFactoryItemBase::KJsApiWebWidgetFactoryItemBase(const QString& className)
    : m_className(className)
{}

KJsApiWebWidgetFactoryItemBase::~KJsApiWebWidgetFactoryItemBase() = default;

QString KJsApiWebWidgetFactoryItemBase::className() const
{
    return m_className;
}
