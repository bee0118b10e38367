#pragma once

#include "support/Files.h"
#include "ui/theme/KThemeLoader.h"

#include "support/GuiTest.h"

#include <QTemporaryDir>

// Tests with a theme that is read from the test's own files.
class ThemeTest : public support::GuiTest
{
protected:
    QString path(const QString& name) const { return folder.filePath(name); }

    // Writes a file with exactly this text to the theme's folder.
    QString write(const QString& name, const QByteArray& text) const
    {
        return support::writeFile(path(name), text);
    }

    // Writes a theme file with these style elements, and with further elements beside the theme.
    QString writeTheme(const QString& name, const QByteArray& styles,
                       const QByteArray& beside = QByteArray()) const
    {
        return write(name, "<shell>" + beside + "<theme>" + styles + "</theme></shell>");
    }

    bool load(const QByteArray& styles, const QByteArray& beside = QByteArray())
    {
        return theme.setupXml(writeTheme("main.kuip", styles, beside), {folder.path()}, false, false);
    }

    QString color(const QString& themeClass, const QString& property)
    {
        bool found = false;
        const QColor value = theme.getColor(themeClass, property, Qt::magenta, &found);
        return found ? value.name(QColor::HexArgb) : "none";
    }

    int hint(const QString& themeClass, const QString& property)
    {
        return theme.getHint(themeClass, property, -1);
    }

    QTemporaryDir folder;
    KThemeLoader theme;
};
