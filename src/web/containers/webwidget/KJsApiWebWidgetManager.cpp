/*
 * Keeps weak pointers to the widgets by view ID, which each widget adds in its constructor, and
 * ends the remaining widgets when the application is about to quit.
 */
#include "web/containers/webwidget/KJsApiWebWidgetManager.h"

#include "web/containers/webwidget/KJsApiWebWidget.h"

#include <QCoreApplication>

KJsApiWebWidgetManager& KJsApiWebWidgetManager::instance()
{
    static KJsApiWebWidgetManager manager;
    return manager;
}

KJsApiWebWidgetManager::KJsApiWebWidgetManager()
{
    // Needs the application object, so the first call of instance() must come after it is created.
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KJsApiWebWidgetManager::onDestroyWebWidgets);
}

bool KJsApiWebWidgetManager::addWidget(const QString& viewId, KJsApiWebWidget* widget)
{
    // Adds a null entry for a new ID. The entry of a deleted widget is null too, so its ID can be
    // used again.
    QPointer<KJsApiWebWidget>& entry = m_widgets[viewId];
    if (entry)
        return false;
    entry = widget;
    return true;
}

KJsApiWebWidget* KJsApiWebWidgetManager::widget(const QString& viewId) const
{
    return m_widgets.value(viewId);
}

void KJsApiWebWidgetManager::onDestroyWebWidgets()
{
    // Deleting a widget may delete others.
    const auto widgets = std::exchange(m_widgets, {});
    for (const QPointer<KJsApiWebWidget>& widget : widgets) {
        // Null if ending an earlier widget deleted this one. The map is already empty, so lookups
        // by ID find nothing from here on.
        if (widget)
            widget->endWithProgram();
    }
}

KJsApiWebWidget* corvane::GetWebWidget(const QString& viewId)
{
    return KJsApiWebWidgetManager::instance().widget(viewId);
}
