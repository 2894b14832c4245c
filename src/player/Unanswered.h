#pragma once
#include "foundation/fields/Values.h"

// The names of calls that have failed, though the services may have charged for them: what he has bought, a
// match or bingos, comes only in the answer. The next sync tells them, and he is paid back. Till then they
// are kept, also over a restart.
namespace bingo::Unanswered {

List<Text> Get();
void Add(const Text& name);
void Remove(const List<Text>& names);

}  // namespace bingo::Unanswered
