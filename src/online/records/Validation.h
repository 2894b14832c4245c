#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <stdexcept>

#include "foundation/fields/Convert.h"

namespace bingo {

template <class T>
bool IsPresent(const T& value) {
    if constexpr (requires { value.IsAbsent(); })
        return !value.IsAbsent();
    else if constexpr (requires { !value, *value; })
        return bool(value);
    else
        return true;
}

// Checks one field. The functions that set up the rule return it, so that they can be chained.
template <class Target, class Field>
class ValidationRule {
  public:
    explicit ValidationRule(std::function<Field(const Target&)> getField) : _getField(std::move(getField)) {}

    ValidationRule& Must(std::function<bool(const Field&)> test) {
        _tests.push_back(std::move(test));
        return *this;
    }
    // Applies the rule only to fields that fulfil the predicate.
    ValidationRule& When(std::function<bool(const Field&)> predicate) {
        _predicates.push_back(std::move(predicate));
        return *this;
    }
    // Runs the remaining tests even after one has failed.
    ValidationRule& Cascade() {
        _isCascading = true;
        return *this;
    }
    ValidationRule& WithMessage(std::function<std::string(const Target&)> message) {
        _message = std::move(message);
        return *this;
    }
    ValidationRule& WithMessage(std::string message) {
        return WithMessage([message](const Target&) { return message; });
    }

    ValidationRule& NotNull() { return Must(&IsPresent<Field>); }
    ValidationRule& NotEmpty() {
        return Must([](const Field& field) { return !field.empty(); });
    }
    ValidationRule& IsTrue() { return Equal(true); }
    ValidationRule& IsFalse() { return Equal(false); }
    ValidationRule& IsLong() {
        return Must([](const Field& field) { return FromText<std::int64_t>(field).has_value(); });
    }
    ValidationRule& GreaterThan(Field other) {
        return Must([other](const Field& field) { return field > other; });
    }
    ValidationRule& LessThan(Field other) {
        return Must([other](const Field& field) { return field < other; });
    }
    ValidationRule& InclusiveBetween(Field lower, Field upper) {
        return Must([lower, upper](const Field& field) { return lower <= field && field <= upper; });
    }
    ValidationRule& Equal(Field other) {
        return Must(
            [other](const Field& field) { return IsPresent(field) == IsPresent(other) && field == other; });
    }
    template <class Predicate>
    ValidationRule& All(Predicate predicate) {
        return Must([predicate](const Field& field) {
            if (!IsPresent(field))
                throw std::invalid_argument("All() of an absent list");
            return std::ranges::all_of(field, predicate);
        });
    }

    // Returns the message if the rule is broken.
    std::optional<std::string> Execute(const Target& target) const {
        const Field field = _getField(target);
        for (const auto& predicate : _predicates)
            if (!predicate(field))
                return {};
        bool isValid = true;
        for (const auto& test : _tests)
            if (isValid || _isCascading)
                isValid &= test(field);
        return isValid ? std::nullopt : std::optional(_message ? _message(target) : std::string());
    }

  private:
    std::function<Field(const Target&)> _getField;
    std::vector<std::function<bool(const Field&)>> _tests;
    std::vector<std::function<bool(const Field&)>> _predicates;
    std::function<std::string(const Target&)> _message;
    bool _isCascading = false;
};

struct ValidationResult {
    std::vector<std::string> Messages;  // one for each broken rule
    bool IsValid() const { return Messages.empty(); }
};

// The rules for a type:
//
//     Validator<SendGiftDto> validator;
//     validator.RuleFor([](const SendGiftDto& gift) { return gift.message; })
//         .NotEmpty()
//         .WithMessage("Say something nice");
template <class Target>
class Validator {
  public:
    template <class GetField>
    auto& RuleFor(GetField getField) {
        using Field = std::invoke_result_t<GetField, const Target&>;
        const auto rule = std::make_shared<ValidationRule<Target, Field>>(std::move(getField));
        _rules.push_back([rule](const Target& target) { return rule->Execute(target); });
        return *rule;
    }

    // Adds rules for targets that fulfil the predicate. `configure` gets a separate validator for them.
    void When(std::function<bool(const Target&)> predicate,
              const std::function<void(Validator&)>& configure) {
        Validator validator;
        configure(validator);
        _contexts.emplace_back(std::move(predicate), std::move(validator));
    }

    // Returns messages of conditional rules first.
    ValidationResult Validate(const Target& target) const {
        ValidationResult own;
        for (const auto& rule : _rules)
            if (const auto message = rule(target))
                own.Messages.push_back(*message);
        ValidationResult result;
        for (const auto& [predicate, validator] : _contexts)
            if (predicate(target))
                std::ranges::move(validator.Validate(target).Messages, std::back_inserter(result.Messages));
        std::ranges::move(own.Messages, std::back_inserter(result.Messages));
        return result;
    }

  private:
    std::vector<std::function<std::optional<std::string>(const Target&)>> _rules;
    std::vector<std::pair<std::function<bool(const Target&)>, Validator>> _contexts;
};

}  // namespace bingo
