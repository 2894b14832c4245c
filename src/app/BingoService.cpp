#include "app/BingoService.h"

#include <stdexcept>
#include <string>

namespace bingo {

void ThrowEmptySlot(const char* name) {
    throw std::logic_error("there is no BingoService::" + std::string(name) + " yet");
}

}  // namespace bingo
