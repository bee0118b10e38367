#pragma once

#include "platform/Export.h"

#include <QFont>
#include <QObject>
#include <QString>

namespace pugi {
class xml_node;
}

// The font that a skin brings along for the whole application. Owned by the skin.
class CORVANE_EXPORT KFontLoader : public QObject
{
    Q_OBJECT

public:
    explicit KFontLoader(QObject* parent = nullptr);
    ~KFontLoader() override;

    // Remembers which font file the theme names. setup() registers it and makes the skin font of it.
    void setupXml(const pugi::xml_node& font);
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
