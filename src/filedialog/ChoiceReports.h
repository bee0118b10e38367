#pragma once

#include <QStringList>

class KFileDialogEx;

// Reports to the data collection what the user has done in a file dialog. Doesn't own the dialog.
class ChoiceReports
{
public:
    explicit ChoiceReports(const KFileDialogEx& dialog);

    void reportShown() const;
    // Reports the choice when the dialog is closed. cloudBackup is "yes" or "no" if the box "Cloud Sync" was
    // offered, otherwise an empty string.
    void reportClosed(const QStringList& paths, bool isFromCloudPage, const QString& cloudBackup) const;
    void reportChosen(const QStringList& paths) const;

private:
    QString locationKind() const;

    const KFileDialogEx& m_dialog;
};
