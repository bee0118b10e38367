#pragma once

#include <QString>

// The format of prepared themes: a header, the theme files, the classes, their properties, and a heap with
// strings and rare values. Programs keep the file's content as it is and convert only the classes that they
// use.
namespace preparedtheme {

// Change this number when the format changes, or when programs read the same theme files differently.
constexpr quint32 Magic = 0x4b544802;
constexpr quint32 NoClass = 0xffffffff;

struct Header
{
    quint32 magic;
    quint32 checksum; // the checksum of all bytes after this number
    quint32 themeFileCount;
    quint32 sourceCount;
    quint32 classCount;
    quint32 propertyCount;
    quint32 resource; // the position of the "resource" element's text
    quint32 reserved;
};

// A theme file. The first themeFileCount files are those that were given to the loader. The others are
// imported by them.
struct Source
{
    quint64 modified; // as in platform::FileStamp
    quint32 size;
    quint32 checksum;
    quint32 path; // relative to the folder of the prepared theme
    quint32 reserved;
};

// The classes are sorted by hash.
struct Class
{
    quint32 hash;
    quint32 name;
    quint32 base; // an index or NoClass
    quint32 firstProperty;
    quint32 propertyCount;
};

enum Kind : quint32 { Color, Hint, Font, Gradient };

struct Property
{
    quint32 name;
    Kind kind;
    quint32 value; // the colour's QRgb, the hint, or the position of the font or gradient
};

// Returns a hash that is the same on every machine, unlike Qt's.
inline quint32 hashOf(const QString& name)
{
    quint32 hash = 0;
    for (const QChar letter : name)
        hash = hash * 31 + letter.unicode();
    return hash;
}

} // namespace preparedtheme
