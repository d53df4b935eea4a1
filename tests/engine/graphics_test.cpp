/*
 * Builds small scenes, draws them and judges the pixels that come back. Most tests go from objects
 * in the world to Renderer::Draw and Renderer::ReadBack, and then ColorAt or a raw channel of a
 * pixel gives a value to compare. The Pictures fixture holds the off-screen renderer that such
 * tests share, while the Window tests open their own. The numbers rest on a view 60 degrees high
 * and a canvas of 1280 by 720 units.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <pugixml.hpp>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/planar_reflections.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/sprites.h"
#include "engine/scene/document.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/ui/widgets.h"

using namespace engine;

namespace {
Camera& MakeCamera() {
  auto& object = Object::Create("Main Camera");
  object.tag = "MainCamera";
  return object.Add<Camera>();
}

// Squares that shine in their own colours, one part each, facing a camera that looks along z.
MeshRenderer& Squares(std::vector<std::pair<Vec2, Color>> squares, float z) {
  auto mesh = std::make_shared<Mesh>();
  for (auto& [middle, color] : squares) {
    // Indices count from the start of the whole mesh, so a later square adds the vertices before
    // it: the second one uses 4 to 7.
    auto first = uint32_t(mesh->vertices.size());
    for (Vec2 corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)})
      mesh->vertices.push_back({Vec3(middle + corner * 0.5f, z), {0, 0, -1}});
    for (uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) mesh->indices.push_back(first + i);
    mesh->parts.push_back({"black", uint32_t(mesh->indices.size()) - 6, 6});
  }
  auto& renderer = Object::Create("squares").Add<MeshRenderer>();
  renderer.SetMesh(mesh);
  for (size_t i = 0; i < squares.size(); ++i) {
    renderer.OwnMaterial(i).colors["_Color"] = squares[i].second;
    renderer.OwnMaterial(i).colors["_Emission"] = {8, 8, 8};
  }
  return renderer;
}

// 'r', 'g', 'b' or '.' for something dark.
char ColorAt(const Picture& picture, Vec2 share) {
  // Both shares run from 0 at the top left to just under 1, since 1 would point past the last row
  // or column. In a picture of 320 by 180, (0.5, 0.5) gives byte (90 * 320 + 160) * 4 = 115840.
  auto* p = &picture.pixels[(size_t(share.y * float(picture.height)) * picture.width +
                             size_t(share.x * float(picture.width))) *
                            4];
  // The two other channels are found by going round modulo 3. A pixel that is neither one clear
  // colour nor dark in all three channels gives '?', so a washed-out one doesn't pass for a
  // colour.
  for (int i = 0; i < 3; ++i)
    if (p[i] > 180 && p[(i + 1) % 3] < 120 && p[(i + 2) % 3] < 120) return "rgb"[i];
  return p[0] < 90 && p[1] < 90 && p[2] < 90 ? '.' : '?';
}

// A failed Open skips the body, so a machine that can't draw off screen reports no failure.
// GoogleTest runs TearDown after a skip too, so Close is also called when nothing was opened.
struct Pictures : testing::Test {
  void SetUp() override {
    if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  }
  void TearDown() override { Renderer::Close(); }
};
}  // namespace

TEST(Window, NeedsADisplayThatCanBeReached) {
  unsetenv("WAYLAND_DISPLAY");
  setenv("DISPLAY", ":4242", 1);
  EXPECT_FALSE(Renderer::Open(Renderer::kWindow, 320, 180, "nowhere"));
  EXPECT_EQ(Renderer::CurrentMode(), Renderer::kNone);
}

TEST(Window, IsNotNeededForPicturesOffScreen) {
  unsetenv("DISPLAY");
  setenv("SDL_VIDEODRIVER", "x11", 1);  // as some players have it
  EXPECT_TRUE(Renderer::Open(Renderer::kOffscreen, 320, 180));
  Renderer::Close();
}

TEST(Camera, SeesPlacesOnTheCanvasAndBack) {
  auto& camera = MakeCamera();
  camera.object().localPosition = {1, 2, 3};
  camera.object().SetLocalEuler({0, 90, 0});  // looks along x; z is to the left
  // The second point is one metre higher and one metre to the left at the same depth. Its y must
  // rise above 360, because screen y grows upwards here, unlike the rows of a Picture.
  Vec3 ahead = camera.WorldToScreen({11, 2, 3}), left = camera.WorldToScreen({11, 3, 4});
  EXPECT_NEAR(ahead.x, 640, 0.1f);
  EXPECT_NEAR(ahead.y, 360, 0.1f);
  EXPECT_NEAR(ahead.z, 10, 0.001f);
  EXPECT_LT(left.x, 600);
  EXPECT_GT(left.y, 400);
  EXPECT_LT(camera.WorldToScreen({-5, 2, 3}).z, 0);
  camera.shift = {-0.3f, 0.1f};
  // A shift of 1 is half the canvas, so -0.3 moves the point by 0.3 * 640 = 192 units, from 640 to
  // 448.
  EXPECT_NEAR(camera.WorldToScreen({11, 2, 3}).x, 448, 0.1f);
  Vec3 from, toward;
  camera.ScreenRay(Vec2(camera.WorldToScreen({11, 3, 4})), from, toward);
  EXPECT_LT(glm::distance(from + toward * glm::distance(from, Vec3(11, 3, 4)), Vec3(11, 3, 4)), 0.01f);
}

TEST(Texture, MissingOneIsAVisibleStandInAndReportedOnce) {
  EXPECT_EQ(Texture::LoadIfThere("Decals/Nowhere"), nullptr);
  int errors = Log::Errors();
  auto texture = Texture::Load("Decals/Nowhere");
  Texture::Load("Decals/Nowhere");
  ASSERT_TRUE(texture && texture->pixels);
  EXPECT_EQ(Log::Errors(), errors + 1);
}

TEST_F(Pictures, PartsHaveTheirColoursAndPicturesTheirFirstRowAtTheTop) {
  MakeCamera();
  auto& squares = Squares({{{-1, 1}, {1, 0, 0}}, {{1, 1}, {0, 1, 0}}, {{1, -1}, {0, 0, 1}}}, 4);
  Renderer::Draw();
  auto picture = Renderer::ReadBack();
  ASSERT_EQ(picture.width, 320);
  const Vec2 kMiddle(0.5f);
  // The view is 2 * 4 * tan(30°) = 4.62 m high there and 8.21 m wide, which makes a metre 1 / 8.21
  // and 1 / 4.62 of it. Up is plus in the mesh but minus in the picture, so the red square at (-1,
  // 1) is looked up at (0.378, 0.2835).
  Vec2 step(0.122f, 0.2165f);  // one metre at a distance of four
  EXPECT_EQ(ColorAt(picture, kMiddle + step * Vec2(-1, -1)), 'r');
  EXPECT_EQ(ColorAt(picture, kMiddle + step * Vec2(1, -1)), 'g');
  EXPECT_EQ(ColorAt(picture, kMiddle + step * Vec2(1, 1)), 'b');
  EXPECT_EQ(ColorAt(picture, kMiddle), '.');
  int draws = Renderer::LastFrame().drawCalls;

  squares.OwnMaterial(0).colors["_Color"] = {0, 0, 1};  // from one frame to the next
  Renderer::Draw();
  EXPECT_EQ(ColorAt(Renderer::ReadBack(), kMiddle + step * Vec2(-1, -1)), 'b');
  squares.object().SetActive(false);
  Renderer::Draw();
  EXPECT_EQ(Renderer::LastFrame().drawCalls, draws - 1);  // all three were one
}

TEST_F(Pictures, PaintStaysOnItsWallFarDownAnEndlessRoad) {
  auto& camera = MakeCamera();
  auto &paint = Squares({{{0, 0}, {0, 1, 0}}}, 9.98f).object(),
       &wall = Squares({{{0, 0}, {1, 0, 0}}}, 10).object();
  paint.localScale = {9, 9, 1}, wall.localScale = {70, 50, 1};
  // Neighbouring floats lie about 0.002 apart at 20000, so the two centimetres between paint and
  // wall are only some ten steps.
  paint.localPosition.z = wall.localPosition.z = 20000;
  for (int i = 0; i < 20; ++i) {
    // The last picture is taken 4.3 m from the wall, 19 degrees aside. That meets it 1.5 m off the
    // centre, still within the 4.5 m of paint on that side.
    camera.object().localPosition.z = 20000 + 0.3f * float(i);
    camera.object().SetLocalEuler({0, float(i), 0});
    Renderer::Draw();
    EXPECT_EQ(ColorAt(Renderer::ReadBack(), Vec2(0.5f)), 'g') << i;
  }
}

TEST_F(Pictures, SmokeThinsOutTowardsWhatStandsInIt) {
  MakeCamera();
  auto& wall = Squares({{{0, 0}, {0, 0, 0}}}, 0).object();
  wall.localScale = {30, 30, 1};
  // The list outlives this test, so the source has to be popped again below or later pictures
  // would have smoke in them.
  Sprites::sources.push_back([](std::vector<SpriteBatch>& all) {
    SpriteBatch smoke;
    smoke.lit = true;
    for (Vec2 corner : {Vec2(-9, -9), Vec2(0, 18), Vec2(9, -9)})
      smoke.vertices.push_back({{0, 0, 30}, Vec3(0), corner, Vec2(0.5f), Color(1, 1, 1)});
    all.push_back(smoke);
  });
  auto brightness = [&](float behind) {
    wall.localPosition.z = 30 + behind;
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    return int(picture.pixels[(picture.height / 2 * picture.width + picture.width / 2) * 4 + 1]);
  };
  // The wall stands 3 m behind the smoke, then 0.1 m behind it, then 1 m in front, where it covers
  // the smoke and gives the value without any.
  int thick = brightness(3), thin = brightness(0.1f), none = brightness(-1);
  Sprites::sources.pop_back();
  EXPECT_GT(thick, thin + 20);
  EXPECT_GT(thin, none + 2);
}

TEST_F(Pictures, APairOfLampsGlowsAlikeFromAnAngleAndNotAtAllFromBehind) {
  MakeCamera();
  auto& lamps = Object::Create("lamps").Add<Flare>();
  lamps.object().localPosition = {0, 0, 4};
  lamps.color = {1, 0, 0};
  lamps.facing = true;
  lamps.apart = 1.6f;
  auto brightest = [&](float turn) {  // of the left and the right half
    // At 180 degrees the lamps face the camera, so turn counts from there, and brightest(180)
    // makes a full circle that has them look away.
    lamps.object().SetLocalEuler({0, 180 + turn, 0});
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    std::array<int, 2> red{};
    for (int i = 0; i < picture.width * picture.height; ++i) {
      // Column times 2 over the width is 0 or 1: of 320 columns, 159 gives 318 / 320 = 0 and 160
      // gives 1. The reference lets the maximum go straight into that half.
      int& half = red[i % picture.width * 2 / picture.width];
      half = std::max<int>(half, picture.pixels[i * 4] - picture.pixels[i * 4 + 2]);
    }
    return red;
  };
  auto [left, right] = brightest(30);
  EXPECT_NEAR(left, right, 10);
  EXPECT_GT(left, brightest(180)[0] + 50);
}

TEST_F(Pictures, AWiderScreenShowsMoreBesideTheCanvas) {
  ASSERT_TRUE(Renderer::Open(Renderer::kOffscreen, 420, 180));
  MakeCamera();
  // The view reaches 5.39 m to each side at this distance, but 4.1 m in a picture of 16 to 9.
  // These squares begin at 4.25 m, so they are seen only thanks to the extra width.
  Squares({{{-4.75f, 0}, {1, 0, 0}}, {{4.75f, 0}, {1, 0, 0}}}, 4);
  auto& canvas = Object::Create("Canvas");
  canvas.Add<Rectangle>();
  canvas.Add<Canvas>();
  auto add = [&](Vec2 middle, Vec2 size, Color color) {
    auto& image = Object::Create("image", &canvas);
    image.Add<Rectangle>().home = middle;
    image.rectangle->sizeDelta = size;
    image.Add<Image>().color = color;
  };
  // The screen is 720 * 420 / 180 = 1680 units wide and the canvas ends at 0.12 and 0.88 of it.
  // Green at 0.01 and 0.99 therefore needs a bar of full canvas width to be carried on to the
  // edges.
  add({0, -300}, {1280, 120}, {0, 1, 0});   // a bar along the lower edge
  // It covers x from -810 to -710, past the canvas edge at -640 but inside the screen edge at
  // -840, so it would show if nothing held it back.
  add({-760, 200}, {100, 100}, {0, 0, 1});  // waits out of sight
  Renderer::Draw();
  auto picture = Renderer::ReadBack();
  for (float x : {0.06f, 0.94f}) EXPECT_EQ(ColorAt(picture, {x, 0.5f}), 'r') << x;
  for (float x : {0.01f, 0.5f, 0.99f}) EXPECT_EQ(ColorAt(picture, {x, 0.95f}), 'g') << x;
  EXPECT_EQ(ColorAt(picture, {0.5f - 760 / 1680.f, 0.5f - 200 / 720.f}), '.');
}

TEST_F(Pictures, APictureOfTheWholeCanvasCoversAWiderScreenInItsProportions) {
  ASSERT_TRUE(Renderer::Open(Renderer::kOffscreen, 420, 180));
  MakeCamera();
  auto& canvas = Object::Create("Canvas");
  canvas.Add<Rectangle>();
  canvas.Add<Canvas>();
  auto& image = Object::Create("image", &canvas);
  image.Add<Rectangle>().sizeDelta = Canvas::kSize;
  std::vector<uint8_t> column;  // red at the top, blue at the bottom, green between them
  for (int row = 0; row < 16; ++row)
    for (int part : {row == 0, row > 0 && row < 15, row == 15, true}) column.push_back(uint8_t(part * 255));
  image.Add<Image>().texture = Texture::FromPixels(1, 16, column.data(), false);
  Renderer::Draw();
  auto picture = Renderer::ReadBack();
  // To fill 1680 units in proportion the image becomes 945 high, and 112 are cut off above and
  // below. That is nearly two of the 16 rows, so red and blue fall outside. Mere stretching would
  // show red at 0.02.
  for (float x : {0.01f, 0.99f})
    for (float y : {0.02f, 0.98f}) EXPECT_EQ(ColorAt(picture, {x, y}), 'g') << x << ", " << y;
}

TEST_F(Pictures, ATargetKeepsItsLastPicture) {
  auto& camera = MakeCamera();
  camera.target = Texture::Target(64, 36);
  auto& square = Squares({{{0, 1}, {0, 1, 0}}}, 3);
  Renderer::Draw();
  // With the camera off and the square hidden, drawing into the target again would leave it dark,
  // so green can only come from the first picture.
  camera.enabled = false;
  square.object().SetActive(false);
  Renderer::Draw();
  auto kept = Renderer::ReadBack(*camera.target);
  ASSERT_EQ(kept.width, 64);
  EXPECT_EQ(ColorAt(kept, {0.5f, 0.22f}), 'g');
  EXPECT_EQ(ColorAt(kept, {0.5f, 0.78f}), '.');
  EXPECT_EQ(ColorAt(Renderer::ReadBack(), {0.5f, 0.22f}), '.');
}

TEST_F(Pictures, ATargetThatIsNotClearedIsTransparentWhereNothingIsDrawn) {
  auto& camera = MakeCamera();
  camera.target = Texture::Target(64, 36);
  camera.clearColor = camera.effects = false;
  Squares({{{0, 1}, {0, 1, 0}}}, 3);
  Renderer::Draw();
  auto overlay = Renderer::ReadBack(*camera.target, true);
  // Reads the alpha in the middle column. The square covers about rows 2 to 12 of 36, so row 8
  // lies in it, and row 28 lies as far below the middle and would catch an upside-down picture.
  auto alphaInRow = [&](size_t row) { return int(overlay.pixels[(row * 64 + 32) * 4 + 3]); };
  EXPECT_GT(alphaInRow(8), 0);
  EXPECT_EQ(alphaInRow(28), 0);
}

TEST_F(Pictures, EveryQualityAndEffectShowsThePictureAndOnlyTheScreenIsScaled) {
  auto& camera = MakeCamera();
  Squares({{{0, 0}, {1, 0, 0}}}, 4);
  camera.object().Add<Rain>().wetness = 0.1f;
  // The chain gives 0.02 to both effects: enough to have them at work, too little to stop the
  // square from passing as red.
  camera.object().Add<Pixelate>()._Pixelate = camera.object().Add<Grayscale>().blend = 0.02f;
  for (int level = 0; level <= 3; ++level) {
    Renderer::SetQuality(level);
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    EXPECT_EQ(ColorAt(picture, Vec2(0.5f)), 'r') << level;
    EXPECT_EQ(ColorAt(picture, Vec2(0.6f, 0.5f)), '.') << level;
  }
  EXPECT_GT(Renderer::TimeTestFrame(), 0);

  camera.target = Texture::Target(320, 180);
  auto take = [&](float scale) {
    Renderer::SetResolutionScale(scale);
    Renderer::Draw();
    return Renderer::ReadBack(*camera.target).pixels;
  };
  EXPECT_TRUE(take(0.5f) == take(1));
  EXPECT_EQ(Log::Errors(), 0);
}

TEST_F(Pictures, ALabelInTheWorldIsAsSharpAtTheLowestQuality) {
  MakeCamera();
  auto& label = Object::Create("label");
  label.Add<Rectangle>().sizeDelta = {200, 100};
  label.Add<Canvas>().mode = Canvas::kWorld;
  label.Add<Image>().color = {0, 0, 0};
  label.localScale = Vec3(0.01f);
  label.localPosition = {0, 0, 4};
  auto& mark = Object::Create("mark", &label);
  mark.Add<Rectangle>().sizeDelta = {31, 31};
  mark.Add<Image>().sprite = "disc";
  auto take = [](int quality) {
    Renderer::SetQuality(quality);
    Renderer::Draw();
    auto all = Renderer::ReadBack();
    auto row = all.pixels.begin() + long(all.height / 2) * all.width * 4;
    return std::vector(row + 140 * 4, row + 180 * 4);  // well inside the label
  };
  auto sharp = take(2);
  // The slice holds 40 pixels or 160 bytes, so more than 40 full bytes means that colour channels
  // of the disc reach 255 too.
  EXPECT_GT(std::ranges::count(sharp, 255), std::ssize(sharp) / 4);  // The alpha alone is a quarter.
  EXPECT_TRUE(take(0) == sharp);
}

TEST_F(Pictures, EachEffectThatIsSwitchedOffSavesWork) {
  auto& holder = MakeCamera().object();
  auto& blur = holder.Add<Blur_8Samples>();
  auto& vignette = holder.Add<Vignette>();
  vignette._Vignette = Texture::Load("Screens/Vignette");
  Renderer::SetQuality(2);
  auto reads = [] { return Renderer::Draw(), Renderer::LastFrame().effectReads; };
  long before = reads();
  for (bool* flag : {&ScreenEffects::antialiasing, &blur.active, &vignette.active}) {
    *flag = false;
    long after = reads();
    // The exchange hands back the previous count and stores the new one, so each switch is
    // measured against the frame just before it, not against the first.
    EXPECT_LT(after, std::exchange(before, after));
  }
  ScreenEffects::bloom = 0;
  EXPECT_EQ(reads(), 0);
}

TEST_F(Pictures, AMirrorShowsWhatStandsOnItUpsideDownAndNothingFromBelow) {
  auto& camera = MakeCamera();
  camera.object().localPosition.y = 1;
  Squares({{{0, 0.6f}, {1, 0, 0}}, {{0, -1}, {0, 1, 0}}}, 6);
  auto& floor = Squares({{{0, 0}, {}}}, 0);
  // Turning y into z lays the square flat, which makes the mirror a 40 m wide piece of the plane y
  // = 0.
  for (auto& vertex : floor.mesh->vertices)
    vertex.position = 40.f * Vec3(vertex.position.x, 0, vertex.position.y);
  auto material = floor.materials[0] = Material::Named("floor")->Copy();
  auto& mirror = floor.object().Add<PlanarReflections>();
  mirror.m_ClipPlaneOffset = 0;
  Renderer::SetQuality(2);
  Renderer::Draw();
  auto reflection = Renderer::ReadBack(*material->textures.at("_ReflectionTex"));
  ASSERT_EQ(reflection.width, 256);
  // The reflection lines up with the viewer's screen, so a place in it is found by projecting the
  // point. Canvas y grows upwards, hence the 1 minus. The red square at 0.6 is expected at -0.6,
  // which is 0.5 + 1.6 / 6.93 = 0.73 of the way down.
  auto rowOf = [&](float y) { return Vec2(0.5f, 1 - camera.WorldToScreen({0, y, 6}).y / 720); };
  EXPECT_EQ(ColorAt(reflection, rowOf(-0.6f)), 'r');
  EXPECT_EQ(ColorAt(reflection, rowOf(1)), '.') << "the green square lies below the mirror";

  auto& second = MakeCamera();
  second.object().localPosition.y = 2;
  mirror.m_TextureSize = 64;
  Renderer::Draw();
  EXPECT_EQ(material->textures.at("_ReflectionTex")->width, 64);
  EXPECT_EQ(Camera::All().size(), 4u) << "each viewer has one reflection camera";
  mirror.SetEnabled(false);
  // The cameras are counted after a step, when just the two viewers may be left.
  World::Step(0.01f);
  EXPECT_EQ(Camera::All().size(), 2u);
}

TEST_F(Pictures, APartShinesThroughTheShellAroundIt) {
  MakeCamera();
  // The square at x = 30 pulls the middle of the shell to x = 15, about 15.5 m from the camera
  // against 8 m for the part. Going by middles, the shell would count as the farther one, although
  // in the centre of the picture it is in front, at 4 m.
  auto& shell = Squares({{{0, 0}, {}}, {{30, 0}, {}}}, 4);  // its middle is farther away than the part
  for (auto& material : shell.materials) material = Material::Named("ghost");
  auto blue = [] {
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    return picture.pixels[(picture.height / 2 * picture.width + picture.width / 2) * 4 + 2];
  };
  int alone = blue();
  Squares({{{0, 0}, {}}}, 8).materials[0] = Material::Named("seethrough");
  EXPECT_GT(blue(), alone + 5);
}

TEST_F(Pictures, EveryMaterialAndMoodHasItsShaders) {
  pugi::xml_document materials, moods;
  ASSERT_TRUE(materials.load_file(Files::Content("materials.xml").c_str()));
  ASSERT_TRUE(moods.load_file(Files::Content("moods.xml").c_str()));
  // A shader that doesn't build is reported in the log, so using each one is enough here and the
  // error count at the end gives the verdict.
  for (auto node : materials.child("materials").children("material"))
    for (unsigned tier : {0u, unsigned(Shader::kDiffuseTier), unsigned(Shader::kBumpTier)})
      Shader::Named(Material::Named(node.attribute("name").value())->shader).With(tier).Use();
  Shader::Named("paint:OCCLUDED").With(Shader::kUngraded).Use();
  for (std::string collection : {"shaderVariantPart1", "shaderVariantPart2"}) {
    Renderer::WarmUp(collection);
    while (!Renderer::IsWarm(collection)) {
    }
  }
  MakeCamera();
  auto& place = Object::Create("place").Add<Surroundings>();
  for (auto node : moods.child("moods").children("mood")) {
    place.mood = node.attribute("name").value();
    Renderer::Draw();
  }
  EXPECT_EQ(Log::Errors(), 0);
}

TEST_F(Pictures, TheSkyIsWholeFromTheFirstPictureOfAScene) {
  Document::Define("scenes/Airfield",
                   R"(<scene><camera tag="MainCamera"/><surroundings mood="airfield"/></scene>)");
  Scenes::Load("Airfield");
  // No World::Step runs between Load and Draw, so whatever the sky needs has to be ready by the
  // time this one picture is drawn.
  Renderer::Draw();
  auto picture = Renderer::ReadBack();
  for (float x : {0.1f, 0.5f, 0.9f}) EXPECT_NE(ColorAt(picture, {x, 0.4f}), '.') << x;
}

TEST_F(Pictures, AFaultyShaderIsNamedWithItsFileAndLine) {
  namespace fs = std::filesystem;
  fs::path content = fs::temp_directory_path() / ("mv2-shaders-" + std::to_string(getpid()));
  fs::create_directories(content);
  // The copy has to come before setenv, which moves the content folder to it. The faulty shader
  // includes solid.glsl and needs it there.
  fs::copy(Files::Content("shaders"), content / "shaders", fs::copy_options::recursive);
  std::ofstream(content / "shaders/wrong.glsl")
      << "#include \"solid.glsl\"\n#vertex\nvoid main() { Place(); }\n"
         "#fragment\nout vec4 result;\nvoid main() { result = nothing; }\n";
  setenv("MV2_CONTENT", content.c_str(), 1);
  Shader::Named("wrong").Use();
  EXPECT_NE(Shader::Named("wrong").program, 0u);
  // The unknown name is on the sixth line of the file as written above, so the text brought in by
  // the include must not shift the count.
  EXPECT_NE(Log::Lines().back().find("shaders/wrong.glsl:6"), std::string::npos) << Log::Lines().back();
  fs::remove_all(content);
}
