/*
 * Hashes, encodes and encrypts bytes, and converts text between UTF-8, code points and UTF-16.
 * Strings serve as byte buffers throughout. The functions that return a bool write their result
 * only on success, while SecureRandom throws. The text conversions meet in code points: CodePoints
 * reads UTF-8 and puts U+FFFD for what is broken, and Utf8 writes it back.
 */
#include "engine/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <clocale>
#include <cwctype>
#include <memory>
#include <stdexcept>

namespace {

std::string Digest(std::string_view data, const EVP_MD* kind) {
  std::string digest(size_t(EVP_MD_get_size(kind)), '\0');
  EVP_Digest(data.data(), data.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr);
  return digest;
}

bool TripleDes(std::string_view in, std::string_view key, std::string& out, bool isEncrypting) {
  // The cipher decides how many bytes are read from the key, so another length must not get
  // through: 16 bytes hold two DES keys, 24 hold three.
  if (key.size() != 16 && key.size() != 24) return false;
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  const EVP_CIPHER* cipher = key.size() == 16 ? EVP_des_ede_ecb() : EVP_des_ede3_ecb();
  const auto* keyBytes = reinterpret_cast<const unsigned char*>(key.data());
  if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, keyBytes, nullptr, isEncrypting)) return false;
  // Padding adds 1 to 8 bytes when encrypting: 8 bytes in become 16 out. The spare room covers
  // this.
  std::string result(in.size() + 16, '\0');
  auto* to = reinterpret_cast<unsigned char*>(result.data());
  int first = 0, last = 0;
  if (!EVP_CipherUpdate(context.get(), to, &first, reinterpret_cast<const unsigned char*>(in.data()), int(in.size())))
    return false;
  // When decrypting, this fails on a length that isn't a multiple of 8 or on padding that doesn't
  // fit, as a wrong key usually gives.
  if (!EVP_CipherFinal_ex(context.get(), to + first, &last)) return false;
  result.resize(size_t(first + last));
  out = std::move(result);
  return true;
}

}

std::string Md5(std::string_view data) { return Digest(data, EVP_md5()); }
std::string Sha256(std::string_view data) { return Digest(data, EVP_sha256()); }

std::string Hex(std::string_view data) {
  std::string text;
  for (unsigned char c : data) {
    text += "0123456789abcdef"[c >> 4];
    text += "0123456789abcdef"[c & 15];
  }
  return text;
}

std::string Base64Encode(std::string_view data) {
  // Every 3 bytes begun become 4 letters, and the one more is for the zero that OpenSSL writes at
  // the end: 4 bytes need 9, cut to 8 below.
  std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
  const int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(data.data()), int(data.size()));
  text.resize(size_t(length));
  return text;
}

bool Base64Decode(std::string_view text, std::string& data) {
  if (text.size() % 4) return false;
  std::string decoded(text.size() / 4 * 3 + 1, '\0');
  const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(decoded.data()),
                                     reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
  if (length < 0) return false;
  // OpenSSL counts the padding as decoded zeros: "QQ==" yields a length of 3, of which 1 byte is
  // real.
  const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  decoded.resize(size_t(length) - padding);
  data = std::move(decoded);
  return true;
}

std::string SecureRandom(size_t bytes) {
  std::string data(bytes, '\0');
  // A failure has to throw, or the caller would get the zeros that the string was filled with.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(data.data()), int(bytes)) != 1)
    throw std::runtime_error("no secure random numbers");
  return data;
}

std::string PasswordHash(const std::string& password, std::string_view salt) {
  // The rounds and the length of 32 are part of the result: with either changed, hashes stored
  // before no longer match.
  constexpr int kRounds = 200'000;
  std::string hash(32, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()),
                    int(salt.size()), kRounds, EVP_sha256(), int(hash.size()),
                    reinterpret_cast<unsigned char*>(hash.data()));
  return hash;
}

bool TripleDesEncrypt(std::string_view plain, std::string_view key, std::string& cipher) {
  return TripleDes(plain, key, cipher, true);
}
bool TripleDesDecrypt(std::string_view cipher, std::string_view key, std::string& plain) {
  return TripleDes(cipher, key, plain, false);
}

