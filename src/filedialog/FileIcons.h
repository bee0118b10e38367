#pragma once

#include <QIcon>

class QFileInfo;

// The icon of a file in a list. Until it is there, one that stands for all files; then the list's slot
// onIconGot(QIcon) is called.
QIcon fileIconFor(const QObject* list, const QFileInfo& file);
