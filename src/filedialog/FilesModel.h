#pragma once

#include <QElapsedTimer>
#include <QFileSystemModel>
#include <QSet>

// The files of a folder with the suite's icons, which are loaded for visible files only.
class FilesModel : public QFileSystemModel
{
    Q_OBJECT

public:
    explicit FilesModel(QObject* parent);
    ~FilesModel() override;
    // Returns whether a folder's drive hasn't answered for almost LongWait milliseconds.
    bool isStuck() const;
    static constexpr int LongWait = 3000;
    // Call before the parent is deleted. If the model still waits for a drive, it leaves its parent and
    // deletes itself when the drive answers, because its destructor would block until then.
    void outliveWaiting();

    // Returns whether the folder has files that don't match the name filters. The folder must be listed.
    bool hidesFiles(const QModelIndex& folder) const;
    // Moves new and renamed files to their place. The base class leaves them at the end.
    void sortAgain();

    enum Column { Name, Size, Type, Modified };
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    // Renames the file. If it can't have the name, returns false and emits renamingRefused().
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;

Q_SIGNALS:
    // Emitted when icons are available that data() has left out.
    void iconsArrived();
    void renamingRefused(const QString& reason);

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    void fetchMore(const QModelIndex& parent) override;

    class NoIcons;
    QSet<QString> m_awaitedFolders;
    QElapsedTimer m_waiting; // since the first of m_awaitedFolders
};
