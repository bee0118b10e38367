#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <QStringList>

// The file dialog's field for the type of files.
class CORVANE_EXPORT KFileExtendCombo : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KFileExtendCombo(int id, QWidget* parent = nullptr);

    // Offers the filters, in which descriptions and patterns alternate, separated by "|". If `index` is out
    // of range, the first filter is chosen.
    void setFilterItems(const QString& filters, int index);
    const QString& filters() const { return m_filters; }
    // Returns the patterns of the chosen type, such as "*.doc" and "*.docx".
    QStringList currentPatterns() const;

private:
    QString m_filters;
};
