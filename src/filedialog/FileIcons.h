#pragma once

#include <QIcon>

class QFileInfo;

// Returns the icon of a file in a list. If it isn't available yet, returns one that stands for all files, and
// calls the list's slot onIconGot(QIcon) later.
QIcon fileIconFor(const QObject* list, const QFileInfo& file);

// Returns the icon of files with such a name, whether or not there is one.
QIcon fileIconOfName(const QString& name);
