#pragma once

#include "platform/Export.h"

#include <QFileDialog>

// Qt's file dialogs for choosing where to store a download. They reject the folders in which the suite is
// installed, and return an empty result then, as if the user had cancelled.
class CORVANE_EXPORT KDownloadFileDialog
{
public:
    // Returns whether the location is allowed. If it isn't, shows the user a message.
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
