#pragma once

#include <QVariantMap>

#include <functional>
#include <vector>

class QSettings;

namespace corvane {

// The text of an INI file in which single values are changed. All other lines, comments included, stay as
// they are. Groups and keys are named as in QSettings.
class IniText
{
public:
    explicit IniText(const QByteArray& text);

    // Returns whether the text has settings, each on a line of its own, or is empty. Other lines don't
    // matter.
    bool isValid() const;
    QByteArray text() const;
    // Calls the function with all values of the text.
    void read(const std::function<void(QSettings&)>& function) const;

    // Sets the values, which are keyed by name, in the group. If they can't be encoded, returns false and
    // leaves the text unchanged.
    bool setValues(const QString& group, const QVariantMap& values);
    // Removes the value of the key and all values below it.
    void removeKey(const QString& group, const QString& key);
    void removeGroup(const QString& group);

private:
    struct Line
    {
        QByteArray text;
        QString group; // ends in a slash, or is empty
        QString key;   // includes the group; empty for a line without a value
        bool isHeader = false;
    };

    void put(const Line& line, const QByteArray& header);
    void removeIf(const std::function<bool(const QString& key)>& isMeant);

    QByteArray m_mark; // the mark of UTF-8 at the start of some files
    bool m_isUtf8;
    std::vector<Line> m_lines;
};

} // namespace corvane
