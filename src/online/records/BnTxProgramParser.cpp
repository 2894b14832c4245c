#include "online/records/BnTxProgramParser.h"

#include <charconv>

#include "foundation/text/StringTools.h"

namespace bingo {
namespace {

bool Take(std::string_view& program, std::string_view text) {  // ignoring case
    if (!EqualsIgnoringCase(program.substr(0, text.size()), text))
        return false;
    program.remove_prefix(text.size());
    return true;
}

template <class Number>
bool TakeNumber(std::string_view& program, Number& number) {
    const auto result = std::from_chars(program.data(), program.data() + program.size(), number);
    if (result.ec != std::errc() || program.starts_with('-'))
        return false;
    program.remove_prefix(result.ptr - program.data());
    return true;
}

}  // namespace

List<ItemTxParamDto> BnTxProgramParser::Parse(std::string_view program) {
    List<ItemTxParamDto> params;
    do {
        ItemTxParamDto& param = params.emplace_back();
        const bool isDebit = Take(program, "DEBIT(");
        const bool isRead = (isDebit || Take(program, "CREDIT(")) &&
                            TakeNumber(program, param.in_ItemDef_id) && Take(program, ",") &&
                            TakeNumber(program, param.outChangeQuantity) && Take(program, ")");
        if (!isRead)
            return {};
        if (isDebit)  // debits have a negative minimum
            param.inMinQuantity = param.outChangeQuantity = -param.outChangeQuantity;
    } while (Take(program, "."));
    return program.empty() ? params : List<ItemTxParamDto>();
}

}  // namespace bingo
