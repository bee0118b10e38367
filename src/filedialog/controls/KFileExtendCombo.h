#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <QStringList>

// The types that the file dialog offers.
class CORVANE_EXPORT KFileExtendCombo : public NuvoComboBox
{
    Q_OBJECT

public:
    explicit KFileExtendCombo(int id, QWidget* parent = nullptr);

    // Descriptions and patterns by turns, separated by "|". An index that isn't there chooses the first.
    void setFilterItems(const QString& filters, int index);
    const QString& filters() const { return m_filters; }
    // "*.doc", "*.docx" of the chosen type.
    QStringList currentPatterns() const;

private:
    QString m_filters;
};
