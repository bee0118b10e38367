#pragma once

#include "ui/editors/KSaveFilePathParame.h"
#include "ui/editors/NuvoComboBox.h"

#include <memory>

// Lets the user say where a file is saved: beside the file that it is made of, or in a folder of this machine
// or of the cloud drive, for which it opens the file dialog. The program reads the choice from the record.
class CORVANE_EXPORT KSaveLocationComboBox : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KSaveLocationComboBox(QWidget* parent = nullptr);
    ~KSaveLocationComboBox() override;

    // A folder that is no longer there counts as none.
    void setSavePathParame(KSaveFilePathParame parameters);
    KSaveFilePathParame& getSaveFileParameRef();
    // Where the dialog begins in the cloud.
    void setSourceDirPath(const QString& path);
    // Tells the dialog for whom it is opened.
    void setBizSource(const QString& source);

    // Whether a file can be saved there: the folder exists, or it lies in the cloud drive of that account.
    static bool isValidExportPath(const QString& path, const QString& accountId, bool requiresWritable);
    // Returns the result of the message box.
    static int showPathIsInValidMsgBox(QWidget* parent);
    // The same as contents of a toast.
    static QWidget* genInvalidToastWidget(QWidget* parent);

Q_SIGNALS:
    // For the program, which finds that out when it saves.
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
