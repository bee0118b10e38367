/*
 * Lays out the wrapped text of a NuvoConfirmDlg above its row of buttons. build() reads the
 * dialog's lines and buttons once, so both have to be final by then. Text that needs more height
 * than the dialog grants goes into a scroll area.
 */
#include "ui/windows/NuvoConfirmClientWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoConfirmDlg.h"

#include <QAbstractButton>
#include <QLabel>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>

namespace {

QScrollArea* scrollerFor(QLabel* text, int room)
{
    auto* const scroller = new QScrollArea;
    scroller->setFrameShape(QFrame::NoFrame);
    scroller->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scroller->setWidgetResizable(true);
    // The scroll area takes ownership of the label and turns on its background filling, so that
    // can be switched off only after this call.
    scroller->setWidget(text);
    scroller->setFixedHeight(room);
    scroller->viewport()->setAutoFillBackground(false);
    text->setAutoFillBackground(false);
    NuvoStyle_LightScrollDrawer::addStyleHint(scroller->verticalScrollBar());
    return scroller;
}

} // namespace

void NuvoConfirmClientWidget::build()
{
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(Scaling::dpiScaledMargins(24, 6, 24, 24));
    layout->setSpacing(0);
    auto* const dialog = qobject_cast<NuvoConfirmDlg*>(mainwindow());
    if (!dialog)
        return;

    // The dialog has wrapped the lines already, so the label's height is simply the line spacing
    // times their number.
    auto* const text = new QLabel(dialog->contents().join('\n'));
    text->setTextFormat(Qt::PlainText);
    text->setFont(dialog->font());
    text->setFixedHeight(QFontMetrics(text->font()).lineSpacing() * dialog->contents().size());
    const auto color = [text, dialog] {
        QPalette palette = text->palette();
        palette.setColor(QPalette::WindowText, KDrawHelper::getColorFromTheme(dialog->getThemeClass(), "text",
                                                                              QColor(0x33, 0x33, 0x33)));
        text->setPalette(palette);
    };
    color();
    // The label is the connection's context, so the connection ends with the label that the lambda
    // captures.
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, text, color);
    // A text that is higher than the screen scrolls. The scroll bar is in the margin, because the lines need
    // the full width.
    QMargins bar;
    if (const int room = dialog->textRoom(); text->maximumHeight() > room) {
        QScrollArea* const scroller = scrollerFor(text, room);
        const int width = scroller->verticalScrollBar()->sizeHint().width();
        // With a bar of 6, the right margin of 24 shrinks to 18. The row of buttons gets the 6
        // back and still ends 24 from the edge.
        bar = isRightToLeft() ? QMargins(width, 0, 0, 0) : QMargins(0, 0, width, 0);
        layout->setContentsMargins(layout->contentsMargins() - bar);
        layout->addWidget(scroller);
    } else {
        layout->addWidget(text);
    }
    layout->addStretch();

    auto* const row = new QHBoxLayout;
    row->setContentsMargins(bar);
    row->setSpacing(scaled(12));
    row->addStretch();
    // These are sorted by role: information() adds Yes, Confirm, Cancel and No, but the row shows
    // Yes, No, Confirm and Cancel.
    const QList<QAbstractButton*> buttons = dialog->buttons();
    for (QAbstractButton* const button : buttons)
        row->addWidget(button);
    layout->addLayout(row);
    // The buttons were created in another order.
    for (int place = 1; place < buttons.size(); ++place)
        setTabOrder(buttons[place - 1], buttons[place]);
}

#include "moc_NuvoConfirmClientWidget.cpp"
