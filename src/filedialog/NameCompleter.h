#pragma once

#include <QCompleter>

#include <functional>

class QFileSystemModel;

// Completes file names in the folder that the dialog shows, and full paths.
class NameCompleter : public QCompleter
{
public:
    NameCompleter(QFileSystemModel* files, std::function<QString()> folder, QObject* parent);

    QString pathFromIndex(const QModelIndex& index) const override;
    QStringList splitPath(const QString& path) const override;

private:
    QFileSystemModel* const m_files;
    const std::function<QString()> m_folder;
};
