#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPointer>

class KJsApiWebWidget;

// The configurable web widgets of a program by their view ids. Those that are still there when the program
// quits go then. GUI thread.
class CORVANE_EXPORT KJsApiWebWidgetManager : public QObject
{
public:
    static KJsApiWebWidgetManager& instance();

    // False when a living widget has the id already; that one keeps it.
    bool addWidget(const QString& viewId, KJsApiWebWidget* widget);
    KJsApiWebWidget* widget(const QString& viewId) const;

private:
    KJsApiWebWidgetManager();
    void onDestroyWebWidgets();

    QMap<QString, QPointer<KJsApiWebWidget>> m_widgets;
};

namespace corvane {

// Null when there is none of that id.
CORVANE_EXPORT KJsApiWebWidget* GetWebWidget(const QString& viewId);

} // namespace corvane
