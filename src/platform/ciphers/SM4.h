#pragma once

#include <cryptopp/seckey.h>
#include <cryptopp/sm4.h>

#include <array>
#include <cstdint>

namespace corvane {

// The tables in which the published cipher and the suite's variant differ.
struct SM4Tables
{
    std::array<std::uint8_t, 256> substitution;
    std::array<std::uint32_t, 32> keyConstants;
};

extern const SM4Tables StandardSM4Tables;
extern const SM4Tables VariantSM4Tables;

// The SM4 algorithm with one set of tables, as a block cipher of Crypto++. Encryption and decryption have the
// same rounds, but decryption uses the round keys in reverse order.
class SM4Transformation : public CryptoPP::BlockCipherImpl<CryptoPP::SM4_Info>
{
public:
    void ProcessAndXorBlock(const CryptoPP::byte* in, const CryptoPP::byte* xorBlock,
                            CryptoPP::byte* out) const override;

protected:
    explicit SM4Transformation(const SM4Tables& tables)
        : m_tables(&tables)
    {}

    void UncheckedSetKey(const CryptoPP::byte* key, unsigned int length,
                         const CryptoPP::NameValuePairs& parameters) override;

private:
    const SM4Tables* m_tables;
    CryptoPP::FixedSizeSecBlock<CryptoPP::word32, 32> m_roundKeys;
};

template<const SM4Tables& tables>
struct SM4Family
{
    class Transformation : public SM4Transformation
    {
    protected:
        Transformation()
            : SM4Transformation(tables)
        {}
    };

    using Encryption = CryptoPP::BlockCipherFinal<CryptoPP::ENCRYPTION, Transformation>;
    using Decryption = CryptoPP::BlockCipherFinal<CryptoPP::DECRYPTION, Transformation>;
};

// The published cipher, GB/T 32907-2016.
using StdSM4 = SM4Family<StandardSM4Tables>;
// The suite's variant. It can't decrypt data of the published cipher, or the other way round.
using SM4 = SM4Family<VariantSM4Tables>;

} // namespace corvane
