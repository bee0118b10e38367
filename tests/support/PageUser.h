#pragma once

#include <QAbstractButton>
#include <QApplication>
#include <QMessageBox>
#include <QTimer>
#include <QUrl>
#include <QVariant>
#include <QWidget>

#include <limits>

namespace support {

// Makes the page count as just clicked by the user in the view, however long the test takes.
inline void click(QWidget& view, const QUrl& page)
{
    view.setProperty("userPage", page);
    view.setProperty("userTime", std::numeric_limits<qint64>::max());
    view.setProperty("callsSinceUser", 0);
}

// Answers all questions until it is deleted, as soon as their buttons are enabled.
class AnsweringUser
{
public:
    explicit AnsweringUser(QMessageBox::ButtonRole answer)
    {
        m_timer.callOnTimeout([=] {
            auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
            const QList<QAbstractButton*> buttons = box ? box->buttons() : QList<QAbstractButton*>();
            for (QAbstractButton* const button : buttons) {
                if (box->buttonRole(button) != answer || !button->isEnabled())
                    continue;
                questions << box->text();
                button->click();
                return;
            }
        });
        m_timer.start(10);
    }

    mutable QStringList questions;

private:
    QTimer m_timer;
};

} // namespace support
