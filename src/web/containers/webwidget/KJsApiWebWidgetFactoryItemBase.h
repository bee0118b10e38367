#pragma once

#include "platform/Export.h"

#include <QObject>

class KJsApiWebWidget;
class QWidget;

// Creates the web widgets of one class for KJsApiWebWidgetFactory. Owned by the module that provides the
// class.
class CORVANE_EXPORT KJsApiWebWidgetFactoryItemBase : public QObject
{
public:
    explicit KJsApiWebWidgetFactoryItemBase(const QString& className);
    ~KJsApiWebWidgetFactoryItemBase() override;

    QString className() const;
    virtual KJsApiWebWidget* create(const QString& viewId, QWidget* parent) = 0;

private:
    const QString m_className;
};
