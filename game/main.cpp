#include "game/command_line.h"

int main(int count, char** arguments) { return game::CommandLine{"mv2"}.Run(count, arguments); }
