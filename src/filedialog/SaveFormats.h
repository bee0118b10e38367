#pragma once

#include "platform/Export.h"

#include <QString>

class KFileDialogEx;

// Determines which formats keep everything that a dialog's document contains, and which are formats of
// templates. Doesn't own the dialog. Filters are counted from 1.
class CORVANE_TEST_EXPORT SaveFormats
{
public:
    explicit SaveFormats(const KFileDialogEx& dialog);

    static bool keepsExtensionData(const QString& type, const QString& program);
    // Returns whether the filter's type keeps the document's extension data.
    bool checkSaveExtensionWithExtObjects(int filterIndex) const;
    // If the document would lose data, replaces filterIndex and defaultExtension and returns true.
    bool chooseSaveFormat(int& filterIndex, QString& defaultExtension) const;
    bool isTemplateFileName(const QString& name) const;
    bool isTemplateTypeSelected() const;

private:
    const KFileDialogEx& m_dialog;
};
