#pragma once
#include <array>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// The identities by which two devices recognise what the other sends. Changing one breaks online play between
// builds.
namespace game {

struct NetType {
  int id;
  std::string_view name, key;  // The key is 16 bytes in hexadecimal.
};

inline constexpr NetType kNetTypes[] = {
    {1, "LobbyCommand", "098F8084F722794299CC46E54DC3E640"},
    {2, "LobbyCountdown", "FFD682422D036B488D82EB9BD014ED34"},
    {3, "LobbyPlayerKick", "129789BA2B5BCA40BAED750C40689D99"},
    {4, "LoadLevel", "23D15BC090E6EA458A70DB082E738434"},
    {5, "StartTimerCountDown", "034D6AFB3836FF419C38C5023C29AC17"},
    {6, "RaceFinishCountDown", "A1BCD5437C4ABD409DD3A45AEA379C03"},
    {7, "EndTimerCountDown", "C76DFC3843F8A84796829690E32CFC06"},
    {8, "CarReliableEvent", "B4B8720A42D6D5419FB86017509CA907"},
    {9, "LobbyPlayerInfoState", "980EDB1627D4D04A9EA8E22D3625FAE7"},
    {10, "PlayerCarSetUp", "17889EF5509FB84CAD0506F4C2CC5E42"},
    {11, "LobbyCommandInput", "F339C3A3ED76A94693CC286621BE01E6"},
    {12, "LobbyCommandResult", "A3214C4873B4C04F9D6969C8E96D1C78"},
    {13, "LobbyCommandLocalResult", "5843D023A6DD644BB79EC1F30A4BE32C"},
};

template <class T>
constexpr const NetType& NetTypeOf() {
  static_assert(kNetTypes[T::kTypeId - 1].id == T::kTypeId);
  return kNetTypes[T::kTypeId - 1];
}

struct StateSerializerTypeIds {
  static constexpr std::string_view ILobbyPlayerInfoState = kNetTypes[8].key,
                                    IPlayerCarSetUp = kNetTypes[9].key;
};

// The ids of the templates that can be spawned. Cars 0 to 25 are numbered in the order of their names,
// "Car10" before "Car2". The lobby card comes next, and then the later cars.
struct NetObjectTemplates {
  static constexpr int PlayerInfo = 27;
  static int Car(int chassis);
  static std::optional<int> ChassisOf(int id);
};

class NetScenesInternal {
 public:
  // Each returns none for a scene that isn't registered.
  static std::optional<int> GetSceneIndex(const std::string& name);
  static std::optional<std::string> GetSceneName(int index);

 protected:
  struct Maps {
    std::map<std::string, int> nameLookup;
    std::map<int, std::string> indexLookup;
  };
  static Maps& Registry();  // It is filled at its first use.
};

// The scenes that can be named on the wire. The position in the list is a scene's id.
struct NetScenes : NetScenesInternal {
  static constexpr const char* MultiPlayerLobby = "MultiPlayerLobby";
  static constexpr std::array AllScenes{
      "LogoScene",    "StartGame",       "PlayerHome", "MainMenu",       "CreateCar", "BodyShop",
      "GarageStage1", "TestDrive",       "Race1",      "Race2",          "Race3",     "Race4",
      "Race5",        "RaceMultiplayer", "RaceSolo",   MultiPlayerLobby, "Race6",     "Race7"};

  // Throws if the name or the index is taken.
  static void AddScene(short prefix, short id, const std::string& name);
};

// The modules that the program is linked from. Only the game's own has network types.
struct NetAssemblies {
  static constexpr std::array AssemblyList{"game", "models", "platform", "engine"};
  static std::span<const char* const> AllAssemblies() { return AssemblyList; }
};

}  // namespace game
