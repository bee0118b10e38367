#pragma once

#include "ui/controls/NuvoLabel.h"

#include <QRegularExpression>

#include <algorithm>

namespace corvane {

// Lets a wrapped label break lines inside words if a word is longer than a line. Call when the text or the
// width of label has changed.
inline void wrapLongWords(NuvoLabel* label)
{
    const QFontMetrics metrics = label->fontMetrics();
    const QStringList words = label->text().split(QRegularExpression("\\s"));
    label->setWrapAnywhere(std::any_of(words.begin(), words.end(), [&](const QString& word) {
        return metrics.horizontalAdvance(word) > label->width();
    }));
}

} // namespace corvane
