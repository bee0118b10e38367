#pragma once

#include "ui/windows/KFrameWindow.h"

#include <QIcon>

class NuvoConfirmClientWidget;
class QAbstractButton;
class QPushButton;

// A short question with a row of buttons. Each button has a role, and the role of the one that was pressed is
// the dialog's result. Buttons and text have to be there before it shows.
class CORVANE_EXPORT NuvoConfirmDlg : public KFrameWindow
{
    Q_OBJECT

public:
    enum StandardButton { Yes = 1, No = 2, Confirm = 4, Cancel = 8 };
    Q_DECLARE_FLAGS(StandardButtons, StandardButton)
    // 0 to 7; those without a name are the caller's.
    enum ButtonRole {
        InvalidRole = -1,
        TitleBarRole = 1, // closed by the title bar
        YesRole,
        NoRole,
        ConfirmRole,
        CancelRole
    };
    enum ButtonStyle { NormalStyle, MajorStyle };

    explicit NuvoConfirmDlg(QWidget* parent = nullptr);
    ~NuvoConfirmDlg() override;

    // Asks and waits. Escape gives 0.
    static ButtonRole information(QWidget* parent, const QString& title, const QString& text,
                                  const StandardButtons& buttons, const QIcon& icon = QIcon());

    QString text() const;
    void setText(const QString& text);
    // The text in the lines that it is shown in.
    QStringList contents() const;
    void setIcon(const QIcon& icon);

    // Null for a role that there isn't.
    QPushButton* addButton(const QString& text, ButtonRole role, ButtonStyle style, bool focus);
    void addButton(QAbstractButton* button, ButtonRole role);

protected:
    void information(const QString& title, const QString& text, const StandardButtons& buttons,
                     const QIcon& icon);
    // In the order of their roles.
    QList<QAbstractButton*> buttons() const;
    ButtonRole getButtonRole(const QAbstractButton* button) const;
    // Makes room for a long text.
    void adjustDlgSize();

    void beforeInitUi() override;
    void afterInitUi() override;
    KFrameTitleBar* createTitleBar() override;
    KFrameClientWidget* createClientWidget() override;

protected Q_SLOTS:
    void onClose() override;

private:
    friend class NuvoConfirmClientWidget;
    // Returns the height of the text, or what the screen has for it.
    int textRoom();

    struct Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoConfirmDlg::StandardButtons)
