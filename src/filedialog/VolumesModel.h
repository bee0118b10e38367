#pragma once

#include <QStandardItemModel>

// The mounted volumes that users know, without those of the system. Qt::UserRole is the volume's folder.
class VolumesModel : public QStandardItemModel
{
public:
    explicit VolumesModel(QObject* parent);

    // Reads again which volumes are mounted.
    void refresh();
};
