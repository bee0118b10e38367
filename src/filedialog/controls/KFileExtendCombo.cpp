/*
 * Turns a filter string into the entries of a combo box, and looks up the patterns of the chosen
 * entry in the same string.
 */
#include "filedialog/controls/KFileExtendCombo.h"

#include "filedialog/TypedNames.h"

KFileExtendCombo::KFileExtendCombo(int id, QWidget* parent)
    : NuvoComboBox(parent)
{
    setObjectName(QString::number(id));
    setShrinkable(true);
}

void KFileExtendCombo::setFilterItems(const QString& filters, int index)
{
    m_filters = filters;
    const QStringList parts = filters.split('|');
    clear();
    // A last description without a pattern is dropped: "A|*.a|B" offers only "A".
    for (int part = 0; part + 1 < parts.size(); part += 2)
        addItem(parts[part]);
    setCurrentIndex(index >= 0 && index < count() ? index : 0);
}

QStringList KFileExtendCombo::currentPatterns() const
{
    return patternsOf(m_filters, currentIndex() + 1);
}

#include "moc_KFileExtendCombo.cpp"
