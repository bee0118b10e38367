#include "TextRecognition.h"

#include "runtime/KxLoggerLite.h"

#include <QImage>
#include <QPainter>
#include <QRegularExpression>

#include <algorithm>
#include <memory>

#include <omp.h>
#include <tesseract/baseapi.h>

namespace {

// Limits recognition to one thread. With several, threads wait for each other in a busy loop: if other
// programs are busy, a text that takes a third of a second on one thread can take minutes.
class SingleThread
{
public:
    SingleThread() { omp_set_max_active_levels(0); }
    ~SingleThread() { omp_set_max_active_levels(m_levels); }

private:
    const int m_levels = omp_get_max_active_levels();
};

// Loads the dictionaries of all installed languages. Returns false if there are none.
bool loadLanguages(tesseract::TessBaseAPI& reader)
{
    reader.Init(nullptr, "eng"); // also finds the folder of the others, even if this one is missing
    std::vector<std::string> installed;
    reader.GetAvailableLanguagesAsVector(&installed);
    // The first language is preferred, and Cyrillic letters look like Latin ones: English words would be read
    // in Cyrillic.
    const auto behindEnglish = std::find(installed.rbegin(), installed.rend(), "eng").base();
    std::stable_partition(installed.begin(), behindEnglish,
                          [](const std::string& language) { return language != "bel" && language != "bul"; });
    std::string languages;
    for (const std::string& language : installed) {
        if (language != "osd") // knows only how pages lie
            languages += (languages.empty() ? "" : "+") + language;
    }
    return !languages.empty() && reader.Init(nullptr, languages.c_str()) == 0;
}

// Estimates the image's resolution in dots per inch, as if it filled a sheet of paper in one direction and
// went beyond it in the other. With one that is far too low, the recogniser searches for letters in the dots
// of printed pictures, which takes minutes. With one that is too high, it misses text, as in long
// screenshots.
int estimatedResolution(const QImage& image)
{
    constexpr double sheetWidth = 8.3; // in inches
    constexpr double sheetLength = 11.7;
    constexpr int lowest = 96;    // of screenshots
    constexpr int highest = 2400; // that the recogniser accepts
    const auto [shorter, longer] = std::minmax({image.width(), image.height()});
    return qBound(lowest, qRound(qMin(shorter / sheetWidth, longer / sheetLength)), highest);
}

// Returns how many lines of the text are numbers, perhaps with a unit, and follow three other such lines.
// Fewer in a row are an event's date and time, a member's telephone numbers or an offer's prices.
int numbersInSequence(const QString& text)
{
    constexpr int numbersOfAnEntry = 3; // at most
    const QRegularExpression digit("\\p{Nd}"), letter("\\p{L}");
    int count = 0;
    int sequence = 0;
    for (const QString& line : text.split('\n', Qt::SkipEmptyParts)) {
        sequence = line.count(digit) >= line.count(letter) ? sequence + 1 : 0;
        count += sequence > numbersOfAnEntry;
    }
    return count;
}

// Returns whether the text is a table that was read column by column, so that nobody can tell which price
// belongs to which name. Then it has many more lines with only numbers than `across`, the same image's text
// read across columns. A small table in a long text has few for its length. If a text is beside the table,
// returns false, because its sentences would be broken up.
bool isTornTable(const QString& text, const QString& across)
{
    constexpr int charactersPerNumber = 80; // at most, in a table
    constexpr int lettersPerLine = 20;      // at least, in sentences
    const QRegularExpression letter("\\p{L}"), endOfSentence("\\p{Ll}[.!?](\\s+\\p{Lu}|$)");
    const QStringList linesAcross = across.split('\n');
    int inSentences = 0;
    for (const QString& paragraph : text.split("\n\n")) {
        // A table's rows can also begin with a small letter, but aren't sentences.
        if (!paragraph.contains(endOfSentence))
            continue;
        for (const QString& line : paragraph.split('\n', Qt::SkipEmptyParts)) {
            if (line[0].isLower() && line.count(letter) >= lettersPerLine && !linesAcross.contains(line))
                inSentences += line.size();
        }
    }
    return inSentences * 10 < text.size() &&
           (numbersInSequence(text) - numbersInSequence(across)) * charactersPerNumber > text.size();
}

} // namespace

QString textIn(const QImage& image)
{
    constexpr int longestSide = 32767; // that the recogniser accepts, in pixels
    if (image.isNull() || qMax(image.width(), image.height()) > longestSide)
        return {};
    const SingleThread alone;
    tesseract::TessBaseAPI reader;
    if (!loadLanguages(reader)) {
        KxLoggerLite::writeError("ktoast", "can't read texts, because no language is installed for it");
        return {};
    }
    reader.SetVariable("debug_file", "/dev/null"); // else it prints a line for each image without text
    QImage grey(image.size(), QImage::Format_Grayscale8);
    grey.fill(Qt::white); // seen through transparent images
    QPainter(&grey).drawImage(grey.rect(), image);
    const int resolution = estimatedResolution(image);
    QString text;
    double mostRead = 0; // number of characters, multiplied by how certain they are
    // The automatic mode finds columns and tables, but misses single letters, and whole lines of receipts,
    // invoices and photos. The other mode reads across columns, so it must read clearly more to be preferred,
    // unless the columns are those of a table.
    constexpr double clearly = 1.05;
    constexpr double almost = 0.9;
    for (const auto mode : {tesseract::PSM_AUTO, tesseract::PSM_SINGLE_BLOCK}) {
        reader.SetPageSegMode(mode);
        reader.SetImage(grey.constBits(), grey.width(), grey.height(), 1, grey.bytesPerLine());
        reader.SetSourceResolution(resolution);
        const std::unique_ptr<char[]> found(reader.GetUTF8Text());
        const QString foundText = QString::fromUtf8(found.get()).trimmed();
        const double read = foundText.simplified().size() * reader.MeanTextConf();
        if (text.isEmpty() || read > (isTornTable(text, foundText) ? almost : clearly) * mostRead) {
            text = foundText;
            mostRead = read;
        }
    }
    return text;
}
