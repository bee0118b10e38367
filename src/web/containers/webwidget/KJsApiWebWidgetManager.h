#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QPointer>

class KJsApiWebWidget;

// Finds a program's KJsApiWebWidget objects by their view IDs. When the program quits, closes the pages of
// all widgets and deletes the widgets that have Qt::WA_DeleteOnClose. GUI thread only.
class CORVANE_EXPORT KJsApiWebWidgetManager : public QObject
{
public:
    static KJsApiWebWidgetManager& instance();

    // Adds the widget. Returns false if another widget with this ID exists.
    bool addWidget(const QString& viewId, KJsApiWebWidget* widget);
    KJsApiWebWidget* widget(const QString& viewId) const;

private:
    KJsApiWebWidgetManager();
    void onDestroyWebWidgets();

    QMap<QString, QPointer<KJsApiWebWidget>> m_widgets;
};

namespace corvane {

// Returns the widget with this view ID, or null if there is none.
CORVANE_EXPORT KJsApiWebWidget* GetWebWidget(const QString& viewId);

} // namespace corvane
