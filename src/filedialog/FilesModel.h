#pragma once

#include <QFileSystemModel>
#include <QSet>

// The files of a folder with the suite's icons, which are looked up only for what is on the screen.
class FilesModel : public QFileSystemModel
{
    Q_OBJECT

public:
    explicit FilesModel(QObject* parent);
    ~FilesModel() override;
    // Call before the parent is deleted. A model that still waits for a drive becomes nobody's, and deletes
    // itself when the drive answers: its destructor would wait as long.
    void outliveWaiting();

    QVariant data(const QModelIndex& index, int role) const override;

Q_SIGNALS:
    // Icons that weren't there when they were asked for are there now.
    void iconsArrived();

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    void fetchMore(const QModelIndex& parent) override;

    class NoIcons;
    QSet<QString> m_awaitedFolders;
};
