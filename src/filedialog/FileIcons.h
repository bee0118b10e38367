#pragma once

#include <QIcon>

class QFileInfo;

// Returns the file's icon for a list. If it isn't available yet, returns a general one, and calls the list's
// slot onIconGot(QIcon) later.
QIcon fileIconFor(const QObject* list, const QFileInfo& file);

// Returns the icon for a file name. The file needn't exist.
QIcon fileIconOfName(const QString& name);
