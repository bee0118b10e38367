#pragma once

#include "platform/Export.h"

#include <QFont>
#include <QObject>
#include <QString>

namespace pugi {
class xml_node;
}

// The font that a skin provides for the whole application. Owned by the skin.
class CORVANE_EXPORT KFontLoader : public QObject
{
    Q_OBJECT

public:
    explicit KFontLoader(QObject* parent = nullptr);
    ~KFontLoader() override;

    // Reads which font file the theme names. Call setup() to use it.
    void setupXml(const pugi::xml_node& font);
    // Registers the font file and sets font() to its first family.
    void setup();
    void reset();

    QFont font() const;
    void setDefaultFont(const QFont& font);
    void setSkinPath(const QString& folder);

private:
    int registerFontFile() const;

    QString m_path;
    QString m_customPath;
    QString m_skinPath;
    int m_fontId = -1;
    QFont m_defaultFont;
    QFont m_font;
};
