/*
 * Turns a list of values into one binary message and copies it into the memory of a buffer. The
 * message is built locally first, because the buffer has to be asked for an exact length. A value
 * becomes an element, which is a header with kind and length followed by the content; arrays and
 * JSON objects write their members as nested elements through the same recursion. Objects and
 * sections that the message only refers to are collected on the way and handed to the buffer, so
 * that they outlive the Writer.
 */
#include "web/bridge/nativex/SharedSection.h"
#include "web/bridge/nativex/ValueEncoding.h"
#include "web/bridge/nativex/ValueKinds.h"
#include "web/bridge/nativex/WarShmBuffer.h"

#include "platform/kbase/SAFEARRAY.h"
#include "platform/kbase/xo_comptr.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/IJSONValue.h"

#include <QByteArray>

#include <cstring>
#include <map>
#include <utility>

namespace {

class Writer
{
public:
    void encodeValues(const KJSVariantList& values)
    {
        for (const KJSVariant& value : values)
            writeValue(value);
    }

    // Copies the number's bytes as they lie in memory, so the type of the argument sets the width
    // of the field. The casts at the calls are therefore part of the format.
    template<typename Number>
    void write(Number number)
    {
        writeBytes(&number, sizeof number);
    }

    const QByteArray& message() const { return m_message; }
    KJSVariantList takeReferences() { return std::move(m_references); }

private:
    // Writes the header of an element, and the element's length when its content has been written.
    class Element
    {
    public:
        // The start is kept as an offset, not a pointer, because appending can move the bytes. The
        // length written here is a placeholder until the destructor runs.
        Element(Writer& writer, quint32 kind)
            : m_message(writer.m_message)
            , m_start(m_message.size())
        {
            writer.write(kind);
            writer.write(element::HeaderSize);
        }
        // The length counts from the start of the header and goes right after the 4 bytes of the
        // kind. Nested elements are destroyed first, so the outer length includes them.
        ~Element()
        {
            const auto length = quint32(m_message.size() - m_start);
            std::memcpy(m_message.data() + m_start + sizeof(quint32), &length, sizeof length);
        }
        Q_DISABLE_COPY(Element)

    private:
        QByteArray& m_message;
        const int m_start;
    };

    struct JsonObject
    {
        kbase::xo_comptr<IJSONValue> object;
        // The object's position among the different JSON objects of this message, counted from 0.
        quint64 index;
    };

    void writeBytes(const void* bytes, std::size_t count)
    {
        m_message.append(static_cast<const char*>(bytes), int(count));
    }

    void writeValue(const KJSVariant& value)
    {
        // These kinds would be sent without their content.
        if (value.type == VT_UINT || value.type == VT_CY) {
            KJSVariant number;
            number.ChangeType(value.type == VT_CY ? VT_R8 : VT_UI4, &value);
            writeValue(number);
        } else if (value.type == VT_UNKNOWN) {
            writeObject(value);
        } else if (value.type == VT_DISPATCH) {
            writePointer(value);
        } else {
            const Element element(*this, value.type);
            writeContent(value);
        }
    }

    void writeContent(const KJSVariant& value)
    {
        // The members of the union share one address, so this also copies the right bytes for
        // numbers smaller than int64. Strings get no terminator: the element's length marks their
        // end. A decimal overlaps the whole VARIANT, type field included, so it is copied from the
        // start of the VARIANT. A kind without a branch here is sent as a header alone.
        if (const int size = element::numberSize(value.type))
            writeBytes(&value.int64, std::size_t(size));
        else if (value.type == VT_BSTR)
            writeBytes(value.string, SysStringLen(value.string) * sizeof(char16_t));
        else if (value.type == VT_DECIMAL)
            writeBytes(static_cast<const VARIANT*>(&value), element::DecimalSize);
        else if (element::isArray(value.type))
            writeArray(value.array);
        else if (isInSharedMemory(value.type))
            writeSection(value);
    }

    void writeArray(const SAFEARRAY* array)
    {
        // A null array is sent as 0 dimensions and nothing else. A 2 by 3 array is sent as the
        // number 2, its two counts and then its values as elements.
        write(quint16(array ? array->bounds.size() : 0));
        if (!array)
            return;
        for (const SAFEARRAYBOUND& bound : array->bounds)
            write(bound.count);
        KJSVariantList values;
        flattenSafeArray(array, values);
        encodeValues(values);
    }

    void writeSection(const KJSVariant& value)
    {
        // The name goes last and without a length, because it fills the rest of the element. A
        // null section is sent with flag 0 and no name.
        const auto* section = static_cast<const SharedSection*>(value.pointer);
        write(quint8(section && section->isOnDisk));
        // The other process can't use a handle of this one.
        write(quint64(0));
        if (section)
            writeBytes(section->name.utf16(), std::size_t(section->name.size()) * sizeof(char16_t));
        m_references.push_back(value);
    }

    void writeObject(const KJSVariant& value)
    {
        const kbase::xo_comptr<IUnknown> object(value.object);
        // The order matters: an object that offers both interfaces is sent by content, as JSON.
        if (const auto json = object.query<IJSONValue>()) {
            writeJson(json);
        } else if (const auto reference = object.query<IJSObjectWarp>()) {
            const Element element(*this, element::JavaScriptObject);
            write(reference->GetIdentifier());
            write(reference->GetKind());
            write(reference->GetValue());
        } else {
            writePointer(value);
        }
    }

    void writeJson(const kbase::xo_comptr<IJSONValue>& json)
    {
        // The object is registered before its members are written. If A contains itself, A gets
        // index 0 and the inner A is sent as a mere reference to 0, which ends the recursion. An
        // insert for a known object leaves its first index unchanged.
        const auto [known, isNew] = m_jsonObjects.insert({json.get(), {json, m_jsonObjects.size()}});
        if (!isNew) {
            const Element element(*this, element::JsonObjectAgain);
            write(known->second.index);
            return;
        }
        const quint32 count = json->GetCount();
        KJSVariantList keys(count);
        KJSVariantList values(count);
        json->GetItems(int(count), keys.data(), values.data());

        const Element element(*this, element::JsonObject);
        // Keys and values count separately, so 3 entries give 6 elements, written as key, value,
        // key, value.
        write(quint64(count) * 2);
        for (quint32 i = 0; i < count; ++i) {
            writeValue(keys[i]);
            writeValue(values[i]);
        }
    }

    void writePointer(const KJSVariant& value)
    {
        // A null pointer is sent with the kind VT_BYREF and address 0. Any other address has to
        // stay valid while the other side may use it, so the value is kept as a reference.
        const Element element(*this, value.object ? value.type : quint32(VT_BYREF));
        write(quint64(value.object));
        if (value.object)
            m_references.push_back(value);
    }

    QByteArray m_message;
    KJSVariantList m_references;
    // The objects are held, so that no other object can get the same address in the meantime.
    std::map<IJSONValue*, JsonObject> m_jsonObjects;
};

} // namespace

WarShmBuffer::~WarShmBuffer() = default;

bool writeRequest(const KJSVariantList& values, WarShmBuffer& buffer)
{
    Writer writer;
    writer.write(quint32(values.size()));
    writer.encodeValues(values);
    const QByteArray& message = writer.message();
    char* target = buffer.writeBuffer(quint32(message.size()));
    if (!target)
        return false;
    std::memcpy(target, message.constData(), std::size_t(message.size()));
    // Replaces the references of the previous message, so this happens only when the new message
    // is in place. After a failure, the old ones stay.
    buffer.sentReferences = writer.takeReferences();
    return true;
}
