#pragma once

#include "platform/Export.h"

#include <QMessageBox>

class KMessageBoxLinkLabel;

// A message box with a link beside its buttons. A click on the link doesn't close the box.
class CORVANE_EXPORT KLinkMessageBox : public QMessageBox
{
    Q_OBJECT

public:
    // Creates a box whose link opens url in the browser. The box has an OK button, and also a Cancel button
    // if `buttons` contains both. Some products have the button "Find document" instead. The parameter
    // without a name is ignored.
    KLinkMessageBox(Icon icon, const QString& title, const QString& text, const QString& url, int,
                    QWidget* parent, StandardButtons buttons);
    // Creates a box whose link does nothing by itself. Connect to linkActivated().
    KLinkMessageBox(Icon icon, const QString& title, const QString& text, StandardButtons buttons,
                    QWidget* parent = nullptr);

    void setLinkText(const QString& text);

Q_SIGNALS:
    void linkActivated(const QString& link);

protected:
    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private Q_SLOTS:
    void on_linkLabelClicked(const QString& link);

private:
    void addOwnButtons(StandardButtons buttons);

    KMessageBoxLinkLabel* const m_link;
    const QString m_url;
};
