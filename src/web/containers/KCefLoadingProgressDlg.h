#pragma once

#include "platform/Export.h"

#include <QDialog>

#include <memory>

// A dialog that downloads the browser engine when a page first needs it. It is accepted when the engine is
// available.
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
