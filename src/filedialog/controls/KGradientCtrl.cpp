/*
 * Stacks a button and a text field, so that a label can be edited in place. The button's text is
 * the label: startEditing() copies it into the field and shows the field, and endEditing() copies
 * the result back. Whether the field is hidden tells whether a renaming is in progress, so further
 * calls of endEditing() after the first do nothing.
 */
#include "filedialog/controls/KGradientCtrl.h"

#include "filedialog/controls/KDrawButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QGraphicsOpacityEffect>
#include <QPropertyAnimation>
#include <QStackedLayout>

namespace {

constexpr int FadeTime = 500;

} // namespace

KGradientCtrl::KGradientCtrl(int id, const QString& icon, const QString& label, QWidget* parent)
    : QWidget(parent)
    , m_button(KDrawButton::createPlaceButton(id, icon, label, scaled(160)))
    , m_editor(new NuvoLineEditor(nullptr, true, NuvoThemeSupports::ST_Large))
{
    m_editor->setAccessibleName(label);
    auto* const layout = new QStackedLayout(this);
    layout->addWidget(m_button);
    layout->addWidget(m_editor);
    // The size comes from the button alone, so it stays the same while the field is shown.
    setFixedSize(m_button->width(), m_button->sizeHint().height());
    connect(m_button, &NuvoButton::clicked, this, &KGradientCtrl::clicked);
    connect(m_editor, &NuvoLineEditor::editingFinished, this, &KGradientCtrl::endEditing);
}

// Disconnects the field, which still loses the focus while it is deleted.
KGradientCtrl::~KGradientCtrl()
{
    m_editor->disconnect(this);
}

QString KGradientCtrl::label() const
{
    return m_button->text();
}

void KGradientCtrl::startEditing()
{
    m_editor->setText(label());
    static_cast<QStackedLayout*>(layout())->setCurrentWidget(m_editor);
    m_editor->selectAll();
    m_editor->setFocus();
}

bool KGradientCtrl::syncWithControl(const QWidget* pressed)
{
    if (m_editor->isHidden() || m_editor == pressed || m_editor->isAncestorOf(pressed))
        return false;
    endEditing();
    return true;
}

void KGradientCtrl::endEditing()
{
    if (m_editor->isHidden())
        return;
    const QString text = m_editor->text().trimmed();
    // Hiding the field takes its focus away, which can emit editingFinished() again. The nested
    // call then returns at the check above.
    static_cast<QStackedLayout*>(layout())->setCurrentWidget(m_button);
    // A name of spaces only has been trimmed to an empty one, so it is dropped too.
    if (text.isEmpty() || text == label())
        return;
    m_button->setText(text);
    m_button->setToolTip(plainToolTip(text));
    // Emitted last, so that receivers already get the new name from label().
    Q_EMIT labelChanged(text);
}

void KGradientCtrl::startFadeOut()
{
    setEnabled(false);
    auto* const effect = new QGraphicsOpacityEffect(this);
    setGraphicsEffect(effect);
    auto* const fading = new QPropertyAnimation(effect, "opacity", this);
    fading->setDuration(FadeTime);
    fading->setStartValue(1.0);
    fading->setEndValue(0.0);
    connect(fading, &QPropertyAnimation::finished, this, [this] {
        hide();
        Q_EMIT fadedOut();
    });
    // The animation deletes itself, but the effect stays at opacity 0, so the widget would remain
    // invisible even if shown again.
    fading->start(QAbstractAnimation::DeleteWhenStopped);
}

#include "moc_KGradientCtrl.cpp"
