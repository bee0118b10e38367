#pragma once

#include <QMap>
#include <QPointer>
#include <QSet>
#include <QString>
#include <QVector>
#include <QWidget>

// The number of controls in a part of the user interface, and the number of themed ones.
struct UISurfaceRecord
{
    QVector<QPointer<QWidget>> instances; // all widgets that were ever shown, null if deleted
    quint64 targetCount = 0;
    quint64 totalCount = 0;
    // Whether the name is visible text, which may reveal what the user works on.
    bool isNamedByText = false;
};

// The numbers of controls in all parts of a service.
struct UIServiceRecord
{
    QMap<QString, UISurfaceRecord> surfaces;
    QSet<QString> instanceIds;
    quint64 joinedCount = 0; // themed controls that are a part of another widget of the service
    quint64 targetCount = 0;
    quint64 totalCount = 0;
};

using UIStatistics = QMap<QString, UIServiceRecord>;

// Adds this program's numbers to the reports in the skin configuration folder, which also contain those of
// earlier runs.
void saveUIStatistics(const UIStatistics& services);
// Sends the share of themed controls in each service.
void reportUICoverage(const UIStatistics& services);
