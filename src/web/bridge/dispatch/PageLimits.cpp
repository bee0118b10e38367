#include "web/bridge/dispatch/PageLimits.h"

#include <QSize>
#include <QUrl>
#include <QVariant>

QSize corvane::limits::windowSize(const QSize& wanted, const QUrl& stranger)
{
    constexpr QSize smallest(160, 80);
    return stranger.isEmpty() ? wanted : wanted.expandedTo(smallest);
}

bool corvane::limits::isQuickToRead(const QByteArray& json)
{
    if (json.size() <= MostValues || json.size() > LongestMessage)
        return json.size() <= MostValues;
    int values = 0;
    bool isInString = false;
    for (int place = 0; place < json.size() && values <= MostValues; ++place) {
        const char character = json[place];
        if (character == '"')
            isInString = !isInString;
        else if (character == '\\')
            ++place;
        else if (!isInString && (character == ',' || character == '[' || character == '{'))
            ++values;
        else if (!isInString && character == '/') // a comment could contain a quotation mark
            return false;
    }
    return values <= MostValues;
}

int corvane::limits::lengthInScript(const QByteArray& text)
{
    constexpr uchar FirstOfSeveralBytes = 0xC0;
    int length = 0;
    for (const char character : text) {
        const uchar byte = uchar(character);
        if (byte == '"' || byte == '\\' || byte == '\n')
            length += 4;
        else if (byte < ' ' || byte == '<' || byte >= FirstOfSeveralBytes)
            length += 7;
        else if (byte < 0x80)
            ++length;
    }
    return length;
}

int corvane::limits::lengthOf(const QVariant& value, int emptyLength)
{
    int length = emptyLength + value.toString().size();
    for (const QVariant& element : value.toList())
        length += lengthOf(element, emptyLength);
    const QVariantMap members = value.toMap();
    for (auto member = members.begin(); member != members.end(); ++member)
        length += member.key().size() + lengthOf(*member, emptyLength);
    return length;
}
