#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPointer>

class KJsApiWebWidget;

// The configurable web widgets of a program by their view ids. When the program quits, they lose their pages;
// those that delete themselves when they are closed go then, all others with whoever owns them. GUI thread.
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
