#pragma once

#include <QFileSystemModel>

// The files of a folder with the suite's icons, which are looked up only for what is on the screen.
class FilesModel : public QFileSystemModel
{
    Q_OBJECT

public:
    explicit FilesModel(QObject* parent);
    ~FilesModel() override;

    QVariant data(const QModelIndex& index, int role) const override;

Q_SIGNALS:
    // Icons that weren't there when they were asked for are there now.
    void iconsArrived();

private Q_SLOTS:
    void onIconGot(const QIcon& icon);

private:
    class NoIcons;
    const std::unique_ptr<NoIcons> m_noIcons;
};
