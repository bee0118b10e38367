#pragma once

#include "platform/Export.h"

#include <QWidget>

class NuvoLabel;
class QVBoxLayout;

// A page that replaces the files if the cloud drive can't show them. Contains the drive's name, the reason,
// and what the user can do.
class CORVANE_EXPORT DriveNoticePage : public QWidget
{
    Q_OBJECT

public:
    // Creates a centred label whose text wraps.
    static NuvoLabel* textLabel(const QString& text);

protected:
    explicit DriveNoticePage(QWidget* parent);

    void setDriveName(const QString& name);
    // Adds a widget at the bottom, `spacing` design pixels below the last one.
    void add(QWidget* widget, int spacing);

private:
    NuvoLabel* const m_name;
    QVBoxLayout* const m_column;
};
