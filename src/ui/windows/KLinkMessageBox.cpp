/*
 * Puts a link into the button row of a message box as if it were a button. One constructor chooses
 * its own buttons and opens the given address on a click. The other takes the caller's buttons and
 * passes the click on as linkActivated(). Because Qt counts the link as a button, closing and
 * Escape get their own handling.
 */
#include "ui/windows/KLinkMessageBox.h"

#include "core/Launching.h"
#include "platform/krt/kcmc.h"
#include "ui/windows/KMessageBoxLinkLabel.h"

#include <QCloseEvent>
#include <QDialogButtonBox>
#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>

namespace {

constexpr Qt::WindowFlags BoxFlags = Qt::Dialog | Qt::MSWindowsFixedSizeDialogHint;

// Adds the link at the other end of the buttons' row.
KMessageBoxLinkLabel* addLink(QMessageBox* box)
{
    if (auto* const row = box->findChild<QDialogButtonBox*>("qt_msgbox_buttonbox"))
        row->setCenterButtons(false);
    auto* const link = new KMessageBoxLinkLabel(box);
    box->addButton(link, QMessageBox::ResetRole);
    return link;
}

} // namespace

KLinkMessageBox::KLinkMessageBox(Icon icon, const QString& title, const QString& text, const QString& url,
                                 int, QWidget* parent, StandardButtons buttons)
    : QMessageBox(icon, title, text, NoButton, parent, BoxFlags)
    , m_link(addLink(this))
    , m_url(url)
{
    connect(m_link->label(), &QLabel::linkActivated, this, &KLinkMessageBox::on_linkLabelClicked);
    addOwnButtons(buttons);
}

KLinkMessageBox::KLinkMessageBox(Icon icon, const QString& title, const QString& text,
                                 StandardButtons buttons, QWidget* parent)
    : QMessageBox(icon, title, text, buttons, parent, BoxFlags)
    , m_link(addLink(this))
{
    connect(m_link->label(), &QLabel::linkActivated, this, &KLinkMessageBox::linkActivated);
}

void KLinkMessageBox::addOwnButtons(StandardButtons buttons)
{
    if (krt::kcmc::support("FindDocBtn")) {
        setEscapeButton(addButton(tr("Find document"), AcceptRole));
        return;
    }
    // OK is added in any case and serves Escape until Cancel replaces it. Cancel without Ok in
    // `buttons` gives just OK.
    setEscapeButton(addButton(Ok));
    if (buttons.testFlag(Ok) && buttons.testFlag(Cancel)) {
        setDefaultButton(Ok);
        setEscapeButton(addButton(Cancel));
    }
}

void KLinkMessageBox::setLinkText(const QString& text)
{
    m_link->setAccessibleName(text);
    // The target is a fixed word, which on_linkLabelClicked() ignores. Escaping keeps characters
    // such as & in the text from being read as markup.
    m_link->label()->setText(QString("<a href=\"link\">%1</a>").arg(text.toHtmlEscaped()));
}

void KLinkMessageBox::on_linkLabelClicked(const QString&)
{
    corvane::gotoUri(m_url);
}

// Presses the only button when the window is closed. Qt also counts the link and would ignore the user then.
void KLinkMessageBox::closeEvent(QCloseEvent* event)
{
    QMessageBox::closeEvent(event);
    QList<QAbstractButton*> others = buttons();
    others.removeOne(m_link);
    // With several buttons left, it would be unclear which one to press, so the box stays open.
    if (event->isAccepted() || others.size() != 1 || !others.first()->isEnabled())
        return;
    event->accept();
    others.first()->click();
}

void KLinkMessageBox::keyPressEvent(QKeyEvent* event)
{
    // If there is a Cancel or No button, close() is tried first, so that closeEvent() decides.
    // reject() ends the box if that fails or neither button exists.
    if (event->key() != Qt::Key_Escape)
        QMessageBox::keyPressEvent(event);
    else if ((!button(Cancel) && !button(No)) || !close())
        reject();
}

#include "moc_KLinkMessageBox.cpp"
