#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Hashes, ciphers and text encodings. Binary data travels in std::string.
std::string Md5(std::string_view data);    // 16 bytes
std::string Sha256(std::string_view data); // 32 bytes
std::string Hex(std::string_view data);
std::string Base64Encode(std::string_view data);
bool Base64Decode(std::string_view text, std::string& data);
std::string SecureRandom(size_t bytes);
std::string PasswordHash(const std::string& password, std::string_view salt); // slow by design
// Triple DES, ECB with PKCS #7 padding; the key has 16 or 24 bytes. Decrypting damaged data is false.
bool TripleDesEncrypt(std::string_view plain, std::string_view key, std::string& cipher);
bool TripleDesDecrypt(std::string_view cipher, std::string_view key, std::string& plain);
// UTF-8 to code points and back; damaged bytes become U+FFFD.
std::u32string CodePoints(std::string_view text);
std::string Utf8(std::u32string_view codePoints);
// The letter as a reader sees it: any blank or control character is a space, and 0 one that is invisible or turns the
// others around.
char32_t ShownLetter(char32_t letter);
std::string Utf16Bytes(std::string_view text); // little endian
std::string FromUtf16Bytes(std::string_view bytes);
std::string UpperCase(std::string_view text); // all scripts that have cases
