#include <cstdio>

int main() {
    std::puts("bingo 1.0");
}
