#include "foundation/saving/Cookie.h"

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Sign.h"

using namespace bingo;

// The first byte selects the text to read: the input itself, the input with a valid signature, or a valid
// cookie that contains the input as JSON.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    if (size == 0)
        return 0;

    const std::string_view secret = "secret";
    std::string cookie(reinterpret_cast<const char*>(data) + 1, size - 1);
    if (data[0] % 3 == 1)
        cookie = ToEncodedString(SignHmacSha1(secret).Sign(cookie) + cookie);
    if (data[0] % 3 == 2)
        cookie = SealCookie(cookie, secret, UnixEpoch);
    try {
        Date created;
        FromCookie<Value>(cookie, secret, created);
    } catch (const std::exception&) {
        // damaged, and detected
    }
    return 0;
}
