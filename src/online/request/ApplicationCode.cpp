#include "online/request/ApplicationCode.h"

#include <algorithm>

namespace bingo {

FIELDS(FailedRequestResponse, Status, ErrorCode, Description)

std::string AsApplicationCodeString(ApplicationCode code) {
    const auto& names = TypeOf<ApplicationCode>().Names;
    const auto found = std::ranges::find(names, int(code), &std::pair<std::string, int>::second);
    return found == names.end() ? std::to_string(int(code)) : found->first;
}

}  // namespace bingo
