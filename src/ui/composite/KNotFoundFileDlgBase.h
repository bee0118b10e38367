#pragma once

#include "ui/windows/NuvoDialog.h"

// A dialog for a document that couldn't be found. It can offer to open the backup, to search for the document
// and to open its folder. Derived classes do what the user chooses.
class CORVANE_EXPORT KNotFoundFileDlgBase : public NuvoDialog
{
    Q_OBJECT

public:
    // Stores extraText and extraNumber for the derived class.
    KNotFoundFileDlgBase(const QString& title, const QString& message, const QString& extraText,
                         int extraNumber, QWidget* parent = nullptr);
    ~KNotFoundFileDlgBase() override;

    // Shows the button for the backup, which is hidden by default.
    void setBackupEnable(bool enable);
    void setRecoverEnable(bool enable);
    void setWindowIcon(const QIcon& icon);

protected:
    virtual void doClose() = 0;
    virtual void openFilePath() = 0;
    virtual void viewBackup() = 0;
    // Called when the user chooses to search for the document. If the product has no tool for this, doClose()
    // is called instead.
    virtual void recoverFile() = 0;

    QString extraText() const;
    int extraNumber() const;

protected Q_SLOTS:
    void onClose();
    void onOpenFilePath();
    void onViewBackup();
    void onRecoverFile();
    void onBtnClose() override;

private:
    void initUi(const QString& title, const QString& message);

    class Private;
    const std::unique_ptr<Private> d;
};
