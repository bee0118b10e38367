#pragma once

#include "platform/Export.h"

#include <QDialog>

#include <memory>

// Lets people wait for the browser engine, which is fetched when a page is first needed. It accepts itself
// when there is one.
class CORVANE_EXPORT KCefLoadingProgressDlg : public QDialog
{
    Q_OBJECT

public:
    explicit KCefLoadingProgressDlg(QWidget* parent = nullptr);
    ~KCefLoadingProgressDlg() override;

protected:
    void closeEvent(QCloseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    enum Click { NoClick, CloseClick, ReloadClick };

    void onPluginLoaded(bool ok);
    void onReloadBtnClicked();
    void reportState(Click click) const;

    struct Private;
    const std::unique_ptr<Private> d;
};
