#include "filedialog/controls/KDrawMenu.h"

#include <QAction>

namespace {

// Underlines the letter in the text, or adds it in brackets.
QString withMnemonic(QString text, char letter)
{
    const int place = text.indexOf(QLatin1Char(letter), 0, Qt::CaseInsensitive);
    return place >= 0 ? text.insert(place, '&') : text + QString(" (&%1)").arg(QChar(letter).toUpper());
}

} // namespace

KDrawMenu::KDrawMenu(QWidget* parent)
    : NuvoMenu(parent, EffectDropShadow)
{}

void KDrawMenu::addItem(int command, const QString& text, char letter, bool isChecked)
{
    QAction* const action = addAction(withMnemonic(text, letter));
    action->setCheckable(true);
    action->setChecked(isChecked);
    action->setData(command);
}

int KDrawMenu::popupBelow(QWidget* button)
{
    const QRect place(button->mapToGlobal({}), button->size());
    const QAction* const chosen = exec(place.bottomLeft() + QPoint(0, 1), place);
    // Qt doesn't repaint the button when the mouse leaves it for the menu.
    button->update();
    return chosen ? chosen->data().toInt() : -1;
}

#include "moc_KDrawMenu.cpp"