std::u32string CodePoints(std::string_view text) {
  std::u32string points;
  for (size_t i = 0; i < text.size();) {
    const unsigned char lead = static_cast<unsigned char>(text[i]);
    // The lead byte's top bits tell the length: 0xE2 >> 4 is 14, so 3 bytes. 0 marks a byte that
    // can't begin a letter.
    const size_t length = lead < 0x80 ? 1 : lead >> 5 == 6 ? 2 : lead >> 4 == 14 ? 3 : lead >> 3 == 30 ? 4 : 0;
    char32_t point = length == 1 ? lead : lead & (0x7F >> length);
    bool isWhole = length != 0 && i + length <= text.size();
    for (size_t k = 1; isWhole && k < length; ++k) {
      const unsigned char next = static_cast<unsigned char>(text[i + k]);
      isWhole = next >> 6 == 2;
      point = point << 6 | (next & 0x3F);
    }
    // The least point that needs each length. A smaller one was written longer than necessary, as
    // C0 80 for zero, and is refused like surrogates and what lies above 0x10FFFF.
    constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
    isWhole = isWhole && point >= kLeast[length] && point <= 0x10FFFF && (point < 0xD800 || point > 0xDFFF);
    points += isWhole ? point : U'\uFFFD';
    // After a broken sequence only one byte is skipped, so a good letter behind it survives: E2 41
    // gives U+FFFD and then A.
    i += isWhole ? length : 1;
  }
  return points;
}

char32_t ShownLetter(char32_t letter) {
  struct Range {
    char32_t first, last;
  };
  constexpr Range kBlanks[] = {{0, 0x20},        {0x7F, 0xA0},     {0x1680, 0x1680}, {0x2000, 0x200A}, {0x2028, 0x2029},
                               {0x202F, 0x202F}, {0x205F, 0x205F}, {0x2800, 0x2800}, {0x3000, 0x3000}};
  constexpr Range kHidden[] = {
      {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},     {0x115F, 0x1160},   {0x17B4, 0x17B5},  {0x180B, 0x180F},
      {0x200B, 0x200F}, {0x202A, 0x202E}, {0x2060, 0x206F},   {0x3164, 0x3164},   {0xFE00, 0xFE0F},  {0xFEFF, 0xFEFF},
      {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
  const auto isIn = [letter](const Range& range) { return letter >= range.first && letter <= range.last; };
  // Blanks are tested first and include the zero letter, so a returned 0 can only mean a hidden
  // one.
  if (std::ranges::any_of(kBlanks, isIn)) return U' ';
  return std::ranges::any_of(kHidden, isIn) ? 0 : letter;
}

std::string Utf8(std::u32string_view codePoints) {
  std::string text;
  for (char32_t c : codePoints) {
    if (c < 0x80) {
      text += char(c);
    } else if (c < 0x800) {
      text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
      // For example, 0x20AC is split into 4, 6 and 6 bits and becomes E2 82 AC.
      text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
      text +=
          {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    }
  }
  return text;
}

std::string Utf16Bytes(std::string_view text) {
  std::string bytes;
  if (std::ranges::all_of(text, [](char c) { return c >= 0; })) { // at once: a save is a long one
    bytes.resize(2 * text.size());
    // The resize has filled the string with zeros, so the high half of each unit is already in
    // place.
    for (size_t i = 0; i < text.size(); ++i) bytes[2 * i] = text[i];
    return bytes;
  }
  auto add = [&bytes](uint32_t unit) { bytes += {char(unit & 0xFF), char(unit >> 8)}; };
  for (char32_t c : CodePoints(text)) {
    if (c < 0x10000) {
      add(c);
    } else {
      // Points above 0xFFFF take two units of 10 bits each: 0x1F600 leaves 0xF600, which gives
      // D83D and DE00, each stored low byte first.
      add(0xD800 + ((c - 0x10000) >> 10));
      add(0xDC00 + ((c - 0x10000) & 0x3FF));
    }
  }
  return bytes;
}

std::string FromUtf16Bytes(std::string_view bytes) {
  std::u32string points;
  auto unit = [bytes](size_t i) { return char32_t(uint8_t(bytes[i]) | uint8_t(bytes[i + 1]) << 8); };
  // An odd byte at the end is dropped, as it makes no whole unit.
  for (size_t i = 0; i + 1 < bytes.size(); i += 2) {
    char32_t c = unit(i);
    // A high surrogate is joined only with a low one behind it, whose top 6 bits are 0x37. One
    // that stands alone becomes U+FFFD below.
    if (c >= 0xD800 && c < 0xDC00 && i + 3 < bytes.size() && unit(i + 2) >> 10 == 0x37) {
      c = 0x10000 + ((c - 0xD800) << 10) + (unit(i + 2) - 0xDC00);
      i += 2;
    }
    points += c >= 0xD800 && c < 0xE000 ? U'\uFFFD' : c;
  }
  return Utf8(points);
}

std::string UpperCase(std::string_view text) {
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::u32string points = CodePoints(text);
  // The fixed locale keeps the result independent of the process's own. One point maps to one
  // point, so the number of letters stays the same.
  for (char32_t& c : points) c = char32_t(towupper_l(wint_t(c), locale));
  return Utf8(points);
}
