#pragma once

#include "ui/windows/NuvoDialog.h"

// Says that a document couldn't be found, and offers its backup, the search for it and its folder. What
// happens then is the derived class's affair.
class CORVANE_EXPORT KNotFoundFileDlgBase : public NuvoDialog
{
    Q_OBJECT

public:
    // The last two before the parent are for the derived class.
    KNotFoundFileDlgBase(const QString& title, const QString& message, const QString& extraText,
                         int extraNumber, QWidget* parent = nullptr);
    ~KNotFoundFileDlgBase() override;

    // Off until it is set.
    void setBackupEnable(bool enable);
    void setRecoverEnable(bool enable);
    void setWindowIcon(const QIcon& icon);

protected:
    virtual void doClose() = 0;
    virtual void openFilePath() = 0;
    virtual void viewBackup() = 0;
    // Only where the product has a tool for it; elsewhere the button closes the dialog.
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
