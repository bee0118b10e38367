#pragma once

#include "ui/windows/KFrameWindow.h"

#include <QIcon>

class NuvoConfirmClientWidget;
class QAbstractButton;
class QPushButton;

// A short question with a row of buttons. The dialog's result is the role of the pressed button. Set the text
// and add the buttons before the dialog is shown.
class CORVANE_EXPORT NuvoConfirmDlg : public KFrameWindow
{
    Q_OBJECT

public:
    enum StandardButton { Yes = 1, No = 2, Confirm = 4, Cancel = 8 };
    Q_DECLARE_FLAGS(StandardButtons, StandardButton)
    // The role of a button, from 0 to 7. Roles without a name are for the caller's own use.
    enum ButtonRole {
        InvalidRole = -1,
        TitleBarRole = 1, // closed with the title bar's button
        YesRole,
        NoRole,
        ConfirmRole,
        CancelRole
    };
    enum ButtonStyle { NormalStyle, MajorStyle };

    explicit NuvoConfirmDlg(QWidget* parent = nullptr);
    ~NuvoConfirmDlg() override;

    // Shows a question and waits for the answer. Returns 0 if the user presses Escape.
    static ButtonRole information(QWidget* parent, const QString& title, const QString& text,
                                  const StandardButtons& buttons, const QIcon& icon = QIcon());

    QString text() const;
    void setText(const QString& text);
    // Returns the text's lines as they are shown.
    QStringList contents() const;
    void setIcon(const QIcon& icon);

    // Adds a button and returns it. Returns null if the role is invalid. Set `focus` to give the button the
    // keyboard's focus.
    QPushButton* addButton(const QString& text, ButtonRole role, ButtonStyle style, bool focus);
    void addButton(QAbstractButton* button, ButtonRole role);

protected:
    void information(const QString& title, const QString& text, const StandardButtons& buttons,
                     const QIcon& icon);
    // Returns the buttons in the order of their roles.
    QList<QAbstractButton*> buttons() const;
    ButtonRole getButtonRole(const QAbstractButton* button) const;
    // Makes the dialog higher if the text needs it.
    void adjustDlgSize();

    void beforeInitUi() override;
    void afterInitUi() override;
    KFrameTitleBar* createTitleBar() override;
    KFrameClientWidget* createClientWidget() override;

protected Q_SLOTS:
    void onClose() override;

private:
    friend class NuvoConfirmClientWidget;
    // Returns the text's height, limited to the space on the screen.
    int textRoom();

    struct Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoConfirmDlg::StandardButtons)
