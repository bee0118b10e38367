#pragma once

#include "filedialog/othercloud/KThirdCloudIpc.h"

#include <QWidget>

class KThirdCloudFileListPage;
class NuvoButton;
class NuvoEmptyStateWidget;
class NuvoLabel;
class NuvoWaitingWidget;
class PaneDialog;
class QStackedWidget;

// The user's choice in another provider's drive.
struct ThirdCloudChoice
{
    QString fileId;
    QString name;
    qint64 size = 0;
    QString svrId;
    // The file's path on this machine, to which the program writes when it saves.
    QString path;
    int filterIndex = 0; // counting from 1
};

// Shows another provider's drive in the file dialog: its files, or why they can't be shown.
class CORVANE_EXPORT KThirdCloudCtrl : public QWidget
{
    Q_OBJECT

public:
    explicit KThirdCloudCtrl(PaneDialog* dialog, QWidget* parent = nullptr);

    void setFilter(const QString& filters, int index, const QString& defaultExtension = {});
    void setFileName(const QString& name);

public Q_SLOTS:
    void onShowThirdCloudPage(const QString& source);

Q_SIGNALS:
    void chosen(const ThirdCloudChoice& choice);

private:
    void follow();
    void showWaiting();
    void loadRoot();
    void showProblem(K3rdCloud::ErrorPageType reason);
    void askForAuthorization();
    void showStatus(const QString& text, const QString& button);
    void onStatusButton();
    void updatePathTitle();
    void onFileChosen(const K3rdCloud::KCloudFileItemInfo& file);
    void onPlaceChosen(const QString& folderId, const QString& name);
    void finish(const ThirdCloudChoice& choice);

    PaneDialog* const m_dialog;
    NuvoLabel* const m_title;
    NuvoButton* const m_up;
    QStackedWidget* const m_pages;
    NuvoWaitingWidget* const m_waiting;
    NuvoEmptyStateWidget* const m_status;
    KThirdCloudFileListPage* const m_files;
    QString m_source;
    bool m_isAuthorizationWanted = false; // whether the button signs in; if not, it loads the files again
};
