#pragma once

#include "platform/Export.h"
#include "web/engine/standins/PageFailure.h"

#include <QWidget>

class QPushButton;

// Shown in place of a page whose browser process has ended.
class CORVANE_EXPORT KCefBrowserExceptionView : public QWidget
{
    Q_OBJECT

public:
    explicit KCefBrowserExceptionView(QWidget* parent = nullptr);
    ~KCefBrowserExceptionView() override;

    void showCloseButton(bool isVisible);
    // Says that it is the browser until it is told otherwise.
    void setFailure(PageFailure failure);

Q_SIGNALS:
    void reload();
    void closePage();

protected:
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;

private Q_SLOTS:
    void onReload();
    void onCloseClicked();

private:
    void applyTheme();

    class QLabel* m_picture = nullptr;
    QLabel* m_message = nullptr;
    QPushButton* m_reload = nullptr;
    QPushButton* m_close = nullptr;
};
