#include "web/bridge/dispatch/PageLimits.h"

#include <QByteArray>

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
