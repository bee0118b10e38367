#include "services/domains/appconfig/network/KQtServerModel.h"

#include "services/domains/appconfig/network/KServerReply.h"

#include <QCoreApplication>
#include <QNetworkAccessManager>
#include <QPointer>

namespace {

QNetworkRequest requestOf(const ServerParam& param)
{
    QNetworkRequest request{QUrl(param.url)};
    for (auto header = param.headers.cbegin(); header != param.headers.cend(); ++header)
        request.setRawHeader(header.key().toLatin1(), header.value().toLatin1());
    return request;
}

} // namespace

KQtServerModel::KQtServerModel()
    : m_network(new QNetworkAccessManager(this))
{}

KQtServerModel* KQtServerModel::getInstance()
{
    static QPointer<KQtServerModel> model;
    const QCoreApplication* const application = QCoreApplication::instance();
    if (!model && application) {
        model = new KQtServerModel;
        connect(application, &QCoreApplication::aboutToQuit, model, &KQtServerModel::term);
        // aboutToQuit() isn't emitted if the program ends without an event loop.
        connect(application, &QObject::destroyed, model, &KQtServerModel::term);
    }
    return model;
}

KServerReply* KQtServerModel::get(const ServerParam& param)
{
    return new KServerReply(m_network->get(requestOf(param)), param.timeout);
}

KServerReply* KQtServerModel::post(const ServerParam& param)
{
    return new KServerReply(m_network->post(requestOf(param), param.body), param.timeout);
}

void KQtServerModel::term()
{
    delete this;
}

#include "moc_KQtServerModel.cpp"
