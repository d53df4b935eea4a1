// What the graphics driver and the window library keep is not the game's. They stay loaded, so that the leak
// report can tell whose it is.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() {
  return "leak:_dri.so\nleak:libEGL\nleak:libSDL2\nleak:libdbus\n";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
