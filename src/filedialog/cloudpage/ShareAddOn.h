#pragma once

#include <QtGlobal>

class QWidget;

// The function of the add-on "ksharedoc". Shows a dialog for sharing the file. Strings end with a zero.
extern "C" Q_DECL_EXPORT void docshareCloudFile(int flag, const ushort* fileId, const ushort* fileName,
                                                const ushort* from, QWidget* host);
