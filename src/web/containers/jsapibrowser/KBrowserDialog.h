#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QDialog>

class BrowserShadow;

// The dialog that a page opens for another one. It goes when its browser does, with Escape unless the page
// has disabled that, and when the program asks to quit. Without a caption it has a shadow, edges that size
// it, and the page's own place to move it by. Windows that its page opens are dialogs of the same kind.
class CORVANE_EXPORT KBrowserDialog : public QDialog
{
    Q_OBJECT

public:
    explicit KBrowserDialog(QWidget* parent = nullptr);
    ~KBrowserDialog() override;

    // The browser becomes the dialog's. A child window's dialogs belong to it, as a modal one's do.
    void Init(KxJsapiBrowserWidget* browser, int resizeEdge, bool isChildWindow);
    KxJsapiBrowserWidget* browser() const;

    // Before it is shown.
    void SetCaption(bool on);
    void SetMinimizeButtonEnable(bool on);
    bool GetMinimizeButtonEnable() const;
    void SetMaximizeButtonEnable(bool on);
    bool GetMaximizeButtonEnable() const;

    // Null with a caption, and until there is a browser.
    BrowserShadow* shadow() const;
    // The shadow has been changed.
    void updateShadow();

    void reject() override;

public Q_SLOTS:
    void OnBrowserCreate(int browserId);
    void OnBrowserClose();
    void OnPopUpBrowser(QWidget* browser, int browserId);
    void OnBrowserKeyEvent(const JSAPIKeyEvent& event);

Q_SIGNALS:
    void moveOrResizeStarted();

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void moveEvent(QMoveEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    bool isEscapeDisabled() const;
    void createShadow();
    void release();

    struct Private;
    const std::unique_ptr<Private> d;
};
