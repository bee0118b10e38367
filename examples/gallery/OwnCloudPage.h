#pragma once

#include "filedialog/IFileDialogHostEx.h"
#include "filedialog/IPluginExControlBase.h"

#include <QTreeWidget>

// A page that replaces the suite's cloud page in the file dialog. Shows the files in a folder. The dialog
// finds its signals and slots by their names.
class OwnCloudPage : public QWidget, public IPluginExControlBase, public IFileDialogCloudDisk
{
    Q_OBJECT

public:
    explicit OwnCloudPage(const QString& folder);

    IFileDialogCloudDisk* cloudDisk() override { return this; }
    bool keepsNoLastRecord() override { return false; }
    bool isEntryEnabled() override { return true; }
    bool hasGroupSpace() override { return true; }
    bool hasReceivedShares() override { return true; }

Q_SIGNALS:
    void getOpenCloudInfo(const QString& fileId, const QString& path);
    void WebViewClose(int code, bool flag);

public Q_SLOTS:
    // Shows the user's own files, those of groups, or shared files.
    void SetCloudDiskViewIndex(int index);

protected:
    bool event(QEvent* event) override;

private:
    void choose();

    const QString m_folder;
    QString m_nameToSave; // empty if a file is being opened
    QTreeWidget* const m_files;
};

// A host that has courses as well as files. Shows a message in place of encrypting a document.
class OwnCloudHost : public IFileDialogHostEx
{
public:
    void onEncryptFile(int* result) override;
    int pageCondition() override { return 0; }
    int queryPageState(qint64, SecuritySettings*) override { return 0; }
    int pageHasItem(const SecuritySettings&) override { return 0; }
    void refreshPage() override {}
    void notifyPage(const FileDialogTeam&) override {}
    int pageValue(const QString& name) override
    {
        chosen = name;
        return 1;
    }
    int queryPage(const QString& name) override { return name == "Education"; }

    QString chosen; // the course that the user has chosen instead of a file
};
