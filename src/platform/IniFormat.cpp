/*
 * Converts between typed values and lines of text, in both directions. parseIni() splits a file
 * into lines, tracks the current group and lets readValue() choose a reader by the value's first
 * character. iniSection() and iniLine() write the opposite way through escapedName() and
 * valueText(). Each value must stay on one line, because the reader splits at line breaks before
 * it looks at quotes. A change to one direction therefore needs the matching change in the other.
 */
#include "platform/IniFormat.h"

#include "platform/Diagnostics.h"

#include <QDataStream>
#include <QIODevice>
#include <QPoint>
#include <QRect>
#include <QSize>
#include <QStringBuilder>
#include <QStringList>

#include <algorithm>
#include <cmath>

namespace platform {

namespace {

// Used for writing and reading. Stored "@Variant" texts depend on it, so another version could
// make existing files unreadable.
constexpr QDataStream::Version StreamVersion = QDataStream::Qt_5_15;

QString quoted(const QString& text)
{
    QString result = "\"";
    for (int i = 0; i < text.size(); ++i) {
        const QChar character = text[i];
        if (character == '"' || character == '\\') {
            result += '\\';
            result += character;
        } else if (character == '\n') {
            result += "\\n";
        } else if (character.isHighSurrogate() && i + 1 < text.size() && text[i + 1].isLowSurrogate()) {
            // Both halves of a pair are copied together, because UTF-8 can represent only the
            // pair. A half that stands alone would be lost there and is escaped below.
            result += character;
            result += text[++i];
        } else if (character.unicode() < 0x20 || character.isSurrogate()) {
            result += QString("\\u%1").arg(ushort(character.unicode()), 4, 16, QChar('0'));
        } else {
            result += character;
        }
    }
    return result + '"';
}

// Reads a quoted string that begins at position, and moves position behind it.
bool readQuoted(const QString& text, int& position, QString& result)
{
    // Empty but not null, so that "" is read as an existing, empty string.
    result = QString("");
    for (++position; position < text.size(); ++position) {
        const QChar character = text[position];
        if (character == '"') {
            ++position;
            return true;
        }
        if (character != '\\') {
            result += character;
            continue;
        }
        if (++position >= text.size())
            return false;
        if (text[position] == 'n') {
            result += '\n';
        } else if (text[position] == 'u') {
            bool isNumber = false;
            const QString digits = text.mid(position + 1, 4);
            result += QChar(digits.toUShort(&isNumber, 16));
            // The length is checked too, because toUShort() also accepts the shorter rest of a
            // text that ends early, such as "41".
            if (!isNumber || digits.size() < 4)
                return false;
            position += 4;
        } else {
            // Any other character stands for itself, which covers the escaped quote and backslash.
            result += text[position];
        }
    }
    return false;
}

// Expects "[" at position 0 and then quoted items. A comma after the last item is accepted, and
// "[]" gives an empty list.
bool readList(const QString& text, QVariant& result)
{
    QStringList list;
    int position = 1;
    const auto skipBlanks = [&] {
        while (position < text.size() && text[position].isSpace())
            ++position;
    };
    for (skipBlanks(); position < text.size() && text[position] == '"'; skipBlanks()) {
        QString item;
        if (!readQuoted(text, position, item))
            return false;
        list << item;
        skipBlanks();
        if (position < text.size() && text[position] == ',')
            ++position;
    }
    result = list;
    // The loop stops at the first character that doesn't begin a quoted item. This must be the
    // final bracket: ["a", b] stops at b and fails.
    return position == text.size() - 1 && text[position] == ']';
}

QString numbers(std::initializer_list<int> values)
{
    QStringList texts;
    for (int value : values)
        texts << QString::number(value);
    return texts.join(' ');
}

// Returns a value without a plain form as "@Type(content)".
QString typed(const QVariant& value)
{
    switch (int(value.type())) {
    case QMetaType::LongLong:
        return "@Int64(" + value.toString() + ")";
    case QMetaType::UInt:
        return "@UInt(" + value.toString() + ")";
    case QMetaType::ULongLong:
        return "@UInt64(" + value.toString() + ")";
    case QMetaType::QByteArray:
        return "@Bytes(" + QString::fromLatin1(value.toByteArray().toBase64()) + ")";
    case QMetaType::QSize:
        return "@Size(" + numbers({value.toSize().width(), value.toSize().height()}) + ")";
    case QMetaType::QPoint:
        return "@Point(" + numbers({value.toPoint().x(), value.toPoint().y()}) + ")";
    case QMetaType::QRect: {
        const QRect rect = value.toRect();
        return "@Rect(" + numbers({rect.x(), rect.y(), rect.width(), rect.height()}) + ")";
    }
    default:
        break;
    }
    // The original text goes back unchanged, so a file that is read and written again keeps values
    // that this program can't interpret.
    if (value.userType() == qMetaTypeId<UnreadValue>())
        return value.value<UnreadValue>().text;
    // Whatever is left is streamed together with its type, including the infinite and NaN numbers
    // that valueText() passes on. Base64 keeps the bytes on one line.
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream.setVersion(StreamVersion);
    stream << value;
    return "@Variant(" + QString::fromLatin1(bytes.toBase64()) + ")";
}

// Reads a stored QVariant. Returns false if its type isn't registered or has no stream operators.
bool readVariant(const QByteArray& bytes, QVariant& result)
{
    // Looks at the header first: the type, a null flag and, for a registered type, its name. The
    // stream then returns to the start, because QVariant reads the header itself.
    QDataStream stream(bytes);
    stream.setVersion(StreamVersion);
    // For an unknown type, QVariant would write a warning each time.
    quint32 type = 0;
    qint8 isNull = 0;
    stream >> type >> isNull;
    if (type == QMetaType::User) {
        QByteArray name;
        stream >> name;
        // The name decides, because the numbers of registered types can differ from one run to the
        // next.
        if (QMetaType::type(name) == QMetaType::UnknownType)
            return false;
    }
    stream.device()->seek(0);
    stream >> result;
    return stream.status() == QDataStream::Ok;
}

// Splits at the first "(": "@Size(640 480)" gives the type "Size" and the content "640 480". An
// unknown type name makes the value invalid.
bool readTyped(const QString& text, QVariant& result)
{
    const int open = text.indexOf('(');
    if (open < 0 || !text.endsWith(')'))
        return false;
    const QString type = text.mid(1, open - 1);
    const QString content = text.mid(open + 1, text.size() - open - 2);
    bool isValid = true;
    // Clears isValid if a part is missing or isn't a number, so "@Size(640)" is rejected by the
    // final return.
    const auto number = [&, parts = content.split(' ')](int index) {
        bool isNumber = false;
        const int value = parts.value(index).toInt(&isNumber);
        isValid = isValid && isNumber;
        return value;
    };

    if (type == "Int64") {
        result = content.toLongLong(&isValid);
    } else if (type == "UInt") {
        result = content.toUInt(&isValid);
    } else if (type == "UInt64") {
        result = content.toULongLong(&isValid);
    } else if (type == "Size") {
        result = QSize(number(0), number(1));
    } else if (type == "Point") {
        result = QPoint(number(0), number(1));
    } else if (type == "Rect") {
        result = QRect(number(0), number(1), number(2), number(3));
    } else if (type == "Bytes" || type == "Variant") {
        // Without this option, wrong characters would be skipped and damaged data accepted.
        const auto decoded =
            QByteArray::fromBase64Encoding(content.toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
        if (!decoded)
            return false;
        // A variant that can be decoded but not loaded isn't an error: its whole text is kept as
        // an UnreadValue.
        if (type == "Bytes")
            result = decoded.decoded;
        else if (!readVariant(decoded.decoded, result))
            result = QVariant::fromValue(UnreadValue{text});
    } else {
        return false;
    }
    return isValid;
}

// Chooses a form from which readValue() recovers the same type. Strings are therefore quoted even
// if they look like numbers: the string 5 is written as "5", the integer as 5.
QString valueText(const QVariant& value)
{
    switch (int(value.type())) {
    case QMetaType::QString:
        return quoted(value.toString());
    case QMetaType::Bool:
        return value.toBool() ? "true" : "false";
    case QMetaType::Int:
        return QString::number(value.toInt());
    case QMetaType::Double: {
        const double number = value.toDouble();
        if (!std::isfinite(number))
            break;
        const QString text = QString::number(number, 'g', QLocale::FloatingPointShortest);
        // The number 2.0 has the shortest text "2", which would be read as an integer, so ".0" is
        // added. "1e+20" is already recognizable.
        return text.contains('.') || text.contains('e') ? text : text + ".0";
    }
    case QMetaType::QStringList: {
        QStringList items;
        for (const QString& item : value.toStringList())
            items << quoted(item);
        return "[" + items.join(", ") + "]";
    }
    default:
        break;
    }
    return typed(value);
}

bool readValue(const QString& text, QVariant& result)
{
    if (text.startsWith('"')) {
        int position = 0;
        QString content;
        // readQuoted() must run first, because it moves position. Text behind the closing quote,
        // as in "a"b, makes the value invalid.
        const bool isComplete = readQuoted(text, position, content) && position == text.size();
        result = content;
        return isComplete;
    }
    if (text.startsWith('['))
        return readList(text, result);
    if (text.startsWith('@'))
        return readTyped(text, result);
    const bool isTrue = text == QLatin1String("true");
    if (isTrue || text == QLatin1String("false")) {
        result = isTrue;
        return true;
    }
    bool isNumber = false;
    result = text.toInt(&isNumber);
    // A leading zero or sign belongs to a string, such as a telephone number or a version.
    if (isNumber && QString::number(result.toInt()) == text)
        return true;
    // Only a digit or "-" may begin a number, so "inf" and "nan" stay strings.
    if (!text.isEmpty() && (text[0].isDigit() || text[0] == '-')) {
        result = text.toDouble(&isNumber);
        // An integer too large for int, such as 3000000000, has neither mark and becomes a string
        // instead of a rounded double.
        if (isNumber && (text.contains('.') || text.contains('e')))
            return true;
    }
    // Replaces the number from the failed attempts. Since the whole rest is the value, "1 ; note"
    // is a string and not 1 with a comment.
    result = text;
    return true;
}

// Writes characters that would confuse parseIni() as "%" and two hexadecimal digits. `reserved`
// must contain "%" itself, or unescapedName() would decode a name's own percent signs.
QString escapedName(const QString& name, QLatin1String reserved)
{
    // Most names need no escaping.
    if (std::all_of(name.begin(), name.end(), [](QChar character) { return character.isLetterOrNumber(); }))
        return name;
    QString result;
    for (int i = 0; i < name.size(); ++i) {
        const QChar character = name[i];
        // The reader trims names, so a blank at either end must be escaped: " a" becomes "%20a".
        // Blanks inside a name stay.
        const bool isOuterBlank = character.isSpace() && (i == 0 || i == name.size() - 1);
        // A wide blank such as U+3000 doesn't fit two digits and becomes "%u3000".
        if (character.unicode() > 0xff && isOuterBlank)
            result += QString("%u%1").arg(ushort(character.unicode()), 4, 16, QChar('0'));
        else if (character.unicode() < 0x20 || isOuterBlank || reserved.contains(character))
            result += QString("%%1").arg(ushort(character.unicode()), 2, 16, QChar('0'));
        else
            result += character;
    }
    return result;
}

QString unescapedName(const QString& name)
{
    if (!name.contains('%'))
        return name;
    QString result;
    for (int i = 0; i < name.size(); ++i) {
        // The "u" is no hexadecimal digit, so the two forms can't be confused.
        const bool isWide = name.mid(i, 2) == "%u";
        const QString digits = isWide ? name.mid(i + 2, 4) : name.mid(i + 1, 2);
        bool isNumber = false;
        const ushort code = name[i] == '%' ? digits.toUShort(&isNumber, 16) : 0;
        // A percent sign without a number behind it is kept, so a handwritten "100%" stays as it
        // is.
        result += isNumber ? QChar(code) : name[i];
        // The loop itself adds the last step: "%20" skips 2 here, "%u3000" skips 4 + 1.
        i += isNumber ? digits.size() + isWide : 0;
    }
    return result;
}

} // namespace

bool parseIni(const QByteArray& text, const QString& fileName, const QString& component,
              const IniEntry& entry)
{
    QString group;
    // After a broken group line, entries are dropped until the next valid one, so that they don't
    // land in the wrong group. Their values are still checked.
    bool isGroupValid = true;
    bool isUnderstood = true;
    int number = 0;
    const auto complain = [&](const char* problem) {
        isUnderstood = false;
        // The three parts are inserted in one step, so a "%2" in the file's name isn't replaced.
        report(Severity::Warning, component,
               QString("%1:%2: %3").arg(fileName, QString::number(number), problem));
    };
    // Runs once more at the end of the text, which covers a last line without a line break.
    for (int start = 0, end = 0; start <= text.size(); start = end + 1) {
        end = text.indexOf('\n', start);
        end = end < 0 ? text.size() : end;
        // Refers to the bytes of `text` without copying them, which keeps skipped comments cheap.
        const QByteArray bytes = QByteArray::fromRawData(text.constData() + start, end - start);
        ++number;
        // Skipped quickly, because files that every program reads at its start consist mostly of comments.
        if (bytes.startsWith(';'))
            continue;
        QString line = QString::fromUtf8(bytes).trimmed();
        if (number == 1 && line.startsWith(QChar(QChar::ByteOrderMark)))
            line.remove(0, 1);
        if (line.isEmpty() || line.startsWith(';') || line.startsWith('#'))
            continue;
        if (line.startsWith('[')) {
            isGroupValid = line.endsWith(']');
            // Trimmed before unescaping, so that escaped blanks at the ends survive. The same
            // order applies to keys below.
            group = unescapedName(line.mid(1, line.size() - 2).trimmed());
            if (!isGroupValid)
                complain("the group's name has no closing bracket");
            continue;
        }
        // The first "=" ends the key, since iniLine() escapes those inside it. A line that begins
        // with "=" has no key and is reported.
        const int equals = line.indexOf('=');
        QVariant value;
        if (equals <= 0)
            complain("neither a group nor a key with a value");
        else if (!readValue(line.mid(equals + 1).trimmed(), value))
            complain("the value is invalid");
        else if (isGroupValid)
            entry(group, unescapedName(line.left(equals).trimmed()), value);
    }
    return isUnderstood;
}

QVariant iniValue(const QString& text)
{
    QVariant value;
    // A failed read can leave a partial value behind, which must not be returned.
    return readValue(text, value) ? value : QVariant();
}

// "/" isn't reserved, so the path stays readable.
QByteArray iniSection(const QString& group)
{
    return '[' + escapedName(group, QLatin1String("%[]")).toUtf8() + "]\n";
}

// "=" would end the key early, while "[", ";" or "#" at its start would turn the line into a group
// or a comment.
QByteArray iniLine(const QString& key, const QVariant& value)
{
    return escapedName(key, QLatin1String("%=[;#")).toUtf8() % '=' % valueText(value).toUtf8() % '\n';
}

// Built-in types are decided by number. For registered types, the value is saved to a temporary
// buffer as a trial, which costs as much as writing it.
bool isStorable(const QVariant& value)
{
    if (value.userType() < QMetaType::User)
        return value.userType() != QMetaType::QObjectStar && value.userType() != QMetaType::VoidStar;
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    return QMetaType::save(stream, value.userType(), value.constData());
}

} // namespace platform
