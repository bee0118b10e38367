#pragma once

#include "platform/Export.h"

#include <QMessageBox>

class KMessageBoxLinkLabel;

// A message box with a link in the row of its buttons. It stays open when the link is used.
class CORVANE_EXPORT KLinkMessageBox : public QMessageBox
{
    Q_OBJECT

public:
    // The link opens the address. There is an Ok button, and a Cancel button when both are asked for; where
    // the product wants it so, there is one that leads to the document instead. The number counts for
    // nothing.
    KLinkMessageBox(Icon icon, const QString& title, const QString& text, const QString& url, int,
                    QWidget* parent, StandardButtons buttons);
    // Whoever made the box does what the link is for.
    KLinkMessageBox(Icon icon, const QString& title, const QString& text, StandardButtons buttons,
                    QWidget* parent = nullptr);

    void setLinkText(const QString& text);

Q_SIGNALS:
    void linkActivated(const QString& link);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private Q_SLOTS:
    void on_linkLabelClicked(const QString& link);

private:
    void addOwnButtons(StandardButtons buttons);

    KMessageBoxLinkLabel* const m_link;
    const QString m_url;
};
