#include "web/bridge/nativex/KJSObjectWarp.h"
#include "web/bridge/nativex/SharedSection.h"
#include "web/bridge/nativex/ValueEncoding.h"
#include "web/bridge/nativex/ValueKinds.h"
#include "web/bridge/nativex/WarShmBuffer.h"

#include "platform/SharedMemory.h"
#include "platform/kbase/SAFEARRAY.h"
#include "web/engine/KJSONValue.h"

#include <QByteArray>

#include <algorithm>
#include <cstring>
#include <iterator>

namespace {

// The deepest nesting that pages can create.
constexpr int DeepestNesting = 1024;

// Reads a part of a message from its beginning.
class Span
{
public:
    Span(const char* begin, quint64 size)
        : m_at(begin)
        , m_size(size)
    {}

    quint64 size() const { return m_size; }

    bool read(void* target, quint64 count)
    {
        if (count > m_size)
            return false;
        std::memcpy(target, m_at, std::size_t(count));
        skip(count);
        return true;
    }
    template<typename Number>
    bool read(Number& number)
    {
        return read(&number, sizeof number);
    }
    // Returns the next part, which has the given length.
    bool take(quint64 count, Span& part)
    {
        if (count > m_size)
            return false;
        part = Span(m_at, count);
        skip(count);
        return true;
    }
    // Returns the rest as a string. Ignores an odd byte at the end.
    std::u16string text() const
    {
        std::u16string text(std::size_t(m_size / sizeof(char16_t)), u'\0');
        std::memcpy(text.data(), m_at, text.size() * sizeof(char16_t));
        return text;
    }

private:
    void skip(quint64 count)
    {
        m_at += count;
        m_size -= count;
    }

    const char* m_at;
    quint64 m_size;
};

void setText(KJSVariant& value, const std::u16string& text)
{
    value.setString(text.empty() ? nullptr : text.data(), unsigned(text.size()));
}

// Reads a string: its length and characters. If the length is negative, the string ends with a NUL.
std::u16string readText(platform::SharedMemory& memory)
{
    const char* view = memory.view();
    Span content(view, view ? quint64(memory.size()) : 0);
    qint64 length = 0;
    if (!content.read(length))
        return {};
    const std::u16string text = content.text();
    return text.substr(0, length < 0 ? text.find(u'\0') : std::size_t(length));
}

class Reader
{
public:
    explicit Reader(const KJSVariantList& ownReferences)
        : m_ownReferences(ownReferences)
    {}

    bool decodeValues(quint64 count, Span content, KJSVariantList& values)
    {
        if (count > content.size() / element::HeaderSize || m_depth == DeepestNesting)
            return false;
        ++m_depth;
        values.resize(std::size_t(count));
        const bool isWhole = std::all_of(values.begin(), values.end(),
                                         [&](KJSVariant& value) { return decodeValue(content, value); });
        --m_depth;
        return isWhole;
    }

private:
    bool decodeValue(Span& elements, KJSVariant& value)
    {
        quint32 kind = 0;
        quint32 length = 0;
        Span content(nullptr, 0);
        return elements.read(kind) && elements.read(length) && length >= element::HeaderSize &&
               elements.take(length - element::HeaderSize, content) && decodeContent(kind, content, value);
    }

    bool decodeContent(quint32 kind, Span content, KJSVariant& value)
    {
        switch (kind) {
        case VT_EMPTY:
        case VT_NULL:
        case element::CoreReferenceA:
        case element::CoreReferenceB:
        case element::CoreReferenceC:
            return true;
        case VT_BSTR:
            setText(value, content.text());
            return true;
        case VT_DISPATCH:
        case VT_UNKNOWN:
            return readForeignPointer(content, value);
        case VT_DECIMAL:
            return readDecimal(content, value);
        case VT_SAFEARRAY:
        case VT_ARRAY | VT_VARIANT:
            return readArray(VARTYPE(kind), content, value);
        case element::OwnPointer:
            return readOwnPointer(content, value);
        case element::JsonObject:
            return readJson(content, value);
        case element::JsonObjectAgain:
            return readJsonAgain(content, value);
        case element::JavaScriptObject:
            return readJavaScriptObject(content, value);
        case KJSVariant_SectionText:
        case KJSVariant_SectionA:
        case KJSVariant_SectionB:
        case KJSVariant_SectionC:
            return readSection(VARTYPE(kind), content, value);
        default:
            return readNumber(kind, content, value);
        }
    }

    bool readNumber(quint32 kind, Span content, KJSVariant& value)
    {
        const int size = element::numberSize(kind);
        value.type = size > 0 ? VARTYPE(kind) : VARTYPE(VT_BYREF);
        return content.read(&value.int64, quint64(size));
    }

    bool readForeignPointer(Span content, KJSVariant& value)
    {
        value.type = KJSVariant_FirstKind;
        return content.read(value.uint64);
    }

