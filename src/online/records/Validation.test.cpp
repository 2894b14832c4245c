#include "online/records/Validation.h"

#include <gtest/gtest.h>

namespace bingo {

struct Plant {
    Text Name;
    Text Height;
    int Leaves = 0;
    bool IsWild = false;
    List<int> Petals;
};

TEST(Validation, ReportsBrokenRules) {
    Validator<Plant> validator;
    validator.RuleFor([](const Plant& plant) { return plant.Name; })
        .NotNull()
        .NotEmpty()
        .WithMessage("name?");
    validator.RuleFor([](const Plant& plant) { return plant.Leaves; })
        .When([](int leaves) { return leaves != 7; })
        .InclusiveBetween(1, 3)
        .WithMessage([](const Plant& plant) { return plant.Name + " has a bad number of leaves"; });
    validator.When([](const Plant& plant) { return plant.IsWild; },
                   [](Validator<Plant>& wild) {
                       wild.RuleFor([](const Plant& plant) { return plant.Height; }).IsLong();
                   });

    const auto validate = [&](const Plant& plant) { return validator.Validate(plant).Messages; };
    using Messages = std::vector<std::string>;
    EXPECT_TRUE(validator.Validate({.Name = "fern", .Leaves = 3}).IsValid());
    EXPECT_EQ(validate({.Name = "fern", .Leaves = 7}), Messages());
    EXPECT_EQ(validate({.Leaves = 1}), Messages{"name?"});
    EXPECT_EQ(validate({.Name = "fern", .Height = " -12 ", .IsWild = true}),
              Messages{"fern has a bad number of leaves"});
    EXPECT_EQ(validate({.Name = "fern", .Height = "1.5", .IsWild = true}),
              (Messages{"", "fern has a bad number of leaves"}));
}

TEST(Validation, StopsAtTheFirstFailureUnlessItCascades) {
    Validator<Plant> validator;
    auto& rule = validator.RuleFor([](const Plant& plant) { return plant.Petals; });
    rule.NotEmpty().All([](int petal) { return petal > 0; });
    EXPECT_TRUE(validator.Validate({.Petals = {1, 2}}).IsValid());
    EXPECT_FALSE(validator.Validate({.Petals = {1, 0}}).IsValid());
    EXPECT_FALSE(validator.Validate({}).IsValid());
    rule.Cascade();
    EXPECT_THROW(validator.Validate({}), std::invalid_argument);  // All() has no list
}

TEST(Validation, DistinguishesAbsentFromEmpty) {
    Validator<Plant> validator;
    validator.RuleFor([](const Plant& plant) { return plant.Name; }).Equal(Text());
    validator.RuleFor([](const Plant& plant) { return std::string(plant.Name); }).NotNull();
    validator.RuleFor([](const Plant& plant) { return plant.IsWild ? std::nullopt : std::optional(0); })
        .NotNull();
    EXPECT_TRUE(validator.Validate({}).IsValid());
    EXPECT_EQ(validator.Validate({.Name = "", .IsWild = true}).Messages.size(), 2u);
}

}  // namespace bingo
