#include "web/bridge/dispatch/PageQuestion.h"

#include "web/bridge/dispatch/InputPause.h"

#include <QPushButton>

namespace corvane {

PageQuestion::PageQuestion(const QString& title, const QString& text, QWidget* parent)
    : QMessageBox(Question, title, text, NoButton, parent)
{
    // The text can contain strings from the page.
    setTextFormat(Qt::PlainText);
    // Otherwise, a window of the page could cover the text with another one above the same buttons.
    setWindowFlag(Qt::WindowStaysOnTopHint);
}

void PageQuestion::showEvent(QShowEvent* event)
{
    QMessageBox::showEvent(event);
    const auto enable = [this](bool isEnabled) {
        for (QAbstractButton* const button : buttons())
            button->setEnabled(isEnabled);
    };
    enable(false);
    new InputPause(this, [=] {
        enable(true);
        if (defaultButton())
            defaultButton()->setFocus();
    });
}

} // namespace corvane
