#pragma once

#include <QFileSystemModel>

// The files of a folder with the suite's icons, which are looked up only for visible files.
class FilesModel : public QFileSystemModel
{
    Q_OBJECT

public:
    explicit FilesModel(QObject* parent);
    ~FilesModel() override;

    QVariant data(const QModelIndex& index, int role) const override;
    // Renames the file. If it can't have the name, returns false and emits renamingRefused().
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;

Q_SIGNALS:
    // Emitted when icons are available that data() has left out.
    void iconsArrived();
    void renamingRefused(const QString& reason);

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    class NoIcons;
    const std::unique_ptr<NoIcons> m_noIcons;
};
