#include "ui/windows/NuvoConfirmClientWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/windows/NuvoConfirmDlg.h"

#include <QAbstractButton>
#include <QLabel>
#include <QVBoxLayout>

void NuvoConfirmClientWidget::build()
{
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(Scaling::dpiScaledMargins(24, 6, 24, 24));
    layout->setSpacing(0);
    const auto* const dialog = qobject_cast<NuvoConfirmDlg*>(mainwindow());
    if (!dialog)
        return;

    auto* const text = new QLabel(dialog->contents().join('\n'));
    text->setTextFormat(Qt::PlainText);
    text->setFont(dialog->font());
    text->setFixedHeight(QFontMetrics(text->font()).lineSpacing() * dialog->contents().size());
    QPalette palette = text->palette();
    palette.setColor(QPalette::WindowText, KDrawHelper::getColorFromTheme(dialog->getThemeClass(), "text",
                                                                          QColor(0x33, 0x33, 0x33)));
    text->setPalette(palette);
    layout->addWidget(text);
    layout->addStretch();

    auto* const row = new QHBoxLayout;
    row->setSpacing(scaled(12));
    row->addStretch();
    const QList<QAbstractButton*> buttons = dialog->buttons();
    for (QAbstractButton* const button : buttons)
        row->addWidget(button);
    layout->addLayout(row);
    // They were added in another order.
    for (int place = 1; place < buttons.size(); ++place)
        setTabOrder(buttons[place - 1], buttons[place]);
}

#include "moc_NuvoConfirmClientWidget.cpp"
