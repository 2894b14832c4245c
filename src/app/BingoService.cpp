#include "app/BingoService.h"

#include <stdexcept>
#include <string>

namespace bingo {

void ThrowEmptySlot(const char* name) {
    throw std::logic_error("there is no BingoService::" + std::string(name));
}

void ThrowNoService(const char* name, const std::exception& reason) {
    throw std::runtime_error(std::string("no ") + name + ": " + reason.what());
}

}  // namespace bingo
