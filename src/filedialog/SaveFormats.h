#pragma once

#include "platform/Export.h"

#include <QString>

class KFileDialogEx;

// Knows for a dialog which formats keep all that its document holds, and which are those of templates.
// Doesn't own the dialog. Filters are counted from 1 on.
class CORVANE_TEST_EXPORT SaveFormats
{
public:
    explicit SaveFormats(const KFileDialogEx& dialog);

    static bool keepsExtensionData(const QString& type, const QString& program);
    // Returns whether the filter's type keeps the document's extension data.
    bool checkSaveExtensionWithExtObjects(int filterIndex) const;
    // Replaces filter and extension if the document would lose data in them. Returns whether it has done so.
    bool chooseSaveFormat(int& filterIndex, QString& defaultExtension) const;
    bool isTemplateFileName(const QString& name) const;
    bool isTemplateTypeSelected() const;

private:
    const KFileDialogEx& m_dialog;
};
