#pragma once

#include "platform/Export.h"

#include <QObject>

class KJsApiWebWidget;
class QWidget;

// Makes the web widgets of one class for KJsApiWebWidgetFactory. Whoever provides the class owns it.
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
