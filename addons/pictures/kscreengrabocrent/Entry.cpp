#include "ktoast/TextRecognition.h"

#include "desktop/KLocalOcrMgr.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTaskPoster.h"

#include <QClipboard>
#include <QCoreApplication>
#include <QGuiApplication>
#include <QImageReader>
#include <QPointer>

// The object whose functions the library calls by name. Owned by the application.
class Entry : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;

    // Reads the text in an image. If file is empty, uses the image on the clipboard.
    Q_INVOKABLE void triggerSimple(const QString& file)
    {
        QImageReader reader(file);
        reader.setAutoTransform(true); // phones store photos on their side
        const QImage image = file.isEmpty() ? QGuiApplication::clipboard()->image() : reader.read();
        corvane::KThreadPool::globalInstance()->run([image, guard = QPointer<Entry>(this)] {
            const QString text = textIn(image);
            KThreadTaskPoster::postMainThreadTask([=] {
                if (guard && !text.isEmpty())
                    QGuiApplication::clipboard()->setText(text);
            });
        });
    }
};

extern "C" Q_DECL_EXPORT QObject* GetWrapperAppEntryObject()
{
    static QPointer<Entry> entry;
    if (!entry)
        entry = new Entry(QCoreApplication::instance());
    return entry;
}

#include "Entry.moc"
