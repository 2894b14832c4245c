#pragma once
#include <set>
#include <string>
#include <vector>

#include "main/LocalGameTest.h"

namespace bingo {

// Finds what is wrong with a game that is shown on a Window; a sentence each. It hears the log while it
// lives.
class Inspection {
  public:
    explicit Inspection(LocalGameTest& game);
    Inspection(const Inspection&) = delete;
    ~Inspection() { SetLogListener(_before); }

    // Of the top screen and what lies in front of it, or of all that is seen when none is open.
    std::vector<std::string> FindFaults(bool mayBeCovered);
    std::vector<std::string> TakeComplaints();  // since the last time: sounds and sprites that there are not

  private:
    LocalGameTest& _game;
    std::vector<std::string> _complaints;
    LogListener _before;
};

// By the names of their classes.
std::set<std::string> GetShownScreens(const Scene& scene);
std::set<std::string> GetAllScreens();

}  // namespace bingo
