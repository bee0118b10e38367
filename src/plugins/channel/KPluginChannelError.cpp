#include "plugins/channel/KPluginChannelError.h"

void KPluginChannelError::setStep(Step step)
{
    m_step = step;
    m_error = Error::NoError;
}

void KPluginChannelError::setError(Error error, qint64 detail, const QString& text)
{
    m_error = error;
    m_detail = detail;
    m_text = text;
}

#include "moc_KPluginChannelError.cpp"
