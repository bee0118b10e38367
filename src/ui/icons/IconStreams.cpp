#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconEngine.h"
#include "ui/icons/KIconEngine.h"

#include <QIconEnginePlugin>
#include <QPixmap>
#include <QtPlugin>

#include <typeinfo>

// Icons in streams, for example while the user drags a row to another list. A stream contains the name of a
// skin's icon, or the pixmaps of another one. It never contains a path, because it may be from any program.

namespace {

class IconStreams : public QIconEnginePlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QIconEngineFactoryInterface_iid FILE "IconStreams.json")

public:
    QIconEngine* create(const QString&) override { return new KIconEngine(QString()); }
};

bool writePixmaps(QDataStream& out, const QIconEngine& engine)
{
    const std::unique_ptr<QIconEngine> painted(engine.clone());
    QIcon pixmaps;
    for (const int side : {16, 24, 32, 48}) {
        for (const QIcon::Mode mode : {QIcon::Normal, QIcon::Disabled})
            pixmaps.addPixmap(painted->pixmap(QSize(side, side), mode, QIcon::Off), mode);
    }
    out << QString() << pixmaps;
    return true;
}

} // namespace

bool KIconEngine::write(QDataStream& out) const
{
    // Copies can have other colours, or files that a program has added.
    const bool isOfSkin = typeid(*this) == typeid(KIconEngine) && m_cacheGetter && m_styleColors.isEmpty();
    if (!isOfSkin)
        return writePixmaps(out, *this);
    out << m_iconName << QIcon();
    return true;
}

bool KIconEngine::read(QDataStream& in)
{
    QString name;
    QIcon pixmaps;
    in >> name >> pixmaps;
    takeIcon(name.isEmpty() ? pixmaps : KDrawHelper::loadIcon(name));
    return in.status() == QDataStream::Ok;
}

bool KFileIconEngine::write(QDataStream& out) const
{
    return writePixmaps(out, *this);
}

#include "IconStreams.moc"

Q_IMPORT_PLUGIN(IconStreams)
