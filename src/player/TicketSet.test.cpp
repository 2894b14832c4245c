#include "player/TicketSet.h"

#include <gtest/gtest.h>

namespace bingo {
namespace {

Routine<bool> Await(Ticket ticket) {
    co_return co_await ticket;
}

}  // namespace

TEST(TicketSet, AFlowWaitsForItsOwnTicket) {
    TicketSet tickets;
    const Ticket first = tickets.GetCompletionTicket(), second = tickets.GetCompletionTicket();
    Routine<bool> flow = Await(second);
    tickets.SubmitCompletionTicket(first.Id, false);
    EXPECT_TRUE(flow.Advance());
    tickets.SubmitCompletionTicket(second.Id, true);
    EXPECT_FALSE(flow.Advance());
    EXPECT_TRUE(flow.Result());
    EXPECT_EQ(tickets.TakeCompletionTicket(second.Id), std::nullopt) << "the flow has taken it";

    Routine<bool> late = Await(first);
    EXPECT_FALSE(late.Advance()) << "the outcome has waited for it";
    EXPECT_FALSE(late.Result());
}

TEST(TicketSet, BeginsAnewAfterAReset) {
    TicketSet tickets;
    tickets.SubmitCompletionTicket(tickets.GetCompletionTicket().Id, true);
    tickets.Reset();
    EXPECT_EQ(tickets.GetCompletionTicket().Id, 0);
    EXPECT_FALSE(tickets.HasCompletionTicket(0));
}

}  // namespace bingo
