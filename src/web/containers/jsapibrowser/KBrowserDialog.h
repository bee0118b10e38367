#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QDialog>

class BrowserShadow;

// A dialog that a page opens for another page. It is deleted when its browser closes, when the user presses
// Escape (unless the page has disabled that) and when the program asks to quit. Without a caption it has a
// shadow and edges to resize it, and the page can define an area to move it. Windows that its page opens are
// dialogs of the same kind.
class CORVANE_EXPORT KBrowserDialog : public QDialog
{
    Q_OBJECT

public:
    explicit KBrowserDialog(QWidget* parent = nullptr);
    ~KBrowserDialog() override;

    // Sets the browser. Takes ownership of it. If isChildWindow is true, or the dialog is modal, dialogs that
    // its page opens are its children.
    void Init(KxJsapiBrowserWidget* browser, int resizeEdge, bool isChildWindow);
    KxJsapiBrowserWidget* browser() const;

    // Sets whether the dialog has a title bar. Call before it is shown.
    void SetCaption(bool on);
    void SetMinimizeButtonEnable(bool on);
    bool GetMinimizeButtonEnable() const;
    void SetMaximizeButtonEnable(bool on);
    bool GetMaximizeButtonEnable() const;

    // Returns the shadow, or null if the dialog has a caption or no browser yet.
    BrowserShadow* shadow() const;
    // Updates the window after the shadow has changed.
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
    void fitOutline();
    void release();

    struct Private;
    const std::unique_ptr<Private> d;
};
