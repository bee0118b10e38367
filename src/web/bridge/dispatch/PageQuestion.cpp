#include "web/bridge/dispatch/PageQuestion.h"

#include <QPushButton>
#include <QTimer>

using namespace std::chrono_literals;

namespace corvane {

PageQuestion::PageQuestion(const QString& title, const QString& text, QWidget* parent)
    : QMessageBox(Question, title, text, NoButton, parent)
{
    // The text can contain strings from the page.
    setTextFormat(Qt::PlainText);
}

void PageQuestion::showEvent(QShowEvent* event)
{
    QMessageBox::showEvent(event);
    const auto enable = [this](bool isEnabled) {
        for (QAbstractButton* const button : buttons())
            button->setEnabled(isEnabled);
    };
    enable(false);
    QTimer::singleShot(500ms, this, [=] {
        enable(true);
        if (defaultButton())
            defaultButton()->setFocus();
    });
}

} // namespace corvane
