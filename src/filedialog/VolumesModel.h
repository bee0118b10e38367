#pragma once

#include <QStandardItemModel>

// The mounted volumes that a person knows as such, each with its folder as Qt::UserRole.
class VolumesModel : public QStandardItemModel
{
public:
    explicit VolumesModel(QObject* parent);

    // What was plugged in or pulled out since then.
    void refresh();
};
