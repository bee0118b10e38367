#pragma once

#include <QCompleter>

#include <functional>

class QFileSystemModel;

// Completes file names in the folder that the dialog shows, and full paths. Doesn't suggest files in folders
// for which isHidden returns true.
class NameCompleter : public QCompleter
{
public:
    NameCompleter(QFileSystemModel* files, std::function<QString()> folder,
                  std::function<bool(const QString& folder)> isHidden, QObject* parent);

    QString pathFromIndex(const QModelIndex& index) const override;
    QStringList splitPath(const QString& path) const override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QFileSystemModel* const m_files;
    const std::function<QString()> m_folder;
    const std::function<bool(const QString& folder)> m_isHidden;
};
