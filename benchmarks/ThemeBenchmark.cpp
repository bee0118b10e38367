/*
 * Generates an artificial skin in a temporary folder, which the benchmarks share through
 * themeFiles(). The two loading benchmarks read the files anew in each iteration. The two look-up
 * benchmarks load the theme once before the loop and time only the look-up, either in the loader
 * or in a flat hash filled from it.
 */
#include "Beside.h"
#include "ui/theme/KThemeLoader.h"

#include <benchmark/benchmark.h>

#include <QDomDocument>
#include <QHash>
#include <QTemporaryDir>

// Loads a skin's theme, compared with reading its files with QDomDocument, and reads a colour from it,
// compared with a look-up in a hash.

namespace {

constexpr int classCount = 600;

// Two files like those of a skin: a palette, and classes with several states, sizes and a font.
class ThemeFiles
{
public:
    ThemeFiles()
    {
        QByteArray palette = "<shell><theme><style class=\"Palette\">\n";
        // The numbers run from 100 to 139, so "#1f2" and three digits always make a colour of six
        // digits.
        for (int i = 0; i < 40; ++i)
            palette += "    <color name=\"color-" + QByteArray::number(i) + "\" value=\"#1f2" +
                       QByteArray::number(100 + i) + "\"/>\n";
        write("palette.kuip", palette + "</style></theme></shell>\n");

        // Each five classes inherit from each other. The first one contains the background's colours, the
        // others add their own.
        const char* const properties[][3] = {{"text", "background", "border"},
                                             {"text", "title", "focus"},
                                             {"text", "shadow", "border"},
                                             {"text", "arrow", "focus"},
                                             {"text", "title", "mark"}};
        // The theme names the palette in its import, which is why ThemeLoad passes one file and
        // the QDomDocument benchmark opens two.
        QByteArray classes = "<shell><import path=\"palette.kuip\"/><theme>\n";
        for (int i = 0; i < classCount; ++i) {
            // The text begins with the quote that closes the class and leaves its own value open
            // for the quote that follows in the next line. Class 7 thus becomes
            // class="NuvoWidget7" base="NuvoWidget6", while class 5 starts a new chain without a
            // base.
            const QByteArray base = i % 5 ? "\" base=\"NuvoWidget" + QByteArray::number(i - 1) : QByteArray();
            classes += "    <style class=\"NuvoWidget" + QByteArray::number(i) + base + "\">\n";
            int color = i;
            for (const char* property : properties[i % 5]) {
                // Three properties in four states make 12 colours per class and 7200 in all. The
                // remainder keeps the values among the palette's 40; in class 0 the sixth,
                // background-hover, is #1f2106.
                for (const char* state : {"", "-hover", "-down", "-disable"})
                    classes += "        <color name=\"" + QByteArray(property) + state + "\" value=\"#1f2" +
                               QByteArray::number(100 + ++color % 40) + "\"/>\n";
            }
            classes += "        <hint name=\"borderRadius\" value=\"4\"/>\n"
                       "        <hint name=\"borderWidth\" value=\"1\"/>\n"
                       "        <font name=\"text\" family=\"DejaVu Sans\" pixelSize=\"12\"/>\n"
                       "    </style>\n";
        }
        write("theme.kuip", classes + "</theme></shell>\n");
    }

    QString path(const QString& name) const { return m_folder.filePath(name); }

private:
    void write(const QString& name, const QByteArray& text) const
    {
        QFile file(path(name));
        // A short write is fatal too, since a truncated theme would load faster or not at all. The
        // file is closed when the function returns, before anyone reads it.
        if (!file.open(QFile::WriteOnly) || file.write(text) != text.size())
            qFatal("cannot write %s", qPrintable(file.fileName()));
    }

    // Removes the folder when it is destroyed, which for the shared object is at the end of the
    // program.
    QTemporaryDir m_folder;
};

const ThemeFiles& themeFiles()
{
    static const ThemeFiles files;
    return files;
}

} // namespace

static void ThemeLoad(benchmark::State& state)
{
    const QString file = themeFiles().path("theme.kuip");
    for (auto _ : state) {
        // A new loader in each iteration can't keep anything from the one before. Its destruction
        // is part of the time.
        KThemeLoader theme;
        // SkipWithError() only marks the run as failed; the return is what leaves the loop.
        if (!theme.setupXml(file, {}, false, false))
            return state.SkipWithError("the theme doesn't load");
    }
}
BENCHMARK(ThemeLoad)->Unit(benchmark::kMillisecond);

static void QtReadsTheSameFilesWithDom(benchmark::State& state)
{
    for (auto _ : state) {
        for (const char* name : {"palette.kuip", "theme.kuip"}) {
            QFile file(themeFiles().path(name));
            QDomDocument document;
            // This only parses the XML into a tree. It doesn't follow the import or resolve base
            // classes.
            if (!file.open(QFile::ReadOnly) || !document.setContent(&file))
                return state.SkipWithError("the file can't be read");
        }
    }
}
BENCHMARK(QtReadsTheSameFilesWithDom)->Unit(benchmark::kMillisecond);

static void ThemeColorThroughFourBases(benchmark::State& state)
{
    KThemeLoader theme;
    theme.setupXml(themeFiles().path("theme.kuip"), {}, false, false);
    // Only classes whose number is divisible by five define "background", so the search goes from
    // 4 through 3, 2 and 1 to 0.
    const QString themeClass = "NuvoWidget4";
    const QString property = "background-hover";
    bool found = false;
    // Checked once before timing, because a look-up that falls back to the default colour would
    // measure something else.
    theme.getColor(themeClass, property, QColor(), &found);
    if (!found)
        return state.SkipWithError("the deepest base has the colour");
    for (auto _ : state)
        benchmark::DoNotOptimize(theme.getColor(themeClass, property, QColor()));
}
BENCHMARK(ThemeColorThroughFourBases);

static void QtHashOfTheSameColors(benchmark::State& state)
{
    KThemeLoader theme;
    theme.setupXml(themeFiles().path("theme.kuip"), {}, false, false);
    QHash<QString, QColor> colors;
    for (int i = 0; i < classCount; ++i) {
        const QMap<QString, QColor> ofClass = theme.getPropColorsMap("NuvoWidget" + QString::number(i));
        // Class, two colons and property form one key, and the key looked up below must be
        // composed in the same way.
        for (auto color = ofClass.begin(); color != ofClass.end(); ++color)
            colors.insert("NuvoWidget" + QString::number(i) + "::" + color.key(), color.value());
    }
    // Built outside the loop, so that only hashing and comparing are timed and not the joining of
    // strings.
    const QString key = "NuvoWidget4::background-hover";
    for (auto _ : state)
        benchmark::DoNotOptimize(colors.value(key));
}
BENCHMARK(QtHashOfTheSameColors);

static const Beside besides[] = {
    {"Load a theme", "ThemeLoad", "QDomDocument alone", "QtReadsTheSameFilesWithDom"},
    {"A colour through four bases", "ThemeColorThroughFourBases", "QHash", "QtHashOfTheSameColors"},
};
