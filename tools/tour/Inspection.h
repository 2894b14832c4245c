#pragma once
#include <set>
#include <string>
#include <vector>

#include "main/LocalGameTest.h"

namespace bingo {

// Finds the faults of a game that is shown on a Window, and describes each in a sentence. Listens to the log
// while it exists.
class Inspection {
  public:
    explicit Inspection(LocalGameTest& game);
    Inspection(const Inspection&) = delete;
    ~Inspection() { SetLogListener(_before); }

    // Inspects the top screen and what is in front of it, or everything if none is open. If mayBeCovered,
    // buttons needn't be reachable.
    std::vector<std::string> FindFaults(bool mayBeCovered);
    std::vector<std::string> TakeComplaints();  // since the last call: log warnings, errors, missing sounds

  private:
    LocalGameTest& _game;
    std::vector<std::string> _complaints;
    LogListener _before;
};

// These return the names of the classes.
std::set<std::string> GetShownScreens(const Scene& scene);
std::set<std::string> GetAllScreens();

}  // namespace bingo
