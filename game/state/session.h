#pragma once
#include <string>

namespace game {
// Build, frame rate, remote settings, web addresses, sign-in and play time. Times in seconds.
struct Session {
  inline static bool isInDevelopment = false;     // 50 cars and items, top quality, more in the log
  static constexpr const char* version = "1.10";  // one decimal number of at most four characters
  inline static float versionNumber = 1.1f;

  inline static float frameRate = 60, maxTargetFrameRate = 60, cutSceneFrameRate = 30,
                      minTargetFrameRate = 15;
  inline static float deltaTime = 0;  // smoothed
  inline static float fps = 0;
  inline static float timeWithNoTouch = 0, timeWithNoTouchThreshold = 15;

  inline static bool remoteSettingsHasBeenCompleted = false;
  inline static std::string versionNumberOnOurSite;
  inline static bool megaSaleOn = false;
  inline static bool multiplayerAvailable = false;
  inline static int fixedMultiplayerRegionIndex = 0;
  inline static float multiplayerRoomCreateTimeout = 60, multiplayerRoomJoinTimeout = 60;
  inline static float timePlayedToShowAnyOffers = 600;
  inline static int playerNumber = -1;    // drawn once per installation: 0..3
  inline static char playerGroup = '\0';  // 'A'..'D' by that number

  inline static std::string checkForInternet, checkForWeekEndWebsiteURL;
  inline static std::string checkForInternetBackUp = "https://example.com";  // only asked if a server fails
  // These come from content/links.json. A link whose address is empty isn't shown.
  inline static std::string updateURLAndroid, shareURL, websiteURL, brenvoltPrivacyPolicyURL;
  inline static std::string adNetwork1PrivacyPolicyURL, adNetwork2PrivacyPolicyURL,
      adNetwork3PrivacyPolicyURL, adNetwork4PrivacyPolicyURL;
  inline static std::string enginePrivacyPolicyURL, billboardAdsPrivacyPolicyURL, pushServicePrivacyPolicyURL;

  inline static bool firstLaunch = true;  // until the consent dialog is completed
  inline static std::string myDeviceName = "DeviceName";
  inline static std::string playerName = "XXX-XXX";
  inline static std::string playerProfileName = "--";
  inline static bool playerLoginSucceeded = false, playerAlreadyTriedLogin = false;
  inline static bool errorLoginIn = false, playerLoginFailedAlreadyShowed = false;
  inline static float totalTimePlayed = 0;               // over all runs
  inline static float totalTimePlayedFromSavedGame = 0;  // of a saved game about to be restored
  inline static float lastTotalPlayedTime = 0, lastCurrentTimePlayed = 0;  // at the last save point
  inline static float currentTimePlayed = 0;                               // since the last save point
  inline static std::string sceneName;
  inline static bool applicationWentOutAndPaused = false;
  inline static bool checkingForInternetWhenApplicationResume = false;
  inline static bool hasQuitRace = false;
  inline static bool permissionToWriteToStorageSetToDontAskAgain = false;
  inline static int globalRanking = 0;  // 0: not known
  inline static float lastTimeCheckedForRanking = -30;

  inline static float updateTime = 0;  // The frame time, scaled by a race's slow motion.
  inline static int totalTimeLoggedOutForNotification = 0;
  inline static int maxGlobalRanking = 1000000000;  // The best (lowest) rank seen so far.
  inline static bool obligatedUpdate = false;
};
}  // namespace game