    // Accepts only pointers that this process has just sent. Any other number isn't a valid object here.
    bool readOwnPointer(Span content, KJSVariant& value)
    {
        quint64 pointer = 0;
        if (!content.read(pointer))
            return false;
        for (const KJSVariant& sent : m_ownReferences) {
            if ((sent.type == VT_UNKNOWN || sent.type == VT_DISPATCH) && quint64(sent.object) == pointer) {
                value = sent;
                value.type = VT_DISPATCH;
                break;
            }
        }
        return true;
    }

    bool readDecimal(Span content, KJSVariant& value)
    {
        const bool isWhole = content.read(static_cast<VARIANT*>(&value), element::DecimalSize);
        value.type = VT_DECIMAL;
        return isWhole;
    }

    bool readArray(VARTYPE type, Span content, KJSVariant& value)
    {
        quint16 dimensionCount = 0;
        if (!content.read(dimensionCount) || dimensionCount > content.size() / sizeof(quint32))
            return false;
        // In the message, the last dimension comes first.
        std::vector<SAFEARRAYBOUND> dimensions(dimensionCount, {0, 1});
        bool isEmpty = dimensions.empty();
        for (auto dimension = dimensions.rbegin(); dimension != dimensions.rend(); ++dimension) {
            content.read(dimension->count);
            isEmpty = isEmpty || dimension->count == 0;
        }
        quint64 count = isEmpty ? 0 : 1;
        for (const SAFEARRAYBOUND& dimension : dimensions) {
            count *= dimension.count;
            if (count > content.size())
                return false;
        }
        KJSVariantList elements;
        if (!decodeValues(count, content, elements))
            return false;
        value.array = SafeArrayCreate(dimensions);
        value.type = type;
        fillSafeArray(value.array, elements);
        return true;
    }

    bool readJson(Span content, KJSVariant& value)
    {
        // The object gets its index now, but only later values can refer to it. An object that contains
        // itself would never end.
        const std::size_t index = m_jsonObjects.size();
        m_jsonObjects.emplace_back();
        quint64 count = 0;
        KJSVariantList items;
        if (!content.read(count) || !decodeValues(count, content, items))
            return false;
        kbase::xo_comptr<IJSONValue> json;
        KJSONValue::Create(json.receive());
        for (std::size_t i = 0; i + 1 < items.size(); i += 2)
            json->SetValue(fromBSTR(items[i].toBSTR()), items[i + 1]);
        m_jsonObjects[index] = json;
        setObject(value, json.get());
        return true;
    }

    bool readJsonAgain(Span content, KJSVariant& value)
    {
        quint64 index = 0;
        if (!content.read(index))
            return false;
        if (index < m_jsonObjects.size() && m_jsonObjects[index])
            setObject(value, m_jsonObjects[index].get());
        return true;
    }

    bool readJavaScriptObject(Span content, KJSVariant& value)
    {
        quint64 identifier = 0;
        quint32 kind = 0;
        qint64 own = 0;
        if (!content.read(identifier) || !content.read(kind) || !content.read(own))
            return false;
        const auto object = kbase::xo_comptr<IUnknown>::adopt(new KJSObjectWarp(identifier, kind, own));
        setObject(value, object.get());
        return true;
    }

    bool readSection(VARTYPE type, Span content, KJSVariant& value)
    {
        quint8 isOnDisk = 0;
        // The sender's handle, which isn't used. The name identifies the memory.
        quint64 handle = 0;
        if (!content.read(isOnDisk) || !content.read(handle))
            return false;
        using platform::SharedMemory;
        auto section = std::make_shared<SharedSection>();
        section->name = QString::fromStdU16String(content.text());
        section->isOnDisk = isOnDisk;
        section->memory = SharedMemory::open(section->name, isOnDisk ? SharedMemory::Storage::Disk
                                                                     : SharedMemory::Storage::Memory);
        if (type == KJSVariant_SectionText)
            setText(value, section->memory ? readText(*section->memory) : std::u16string());
        else
            value.setPayload(type, section);
        return true;
    }

    static void setObject(KJSVariant& value, IUnknown* object)
    {
        object->AddRef();
        value.type = VT_UNKNOWN;
        value.object = object;
    }

    const KJSVariantList& m_ownReferences;
    // The JSON objects, by their index in the message. An entry is null while the object is being read.
    std::vector<kbase::xo_comptr<IJSONValue>> m_jsonObjects;
    int m_depth = 0;
};

} // namespace

bool readReply(WarShmBuffer& buffer, KJSVariantList& values)
{
    const KJSVariantList ownReferences = std::exchange(buffer.sentReferences, {});
    quint32 length = 0;
    const char* received = buffer.readBuffer(&length);
    if (!received)
        return false;
    // The other process could change the message after it has been checked.
    const std::vector<char> message(received, received + length);
    Span content(message.data(), message.size());
    quint32 count = 0;
    KJSVariantList decoded;
    if (!content.read(count) || !Reader(ownReferences).decodeValues(count, content, decoded))
        return false;
    std::move(decoded.begin(), decoded.end(), std::back_inserter(values));
    return true;
}
