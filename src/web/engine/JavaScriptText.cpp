#include "web/engine/JavaScriptText.h"

#include "web/bridge/dispatch/PageTrust.h"

namespace corvane {

QString javaScriptLiteral(const QString& text)
{
    constexpr char Digits[] = "0123456789abcdef";
    QString literal;
    literal.reserve(text.size() + 2);
    literal += '"';
    for (const QChar character : text) {
        // LineSeparator and ParagraphSeparator end a line in scripts; "<" could end a script inside a page.
        const bool isPlain = character >= ' ' && character != '<' && character != QChar::LineSeparator &&
                             character != QChar::ParagraphSeparator;
        if (character == '"' || character == '\\')
            literal += '\\';
        if (isPlain) {
            literal += character;
            continue;
        }
        // Texts of pages can consist of millions of such characters.
        literal += QLatin1String("\\u");
        for (int shift = 12; shift >= 0; shift -= 4)
            literal += QLatin1Char(Digits[character.unicode() >> shift & 0xF]);
    }
    return literal + '"';
}

QString onlyOnSite(const QUrl& page, const QString& statements, qint64 age)
{
    if (page.isEmpty())
        return statements;
    const bool isWeb = page.scheme() == "http" || page.scheme() == "https";
    // A page can replace any function, but neither "location" nor its members, nor "document".
    QString condition = "location.protocol===" + javaScriptLiteral(page.scheme() + ':');
    if (isWeb)
        condition +=
            "&&location.host===" + javaScriptLiteral(page.authority(QUrl::FullyEncoded).section('@', -1));
    else if (page.isLocalFile())
        condition += "&&location.pathname===" + javaScriptLiteral(page.path(QUrl::FullyEncoded));
    if (age > 0)
        condition += "&&document.createEvent('Event').timeStamp>=" + QString::number(age);
    return "if(" + condition + "){" + statements + '}';
}

QString replacePageScript(const QUrl& page, const QString& url)
{
    const QString scheme = QUrl(url).scheme();
    const bool isForAll = scheme == "http" || scheme == "https" || scheme == "about";
    const bool isWilling = page.scheme() == "about" || mayOpenEachOther(page, QUrl(url));
    return isWilling && (isForAll || scheme == page.scheme())
               ? "window.location.replace(" + javaScriptLiteral(url) + ")"
               : QString();
}

} // namespace corvane
