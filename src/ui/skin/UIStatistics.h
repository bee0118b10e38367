#pragma once

#include <QMap>
#include <QPointer>
#include <QSet>
#include <QString>
#include <QVector>
#include <QWidget>

// How many controls there are on a part of the user interface, and how many of them are themed ones.
struct UISurfaceRecord
{
    QVector<QPointer<QWidget>> instances; // all that were ever shown; those that are gone are null
    quint64 targetCount = 0;
    quint64 totalCount = 0;
    // The name is a text that people read there, and may tell what they work on.
    bool isNamedByText = false;
};

// The same for a service of the suite with all its surfaces.
struct UIServiceRecord
{
    QMap<QString, UISurfaceRecord> surfaces;
    QSet<QString> instanceIds;
    quint64 joinedCount = 0; // themed controls that belong to the service as a part of another widget
    quint64 targetCount = 0;
    quint64 totalCount = 0;
};

using UIStatistics = QMap<QString, UIServiceRecord>;

// Adds this program's counts to the reports in the skin configuration folder, which keep the rows of earlier
// runs.
void saveUIStatistics(const UIStatistics& services);
// Sends how far the services use themed controls.
void reportUICoverage(const UIStatistics& services);
