/*
 * Lays out a notice in one column: an optional close button in the corner, then the picture, the
 * message and the retry button between two stretches. The constructor builds these widgets once,
 * and setFailure() afterwards changes only the text, the icon and whether the retry button is
 * visible. Both buttons merely emit a signal, so whoever owns the notice decides how to retry or
 * close. Each time the notice is shown, the retry button may take over the keyboard focus.
 */
#include "web/engine/standins/KCefViewFailedPage.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/theme/VuviZiRes.h"
#include "web/engine/standins/PageCloseButton.h"
#include "web/engine/standins/PageLook.h"

#include <QPushButton>
#include <QVBoxLayout>

KCefViewFailedPage::KCefViewFailedPage(bool showCloseButton, QWidget* parent)
    : NuvoWidget(parent)
{
    VuviZiRes::ensureRes();
    pagelook::fillBackground(this, Qt::white);

    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    if (showCloseButton)
        addCloseButton(column);
    column->addStretch();
    // The height is read only here, so the picture is neither added nor removed when the parent is
    // resized later. The limit itself is excluded: where scaled(200) is 200, a parent 200 high
    // gets no picture, and one 201 high does.
    if (parent && parent->height() > scaled(200))
        column->addWidget(m_picture = createPageFailurePicture(), 0, Qt::AlignHCenter);
    column->addSpacing(scaled(16));
    column->addWidget(m_message = createMessage());
    column->addSpacing(scaled(16));
    m_retry = createRetryButton();
    m_retry->setCursor(Qt::PointingHandCursor);
    m_retry->setMinimumWidth(scaledForText(80));
    m_retry->setFixedHeight(scaledForText(30));
    connect(m_retry, &QAbstractButton::clicked, this, &KCefViewFailedPage::retry);
    column->addWidget(m_retry, 0, Qt::AlignHCenter);
    // The stretches above and below share the free room equally, so this space lifts the content
    // by half its size, 50 design pixels, from where it would be without it.
    column->addSpacing(scaled(100));
    column->addStretch();
    // Has to follow the creation of the message and the retry button, which setFailure() uses
    // without checking them for null.
    setFailure(PageFailure::Network);
}

void KCefViewFailedPage::setFailure(PageFailure failure)
{
    m_message->setText(pageFailureText(failure));
    // To the administrator, the page can't be shown at all.
    m_retry->setVisible(failure != PageFailure::Administrator);
    if (!m_picture)
        return;
    m_picture->setIcon(pageFailureIcon(failure));
    m_picture->update();
}

void KCefViewFailedPage::showEvent(QShowEvent* event)
{
    NuvoWidget::showEvent(event);
    takeFocusOfPage(this, m_retry);
}

void KCefViewFailedPage::addCloseButton(QVBoxLayout* column)
{
    // The row has no parent until addLayout() gives it to the column, which then owns it. The
    // stretch before the button pushes it to the end of the row.
    auto* const row = new QHBoxLayout;
    row->setContentsMargins(scaled(16), scaled(16), scaled(16), scaled(16));
    row->addStretch();
    NuvoButton* const button = createPageCloseButton();
    connect(button, &NuvoButton::clicked, this, &KCefViewFailedPage::closePage);
    row->addWidget(button);
    column->addLayout(row);
}

NuvoLabel* KCefViewFailedPage::createMessage() const
{
    // Created without a parent. The constructor adds it to the page's layout, which makes the page
    // its owner; the same holds for the retry button.
    auto* const message = new NuvoLabel;
    message->setAlignment(Qt::AlignCenter);
    message->setWordWrap(true);
    if (pagelook::isThemed()) {
        message->applyThemeClass("MainTitle_Of_NuvoContentDlg");
        // Uses the same font size as the other failure pages.
        message->setFont(KDrawHelper::getFontFromTheme("KCefBrowserExceptionView", "text", message->font()));
    } else {
        message->setStyleSheet(
            QString("NuvoLabel{font-family: Microsoft YaHei;color:#606060;font-size:%1px;}").arg(scaled(14)));
    }
    return message;
}

QAbstractButton* KCefViewFailedPage::createRetryButton() const
{
    if (pagelook::isThemed()) {
        auto* const button = new NuvoButton(tr("retry"));
        button->setSizeType(NuvoThemeSupports::ST_Custom);
        button->applyThemeClass("NuvoButton_General");
        return button;
    }
    auto* const button = new QPushButton(tr("retry"));
    // The order of the first two rules matters: a pressed button is usually hovered too, both
    // rules are equally specific, and the later one wins. The plain rule can follow them because a
    // rule with a state outranks it. %1 is the corner radius, %2 the font size and %3 the width of
    // the focus border.
    button->setStyleSheet(
        QString("QPushButton:hover{background-color:#3B89FF;border-radius:%1px;}"
                "QPushButton:pressed{background-color:#0063F4;border-radius:%1px;}"
                "QPushButton{font-family:Microsoft YaHei;font-size:%2px;color:#ffffff;"
                "background-color:#0A6CFF; border:none; border-radius:%1px;}"
                "QPushButton:focus{border:%3px solid #003A8C;}")
            .arg(QString::number(scaled(5)), QString::number(scaled(14)), QString::number(scaled(2))));
    return button;
}

#include "moc_KCefViewFailedPage.cpp"
