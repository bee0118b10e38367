#pragma once

#include "ui/editors/KSaveFilePathParame.h"
#include "ui/editors/NuvoComboBox.h"

#include <memory>

// A combo box for where a file is saved: in the source file's folder, or in a folder of this machine or the
// cloud drive, which the user chooses in the file dialog. Read the choice with getSaveFileParameRef().
class CORVANE_EXPORT KSaveLocationComboBox : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KSaveLocationComboBox(QWidget* parent = nullptr);
    ~KSaveLocationComboBox() override;

    // Sets the initial choice. A folder that doesn't exist any more is ignored.
    void setSavePathParame(KSaveFilePathParame parameters);
    KSaveFilePathParame& getSaveFileParameRef();
    // Sets the cloud folder in which the file dialog starts.
    void setSourceDirPath(const QString& path);
    // Sets the feature's name, which the file dialog gets.
    void setBizSource(const QString& source);

    // Returns whether a file can be saved in the folder: it exists, or is in the cloud drive of the account
    // accountId.
    static bool isValidExportPath(const QString& path, const QString& accountId, bool requiresWritable);
    // Tells the user that the path is invalid. Returns the message box's result.
    static int showPathIsInValidMsgBox(QWidget* parent);
    // Returns a widget for a toast that tells the user that the path is invalid.
    static QWidget* genInvalidToastWidget(QWidget* parent);

Q_SIGNALS:
    // Never emitted by this class. Programs emit it if the folder turns out to be missing when they save.
    void onSelectFilePathNoExist(const QString& path);

protected:
    void wheelEvent(QWheelEvent* event) override;

private Q_SLOTS:
    void onSavePathTypeChangeSlot(int index);

private:
    void initUI();
    void initExportLocationCombobox();
    void chooseFolder(bool inCloud);
    void loadLastUsrOptions();
    void showFolder(const QString& path);
    static bool isWritablePath(const QString& path, bool requiresWritable);

    class Private;
    const std::unique_ptr<Private> d;
};
