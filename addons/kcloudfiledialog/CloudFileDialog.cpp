/*
 * Adapts KslInputBox to the KCfdInputBoxBase interface, for opening and saving files and for
 * choosing folders. Call setParams() before exec(): it copies the input, but keeps only a pointer
 * to the output, which must exist until exec() has returned. The chosen paths are returned and
 * also written to the output, under a key that tells local paths from cloud ones.
 */
#include "core/FileKinds.h"
#include "core/KCfdInputBoxBase.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/KslInputBox.h"

#include <QFileInfo>
#include <QRegularExpression>

namespace {

// Converts filters from the format of Qt's dialogs, such as "Texts (*.txt *.md);;All (*)", to that of
// KslInputBox.
QString toSuiteFilters(const QString& filters)
{
    // Text with a bar is already in the target format.
    if (filters.contains('|'))
        return filters;
    static const QRegularExpression patterns("\\(([^()]*)\\)\\s*$");
    QStringList parts;
    for (const QString& filter : filters.split(";;", Qt::SkipEmptyParts)) {
        const QString listed = patterns.match(filter).captured(1);
        // Each filter becomes a pair of label and patterns: the example gives "Texts (*.txt
        // *.md)|*.txt;*.md|All (*)|*". A filter without parentheses serves as both.
        parts << filter << (listed.isEmpty() ? filter : listed).simplified().replace(' ', ';');
    }
    return parts.join('|');
}

// Returns whether the folder belongs to the cloud. Such folders are on this machine, too.
bool isInCloud(const QString& folder)
{
    return cloudDriveIsUnderRoot(folder) || corvane::checkIsCloudFile(folder);
}

class CloudFileDialog : public KCfdInputBoxBase
{
public:
    void setParams(int, int, const Parameters& input, Parameters& output, bool) override
    {
        m_input = input;
        m_output = &output;
    }
    void setPalette(const QPalette& palette) override { m_dialog.setThemePalette(palette); }
    void setModal(bool) override {}

    QStringList exec(QWidget* parent, int mode, const Callback& closed) override
    {
        const bool isOfFolders = m_input.value("IsOpenDirDialog").toInt() != 0;
        if (!isOfFolders && mode == 0)
            prepareSaving();
        Parameters unused;
        m_dialog.init(nullptr, nullptr, &m_input, m_output ? m_output : &unused, false);
        const QStringList paths = m_dialog.showModal(parent, isOfFolders ? 1 : mode);
        if (closed)
            closed();
        if (!paths.isEmpty() && m_output) {
            // An absolute path isn't enough for a folder, because cloud folders also have a path
            // on this machine. Files with an absolute path count as local.
            const bool isLocal =
                QFileInfo(paths.first()).isAbsolute() && !(isOfFolders && isInCloud(paths.first()));
            m_output->insert(isLocal ? "OpenFileNames" : "CloudFilePath",
                             isLocal ? paths.join('|') : paths.first());
        }
        return paths;
    }

private:
    void prepareSaving()
    {
        m_input["Filters"] = toSuiteFilters(m_input.value("Filters"));
        m_input["IsConfirmOverwrite"] = "1";
        const QFileInfo original(m_input.value("OriginalFullName"));
        // A folder that the caller has set takes precedence over that of the original file.
        if (m_input.value("InitialDir").isEmpty() && original.isAbsolute())
            m_input["InitialDir"] = original.path();
    }

    KslInputBox m_dialog;
    Parameters m_input;
    Parameters* m_output = nullptr;
};

} // namespace

extern "C" Q_DECL_EXPORT KCfdInputBoxBase* CreateCfdInputBoxProxy()
{
    // The caller owns the object.
    return new CloudFileDialog;
}
