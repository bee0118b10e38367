/*
 * Decides from a fixed table which file types keep a document's extension data, and whether a name
 * or type is a template. Filters are descriptions and patterns in turn, so part p belongs to
 * filter p / 2 when counting from 0, and to p / 2 + 1 in the dialog's own count.
 * chooseSaveFormat() moves the choice to a filter with the program's format; the other methods
 * only answer questions.
 */
#include "filedialog/SaveFormats.h"

#include "filedialog/KFileDialogEx.h"
#include "platform/krt/kcmc.h"

#include <algorithm>

namespace {

// The formats of one program. Lists are separated by spaces.
struct ProgramFormats
{
    const char* program;
    // Parts of the descriptions of types that keep extension data. If empty, all types keep it.
    const char* keepingData;
    const char* officialFormats;
    // Features that let the official formats keep the data. One supported feature is enough.
    const char* officialSwitches;
    // The format for documents with extension data. officialFormat replaces it if programs prefer official
    // formats.
    const char* format;
    const char* officialFormat;
    const char* templateNames;
    const char* templateTypes;
};

constexpr ProgramFormats Programs[] = {
    {"vek", "docx dotx docm dotm", "uot", "VEKUof OfficialFakeUOT", "docx", "uot",
     ".vekt .dot .dotx .dotm .crtx .uott", "*.vekt *.dot *.crtx *.uott"},
    {"plix", "xlsx xlsm xltx xltm", "uos", "OpenUpPlixUof", "xlsx", "uos",
     ".plixt .xlt .xltx .xltm .crtx .uost", "*.plixt *.xlt *.uost *.crtx"},
    {"vorn", "", "", "", "pptx", "uop", ".orvot .pot .potx .potm .crtx .uopt",
     "*.orvot *.pot *.crtx *.uopt3"},
    {"pdf", "pdf", "", "", "pdf", "", "", ""},
};

// Returns null for a program that isn't in the table, so callers must check.
const ProgramFormats* formatsOf(const QString& program, Qt::CaseSensitivity sensitivity = Qt::CaseInsensitive)
{
    const auto found = std::find_if(std::begin(Programs), std::end(Programs), [&](const ProgramFormats& one) {
        return program.compare(QLatin1String(one.program), sensitivity) == 0;
    });
    return found == std::end(Programs) ? nullptr : found;
}

QStringList words(const char* text)
{
    return QString(text).split(' ', Qt::SkipEmptyParts);
}

bool containsAny(const QString& text, const QStringList& parts)
{
    return std::any_of(parts.begin(), parts.end(), [&](const QString& part) { return text.contains(part); });
}

// Returns the index of the first part that contains the format for documents with extension data, or -1.
int findSaveFilterIndex(const QStringList& filterParts, const QString& program, const QString& programFormat,
                        QString& extension)
{
    const ProgramFormats* const formats = formatsOf(program);
    const bool isOfficial = formats && programFormat == "UOF30" && *formats->officialFormat;
    // Empty for an unknown program. Since every text contains an empty string, the result is then
    // 0 with an empty extension, which chooseSaveFormat() rejects.
    const QString preferred = formats ? (isOfficial ? formats->officialFormat : formats->format) : "";
    extension.clear();
    for (int part = 0; part < filterParts.size(); ++part) {
        if (filterParts[part].contains(preferred)) {
            extension = preferred;
            return part;
        }
    }
    return -1;
}

// Returns the numbers of the filters that keep extension data, from 0 on.
QVector<int> extensionDataFilterIndices(const QStringList& filterParts, const QString& program,
                                        bool officialFormatsKeepIt)
{
    QVector<int> indices;
    const ProgramFormats* const formats = formatsOf(program);
    if (!formats)
        return indices;
    const QStringList keeping =
        words(formats->format) + (officialFormatsKeepIt ? words(formats->officialFormat) : QStringList());
    for (int part = 0; part < filterParts.size(); ++part) {
        // The increment skips the pattern after a matching description, so that the filter isn't
        // listed twice: in "docx|*.docx", part 0 adds 0 and part 1 is passed over.
        if (containsAny(filterParts[part], keeping))
            indices.append(part++ / 2);
    }
    return indices;
}

} // namespace

