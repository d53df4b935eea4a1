#include "game/state/units.h"

#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
void Units::RefreshConversion() {
  auto text = [](const char* metric, const char* imperial) { return Tr(GMS::kph ? metric : imperial); };
  speedText = text("Kph", "Mph");
  speedMinusculeText = text("kph", "mph");
  rpmText = " " + Tr("rpm");
  rpmTextMajuscule = Tr("Rpm");
  speed2Text = text("m/s", "ft/s");
  powerText = text("Kw", "Hp");
  power2Text = text("Kw/kg", "Hp/lbs");
  torqueText = text("Nm", "Ft/lbs");
  weightText = text("Kg", "Lbs");
  volumeText = text("M2", "Ft2");
  volume2Text = text("L", "Ci");
  volume3Text = text("mm2", "in3");
  distanceText = " " + text("M", "Mile");
  fullDistanceText = text("MUnitDescriptionPluriel", "Mile");
  distance2Text = text("M", "Ft");
  distance3Text = text("mm", "in");
  distance4Text = text("M", "Yd");
  forceText = text("N", "Lbf");
  energieText = text("Kj", "Kcal");
  generalAccelerationText = (GMS::kph ? "0-100 " : "0-62 ") + speedMinusculeText;

  auto factor = [](float metric, float imperial) { return GMS::kph ? metric : imperial; };
  speedConversion = factor(1, 0.621371f);
  speed2Conversion = factor(1, 3.28084f);
  powerConversion = factor(0.7456999f, 1);
  power2Conversion = factor(1, 0.608277f);
  torqueConversion = factor(1.3558179f, 1);
  torque2Conversion = factor(1, 0.7375621f);
  weightConversion = factor(1, 2.20462f);
  volumeConversion = factor(1, 10.7639f);
  distance2Conversion = factor(1, 3.28084f);
  distance3Conversion = factor(1, 0.0393701f);
  distance4Conversion = factor(1, 1.09361f);
  forceConversion = factor(1, 0.224809f);
  energieConversion = factor(1, 0.239006f);
}
}  // namespace game
