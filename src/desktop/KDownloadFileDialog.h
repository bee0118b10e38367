#pragma once

#include "platform/Export.h"

#include <QFileDialog>

// Qt's dialogs for where a download goes, that refuse the folders where the suite is installed. Nothing is
// chosen then, as when the user cancels.
class CORVANE_EXPORT KDownloadFileDialog
{
public:
    // Tells the user when it is no such place.
    static bool checkDownloadLocation(const QString& path, QWidget* parent);

    static QString getExistingDirectory(QWidget* parent, const QString& caption, const QString& folder,
                                        QFileDialog::Options options);
    static QString getSaveFileName(QWidget* parent, const QString& caption, const QString& folder,
                                   const QString& filter, QString* selectedFilter,
                                   QFileDialog::Options options);
    static QString getWritableFileName(QWidget* parent, const QString& caption, const QString& folder,
                                       const QString& filter, QString* selectedFilter,
                                       QFileDialog::Options options);
    static void showNoPermissionDialog(QWidget* parent);
};
