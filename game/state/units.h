#pragma once
#include <string>

namespace game {
// A displayed value is the internal one (km/h, hp, lb.ft, kg, m, mm, N, kJ) times the factor, then the text.
struct Units {
  inline static std::string speedText = " Kph", speedMinusculeText = " kph", speed2Text = " m/s";
  inline static std::string powerText = " Hp", power2Text = " Kw/kg", torqueText = " Nm", weightText = " Kg";
  inline static std::string volumeText = " M2", volume2Text = " L", volume3Text = " mm2";
  inline static std::string distanceText = " M", fullDistanceText = " Meter", distance2Text = " M";
  inline static std::string distance3Text = " mm", distance4Text = " m";
  inline static std::string forceText = " N", energieText = " Kj";
  inline static std::string rpmText = " rpm", rpmTextMajuscule = "Rpm", generalAccelerationText = "0-100";
  inline static float speedConversion = 0.621371f, speed2Conversion = 3.28084f;
  inline static float powerConversion = 0.7456999f, power2Conversion = 0.608277f;
  inline static float torqueConversion = 1.3558179f, torque2Conversion = 0.7375621f;
  inline static float weightConversion = 2.20462f, volumeConversion = 10.7639f;
  inline static float distance2Conversion = 3.28084f, distance3Conversion = 0.0393701f;
  inline static float distance4Conversion = 1.09361f, forceConversion = 0.224809f,
                      energieConversion = 0.239006f;

  static void RefreshConversion();  // for the chosen units and language
};
}  // namespace game
