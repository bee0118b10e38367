#pragma once

#include "platform/Export.h"
#include "web/engine/standins/PageFailure.h"

#include <QWidget>

class QLabel;
class QPushButton;

// Replaces a page whose browser or process has ended, with buttons to reload and to close it.
class CORVANE_EXPORT KCefBrowserExceptionView : public QWidget
{
    Q_OBJECT

public:
    explicit KCefBrowserExceptionView(QWidget* parent = nullptr);
    ~KCefBrowserExceptionView() override;

    void showCloseButton(bool isVisible);
    // Sets the reason to show. Initially it is PageFailure::Engine.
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
    // Returns the button that is blue and gets the focus.
    QPushButton* mainButton() const;

    NuvoIconWidget* m_picture = nullptr;
    QLabel* m_message = nullptr;
    QPushButton* m_reload = nullptr;
    QPushButton* m_close = nullptr;
    bool m_canReload = true;
};
