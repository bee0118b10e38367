#pragma once

#include "platform/Export.h"

#include <QWidget>

class NuvoLabel;
class QVBoxLayout;

// What takes the place of the files where the cloud drive can't show them: the drive's name on top, and below
// it why, and what a person can do.
class CORVANE_EXPORT DriveNoticePage : public QWidget
{
    Q_OBJECT

public:
    // Centred, on as many lines as it needs.
    static NuvoLabel* textLabel(const QString& text);

protected:
    explicit DriveNoticePage(QWidget* parent);

    void setDriveName(const QString& name);
    // Below what is there.
    void add(QWidget* widget, int spacing);

private:
    NuvoLabel* const m_name;
    QVBoxLayout* const m_column;
};
