#include "platform/sdk/PaymentStandIn.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Files.h"
#include "platform/sdk/StandIn.h"

namespace bingo {

FIELDS(PaymentStandIn::Price, ProductId, Amount, Currency)
FIELDS(PaymentStandIn::Payment, Order, IsFinished)

namespace {

StoreProduct MakeProduct(const std::string& id, double price, const std::string& currency) {
    const std::string text = fmt::format("{}{:.2f}", currency == "USD" ? "$" : currency + " ", price);
    return {id, id, text, price, currency};
}

}  // namespace

PaymentStandIn::PaymentStandIn(const StandInHost& host, std::string priceTable)
    : _host(host), _priceTable(std::move(priceTable)) {}

void PaymentStandIn::Initialize(const std::vector<std::string>& productIds) {
    StoreReadyState state = StoreReadyState::CriticalError;
    Guard([&] { state = Open(productIds); });
    RestoreTransactions();
    _host.Later([this, state] { OnReady.Raise(state); },
                _host.Setting("standin.Store") == "silent" ? ReadyTimeoutSeconds : 0);
}

StoreReadyState PaymentStandIn::Open(const std::vector<std::string>& productIds) {
    _products.clear();
    ReadJournal();
    const std::string mode = _host.Setting("standin.Store");
    if (mode == "critical" || mode == "silent")
        return StoreReadyState::CriticalError;

    const std::vector<Price> prices = FromTable<Price>(_priceTable, "the prices of the stand-in store");
    for (const std::string& id : productIds)
        if (const Price* const price = FindBy(prices, &Price::ProductId, id))
            _products.push_back(MakeProduct(id, price->Amount, price->Currency));
    const bool hasErrors = mode == "errors" || _products.size() < productIds.size();
    return hasErrors ? StoreReadyState::ReadyWithErrors : StoreReadyState::Ready;
}

void PaymentStandIn::Purchase(const std::string& productId, const std::string&) {
    const StoreProduct* const known = FindBy(_products, &StoreProduct::Id, productId);
    const StoreProduct product = known ? *known : StoreProduct{productId, productId};
    const std::string choice = known ? _host.Setting("standin.Payment") : "fail";
    _host.Later([=, this] { choice.empty() ? Ask(product) : Decide(product, choice); },
                FromText<double>(_host.Setting("standin.PaymentSeconds")).value_or(0));
}

void PaymentStandIn::Ask(const StoreProduct& product) {
    const auto answer = [&](const char* choice) { return [=, this] { Decide(product, choice); }; };
    StandInDialog& dialog = StandInDialog::Show(_host.Stage, _host.Localize("StandIn_Payment_Title"),
                                                fmt::format("{}\n{}\n{}", product.Id, product.LocalizedPrice,
                                                            _host.Localize("StandIn_Payment_Text")));
    dialog.AddChoice("Pay", _host.Localize("StandIn_Payment_Pay"), answer("pay"));
    dialog.AddChoice("Cancel", _host.Localize("StandIn_Payment_Cancel"), answer("cancel"));
    dialog.AddChoice("Fail", _host.Localize("StandIn_Payment_Fail"), answer("fail"));
    dialog.SetCancel(answer("cancel"));
}

void PaymentStandIn::Decide(const StoreProduct& product, std::string_view choice) {
    if (choice == "pay")
        Pay(product);
    else
        (choice == "cancel" ? OnPurchaseCancelled : OnPurchaseFailed).Raise(product);
}

void PaymentStandIn::Pay(const StoreProduct& product) {
    const std::string orderId = ToHexString(RandomBytes(16));
    const StoreOrder order{orderId, product.Id, product.Price, product.IsoCurrencyCode,
                           _host.Stage.Time.UtcNow()};
    std::vector<Payment> payments = _journal;
    payments.push_back({order});
    if (WriteJournal(std::move(payments)))
        CompleteLater(order);
    else
        OnPurchaseFailed.Raise(product);
}

void PaymentStandIn::RestoreTransactions() {
    for (const Payment& payment : _journal)
        if (!payment.IsFinished)
            CompleteLater(payment.Order);
}

void PaymentStandIn::CompleteLater(const StoreOrder& order) {
    _host.Later([this, order] {
        const auto isOpen = [&](const Payment& it) {
            return it.Order.OrderId == order.OrderId && !it.IsFinished;
        };
        if (std::ranges::any_of(_journal, isOpen))
            OnPurchaseCompleted.Raise(MakeProduct(order.ProductId, order.Price, order.Currency),
                                      SignReceipt(order, Secret));
    });
}

// If the journal can't be written, the purchase stays open and is completed again.
void PaymentStandIn::Finish(const std::string& receipt) {
    std::vector<Payment> payments = _journal;
    const auto payment = std::ranges::find_if(payments, [&](const Payment& it) {
        return !it.IsFinished && SignReceipt(it.Order, Secret) == receipt;
    });
    if (payment == payments.end())
        return;
    payment->IsFinished = true;
    WriteJournal(std::move(payments));
}

std::filesystem::path PaymentStandIn::JournalFile() const {
    return _host.Folder / JournalName;
}

// Sets a damaged journal aside. Throws if the file can't be read, so that no sale overwrites it.
void PaymentStandIn::ReadJournal() {
    const std::optional<std::string> json = ReadFile(JournalFile());
    try {
        _journal = FromJson<List<Payment>>(json.value_or("[]"));
    } catch (const std::exception& error) {
        const std::string aside = JournalFile().string() + ".damaged";
        std::filesystem::rename(JournalFile(), aside);
        LogError(fmt::format("The journal of payments is damaged ({}); kept as {}", error.what(), aside));
    }
}

bool PaymentStandIn::WriteJournal(std::vector<Payment> payments) {
    try {
        WritePrivateFile(JournalFile(), ToJson(List<Payment>(payments)));
    } catch (const std::exception& error) {
        LogError(fmt::format("The journal of payments is not saved: {}", error.what()));
        return false;
    }
    _journal = std::move(payments);
    return true;
}

}  // namespace bingo
