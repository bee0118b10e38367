/*
 * Builds the dialog's buttons in three kinds through factory functions, as the constructor is
 * private. Image buttons show an icon and carry their text as tooltip and accessible name; form
 * and place buttons show the text. The first icon and text are kept, so that a button can switch
 * to its alternate state and back.
 */
#include "filedialog/controls/KDrawButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QKeyEvent>

KDrawButton::KDrawButton(int id, const QString& icon, const QString& text, NuvoThemeSupports::SizeType size)
    : NuvoButton(nullptr, size)
    , m_icon(icon)
    , m_text(text)
{
    setObjectName(QString::number(id));
    // Otherwise Return in a dialog could press whichever button is next in line.
    // createFormButton() turns this on again for its buttons.
    setAutoDefault(false);
    // A click leaves the focus in the field, where Return confirms the typed name.
    setFocusPolicy(Qt::TabFocus);
}

KDrawButton* KDrawButton::createImageButton(int id, const QString& icon, const QString& text)
{
    auto* const button = new KDrawButton(id, icon, text, NuvoThemeSupports::ST_Small);
    button->applyThemeClass("NuvoButton_Status");
    button->setFixedSize(scaled(28), scaled(24));
    // No text is drawn on this kind, so describe() supplies it in other ways.
    button->describe(icon, text);
    return button;
}

KDrawButton* KDrawButton::createFormButton(int id, const QString& text)
{
    auto* const button = new KDrawButton(id, QString(), text, NuvoThemeSupports::ST_Large);
    button->setText(text);
    button->setMinimumWidth(scaled(86));
    button->getThemeSupports()->setFocusFrameEnabled(true);
    button->setAutoDefault(true);
    return button;
}

KDrawButton* KDrawButton::createPlaceButton(int id, const QString& icon, const QString& text, int width)
{
    auto* const button = new KDrawButton(id, icon, text, NuvoThemeSupports::ST_Large);
    button->setIcon(KDrawHelper::loadIcon(icon));
    button->setText(text);
    // The text is elided if it doesn't fit the fixed width, and the tooltip still shows it whole.
    button->setToolTip(plainToolTip(text));
    button->setTextAutoElide(true);
    button->setShrinkable(true);
    button->setFixedWidth(width);
    return button;
}

// Return must press the focused button, not the dialog's default button.
void KDrawButton::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        click();
    else
        NuvoButton::keyPressEvent(event);
}

void KDrawButton::describe(const QString& icon, const QString& text)
{
    setIcon(KDrawHelper::loadIcon(icon));
    setToolTip(plainToolTip(text));
    setAccessibleName(text);
}

// Stores the second state without showing it; the button changes when useAlternateImage(true) is
// called.
void KDrawButton::setAlternateImage(const QString& icon, const QString& text)
{
    m_alternateIcon = icon;
    m_alternateText = text;
}

// Needs setAlternateImage() first, or the icon name and text are empty. Replaces the icon, tooltip
// and accessible name but not a visible text, so it suits image buttons.
void KDrawButton::useAlternateImage(bool isUsed)
{
    describe(isUsed ? m_alternateIcon : m_icon, isUsed ? m_alternateText : m_text);
}

#include "moc_KDrawButton.cpp"