SaveFormats::SaveFormats(const KFileDialogEx& dialog)
    : m_dialog(dialog)
{}

bool SaveFormats::keepsExtensionData(const QString& type, const QString& program)
{
    if (!krt::kcmc::support("CheckExtData"))
        return true;
    const ProgramFormats* const formats = formatsOf(program, Qt::CaseSensitive);
    if (!formats)
        return false;
    if (!*formats->keepingData || containsAny(type, words(formats->keepingData)))
        return true;
    // For "vek", a type with "uot" gets here and keeps the data only if VEKUof or OfficialFakeUOT
    // is supported.
    const QStringList switches = words(formats->officialSwitches);
    return containsAny(type, words(formats->officialFormats)) &&
           std::any_of(switches.begin(), switches.end(), krt::kcmc::support);
}

bool SaveFormats::checkSaveExtensionWithExtObjects(int filterIndex) const
{
    QString extension;
    // If no filter contains the program's format, the answer is true whatever type is chosen.
    if (findSaveFilterIndex(m_dialog.request().filters.split('|'), m_dialog.options().appName,
                            m_dialog.options().appDefExt, extension) < 0)
        return true;
    // Descriptions have even positions: filter 3 has its description in part 4. An index out of
    // range gives an empty text.
    const QString type = m_dialog.allFilters().split('|').value(2 * filterIndex - 2);
    return m_dialog.options().extObjects > 0 && keepsExtensionData(type, m_dialog.options().appName);
}

// Returns true only if it has replaced both arguments; otherwise they keep their values.
bool SaveFormats::chooseSaveFormat(int& filterIndex, QString& defaultExtension) const
{
    if (!krt::kcmc::support("CheckExtData") || m_dialog.request().isOpenDialog ||
        m_dialog.options().extObjects < 1)
        return false;
    const QStringList parts = m_dialog.request().filters.split('|');
    // A type that keeps the data already is left alone. The list counts from 0, filterIndex from
    // 1.
    if (extensionDataFilterIndices(parts, m_dialog.options().appName, m_dialog.options().uofSupportsExtData)
            .contains(filterIndex - 1))
        return false;
    QString extension;
    const int part =
        findSaveFilterIndex(parts, m_dialog.options().appName, m_dialog.options().appDefExt, extension);
    // The preferred filter may be chosen already, though the list above lacks it: an official
    // format while uofSupportsExtData is false.
    if (part < 0 || extension.isEmpty() || part / 2 + 1 == filterIndex)
        return false;
    // With "Texts|*.txt|Documents|*.docx" in "vek", "docx" is found in part 3, so the index
    // becomes 3 / 2 + 1 = 2.
    filterIndex = part / 2 + 1;
    defaultExtension = extension;
    return true;
}

bool SaveFormats::isTemplateFileName(const QString& name) const
{
    const ProgramFormats* const formats = formatsOf(m_dialog.options().appName);
    // An unknown program has no endings, so no name counts as a template.
    const QStringList endings = words(formats ? formats->templateNames : "");
    return std::any_of(endings.begin(), endings.end(),
                       [&](const QString& ending) { return name.endsWith(ending, Qt::CaseInsensitive); });
}

bool SaveFormats::isTemplateTypeSelected() const
{
    const ProgramFormats* const formats = formatsOf(m_dialog.options().appName);
    // Without a face, the answer is false. A part of the text is enough, so "*.dot" also finds
    // "*.dotx" and "*.dotm".
    return formats && m_dialog.face() &&
           containsAny(m_dialog.face()->fileTypeText(), words(formats->templateTypes));
}
