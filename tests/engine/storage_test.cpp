/*
 * Checks that preferences, files and pictures survive a round trip, and that damage, limits and
 * sudden death leave a usable state. Every test of the fixture works in a folder named after the
 * process, which is removed afterwards. Preferences live in one SQLite file there, which the tests
 * also alter from outside while it is closed. Two tests fork a writer, kill it at an arbitrary
 * moment and examine from the parent what is on the disk.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <limits>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "engine/storage/picture.h"
#include "engine/storage/preferences.h"

using namespace engine;
namespace fs = std::filesystem;

struct Storage : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("mv2-storage-" + std::to_string(getpid()));
  std::string db = folder / "preferences.db";
  void SetUp() override { fs::create_directories(folder); }
  void TearDown() override {
    Preferences::Close();
    fs::remove_all(folder);
  }
  // Closing and opening again makes the following reads come from the file and not from memory.
  void Again() {
    Preferences::Close();
    ASSERT_TRUE(Preferences::Open(folder));
  }
  // Goes past Preferences straight to the file, to plant what the class itself would refuse to
  // write. The callers close Preferences first.
  void Sql(const char* text) {
    sqlite3* file;
    ASSERT_EQ(sqlite3_open(db.c_str(), &file), SQLITE_OK);
    EXPECT_EQ(sqlite3_exec(file, text, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(file);
    sqlite3_close(file);
  }
  // A file that couldn't be used is kept under a name containing "damaged", which is how the tests
  // count such cases.
  std::vector<std::string> SetAside() {
    std::vector<std::string> found;
    for (auto& name : Files::List(folder))
      if (name.find("damaged") != std::string::npos) found.push_back(name);
    return found;
  }
};

TEST_F(Storage, KeepsEveryKindOfValueExactly) {
  ASSERT_TRUE(Preferences::Open(folder));
  Preferences::SetInt("Money", std::numeric_limits<int>::min());
  Preferences::SetFloat("Whole", 2.f);
  Preferences::SetFloat("Odd", 0.1f);
  // The length of 7 keeps the zero byte in the middle; é takes two bytes. Quotes and the semicolon
  // would break a statement put together as text.
  std::string text("é\0;'\"\n", 7);
  Preferences::SetString("Name", text);
  Preferences::SetInt("Gone", 1);
  Preferences::Commit();
  // The key is already committed, so its removal must reach the file as well. Nobody commits it
  // here; closing has to do so.
  Preferences::DeleteKey("Gone");
  Again();
  EXPECT_EQ(Preferences::GetInt("Money"), std::numeric_limits<int>::min());
  EXPECT_EQ(Preferences::GetFloat("Whole"), 2.f);
  EXPECT_EQ(Preferences::GetInt("Whole", 7), 7) << "of another kind: the fallback";
  EXPECT_EQ(Preferences::GetFloat("Odd"), 0.1f);
  EXPECT_EQ(Preferences::GetString("Name"), text);
  EXPECT_FALSE(Preferences::HasKey("Gone"));
  Preferences::DeleteAll();
  // Set after DeleteAll without a commit between them, so the order of the two must be kept on the
  // way to the file.
  Preferences::SetInt("Only", 1);
  Again();
  EXPECT_FALSE(Preferences::HasKey("Money"));
  EXPECT_EQ(Preferences::GetInt("Only"), 1);
}

TEST_F(Storage, ValuesThatCantBeKeptChangeNothing) {
  ASSERT_TRUE(Preferences::Open(folder));
  Preferences::SetFloat("Speed", 3);
  Preferences::SetString("Name", "Ann");
  // Refused values leave the earlier ones in place, which is why 3 and "Ann" are expected after
  // reopening.
  Preferences::SetFloat("Speed", std::numeric_limits<float>::quiet_NaN());
  Preferences::SetFloat("Speed", std::numeric_limits<float>::infinity());
  Preferences::SetString("Name", std::string(5 << 20, 'x'));
  Preferences::SetInt("", 1);
  Preferences::SetInt(std::string(1000, 'k'), 1);
  Preferences::Close();
  // The first number doesn't fit into 32 bits, and 9e999 becomes infinity in SQLite. The long text
  // is 4 million zeros with each pair replaced by three letters, so 6 million characters.
  Sql("INSERT INTO preferences VALUES ('Large', 99999999999), ('Blob', x'00ff'), ('Null', NULL), ('Inf', "
      "9e999),"
      "('Long', replace(hex(zeroblob(2000000)), '00', 'abc'))");
  ASSERT_TRUE(Preferences::Open(folder));
  EXPECT_EQ(Preferences::GetFloat("Speed"), 3);
  EXPECT_EQ(Preferences::GetString("Name"), "Ann");
  for (auto* key : {"", "Large", "Blob", "Null", "Inf", "Long"})
    EXPECT_FALSE(Preferences::HasKey(key)) << key;
  // Unusable rows are passed over one by one; they are no reason to give up the whole file.
  EXPECT_TRUE(SetAside().empty());
}

TEST_F(Storage, ADamagedFileIsSetAsideAndTheGameGoesOn) {
  struct Case {
    const char* what;
    std::function<void()> damage;
    bool someSurvive;
  };
  // Damages a stretch without changing the file's size. The assertion makes sure that the stretch
  // begins inside the file, as otherwise nothing would be tested.
  auto overwrite = [&](size_t from, size_t length) {
    auto bytes = *Files::Read(db);
    ASSERT_GT(bytes.size(), from);
    std::fill(bytes.begin() + from, bytes.begin() + std::min(bytes.size(), from + length), '\x5a');
    ASSERT_TRUE(Files::Write(db, bytes));
  };
  for (auto& c :
       std::vector<Case>{{"another file", [&] { Files::Write(db, std::string(5000, 'x')); }, false},
                         {"a broken page in the middle", [&] { overwrite(3 * 4096, 4096); }, true},
                         {"cut off", [&] { fs::resize_file(db, fs::file_size(db) / 2); }, false},
                         {"another table",
                          [&] { Sql("DROP TABLE preferences; CREATE TABLE preferences (a, b)"); }, false}}) {
    SCOPED_TRACE(c.what);
    fs::remove_all(folder);
    ASSERT_TRUE(Preferences::Open(folder));
    // Starting at 10000 gives the keys equal length, so their text order is their number order.
    // The first and last keys then lie at the ends, away from the broken middle.
    for (int i = 0; i < 2000; ++i) Preferences::SetInt("Key" + std::to_string(10000 + i), i);
    Preferences::Close();
    c.damage();
    int errors = Log::Errors();
    ASSERT_TRUE(Preferences::Open(folder));
    EXPECT_EQ(SetAside().size(), 1u);
    EXPECT_GT(Log::Errors(), errors);
    // Where rows can be rescued, the first and last keep their values 0 and 1999. Otherwise the
    // fallback -1 shows that the game starts with empty preferences.
    EXPECT_EQ(Preferences::GetInt("Key10000", -1), c.someSurvive ? 0 : -1);
    EXPECT_EQ(Preferences::GetInt("Key11999", -1), c.someSurvive ? 1999 : -1);
    Preferences::SetInt("New", 5);
    Again();
    EXPECT_EQ(Preferences::GetInt("New"), 5);
    EXPECT_EQ(Preferences::GetInt("Key10001", -1), c.someSurvive ? 1 : -1);
    // Still one: the file that replaced the damaged one opens without trouble.
    EXPECT_EQ(SetAside().size(), 1u);
  }
}

TEST_F(Storage, AFolderThatCantBeUsedLeavesTheGamePlayable) {
  Files::Write(folder / "file", "x");
  EXPECT_FALSE(Preferences::Open(folder / "file"));
  // Although opening failed, values are held in memory and can be read back.
  Preferences::SetInt("Money", 5);
  Preferences::Commit();
  EXPECT_EQ(Preferences::GetInt("Money"), 5);
}

TEST_F(Storage, AnEmptyHomeDoesNotLeadIntoTheWorkingDirectory) {
  unsetenv("XDG_DATA_HOME");
  setenv("HOME", "", 1);
  EXPECT_TRUE(std::filesystem::path(Files::UserFolder("mv2")).is_absolute());
}

// Every frame writes its number under many keys. However the game dies, the file holds one frame whole, and
// none that was committed is missing.
TEST_F(Storage, AKilledGameLosesNoCommittedFrameAndKeepsNoHalfOne) {
  // A shared mapping stays common to both processes after fork, so the parent can still read the
  // last committed number when the child is dead. Ordinary memory would be copied.
  auto* committed = static_cast<std::atomic<int>*>(
      mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  std::srand(unsigned(getpid()));
  int frame = 0;
  for (int run = 0; run < 50; ++run) {
    pid_t game = fork();
    if (game == 0) {
      // _exit ends the child without running the test framework's or the parent's cleanup a second
      // time.
      if (!Preferences::Open(folder)) _exit(1);
      for (int f = frame + 1;; ++f) {
        for (int key = 0; key < 40; ++key) Preferences::SetInt("Key" + std::to_string(key), f);
        Preferences::SetString("Text", std::string(5000, char('a' + f % 26)));
        Preferences::Commit();
        *committed = f;
      }
    }
    while (*committed <= frame && waitpid(game, nullptr, WNOHANG) == 0) usleep(100);
    // A pause of up to 20 ms lets the kill fall at any point of a frame, also in the middle of a
    // commit.
    usleep(std::rand() % 20000);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    int last = *committed;
    // Fails if the child ended before it had committed a frame of its own in this run.
    ASSERT_GT(last, frame);
    ASSERT_TRUE(Preferences::Open(folder));
    frame = Preferences::GetInt("Key0");
    // The file may be ahead of the counter, as the child can die after the commit but before it
    // stores the number. It must never be behind.
    EXPECT_GE(frame, last);
    for (int key = 0; key < 40; ++key) ASSERT_EQ(Preferences::GetInt("Key" + std::to_string(key)), frame);
    ASSERT_EQ(Preferences::GetString("Text"), std::string(5000, char('a' + frame % 26)));
    Preferences::Close();
    *committed = frame;
  }
  munmap(committed, 4096);
  EXPECT_TRUE(SetAside().empty());
}

TEST_F(Storage, FilesAreWrittenWholeOrNotAtAll) {
  std::string file = folder / "deep/er/save.bin", bytes("a\0b", 3);
  EXPECT_TRUE(Files::Write(file, bytes));
  Files::Write(folder / "private", "diary");
  // The link lies where the write puts its unfinished file. Writing through it would replace the
  // diary's text.
  fs::create_symlink(folder / "private", folder / "deep/er/.save.bin.part");
  EXPECT_TRUE(Files::Write(file, bytes));
  EXPECT_EQ(Files::Read(folder / "private"), "diary") << "reached through somebody's link";
  Files::Delete(folder / "private");
  EXPECT_EQ(Files::Read(file), bytes);
  EXPECT_EQ(Files::Read(file, 2), std::nullopt) << "over the limit";
  EXPECT_EQ(Files::Read(folder), std::nullopt);
  fs::create_directories(folder / "taken/inside");
  EXPECT_FALSE(Files::Write(folder / "taken", "x"));
  EXPECT_TRUE(fs::exists(folder / "taken/inside"));
  // Neither a partial file nor the refused write to "taken" has left anything else in the folder.
  EXPECT_THAT(Files::List(folder), testing::ElementsAre("deep", "taken"));

  auto* size = static_cast<std::atomic<int>*>(
      mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  pid_t writer = fork();
  if (writer == 0)
    for (char c = 'a';; c = c == 'z' ? 'a' : c + 1) {
      // Every version consists of a single letter, so a mixture of two or a short file would show
      // in the comparison with the first character. Five finished writes are awaited before the
      // kill.
      Files::Write(file, std::string(300000, c));
      ++*size;
    }
  while (*size < 5) usleep(100);
  kill(writer, SIGKILL);
  waitpid(writer, nullptr, 0);
  munmap(size, 4096);
  auto left = Files::Read(file);
  ASSERT_TRUE(left);
  EXPECT_EQ(*left, std::string(300000, left->front()));
}

TEST_F(Storage, ATableOfTheContentIsNamedIfItIsMissing) {
  setenv("MV2_CONTENT", folder.c_str(), 1);
  Files::Write(folder / "cars.txt", "# car price\n\n1 20\n2 30");
  // Comments and empty lines are dropped, so only the two rows of data remain.
  EXPECT_THAT(Files::Rows("cars.txt"), testing::ElementsAre("1 20", "2 30"));
  EXPECT_THAT([] { Files::Rows("wheels.txt"); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("wheels.txt")));
}

TEST_F(Storage, PicturesHaveLimits) {
  Picture picture{3, 2, std::vector<unsigned char>(24, 200)};
  // One pixel gets a different alpha, so the comparison also notices if transparency is lost or
  // changes the colours.
  picture.pixels[3] = 7;
  auto png = picture.EncodePng();
  auto back = Picture::Decode(png);
  ASSERT_TRUE(back);
  EXPECT_EQ(back->pixels, picture.pixels);
  // The picture is 3 wide and the limit is 2, so it is refused. Half a file and an empty one are
  // refused too.
  EXPECT_FALSE(Picture::Decode(png, 2, 2));
  EXPECT_FALSE(Picture::Decode(png.substr(0, png.size() / 2)));
  EXPECT_FALSE(Picture::Decode(""));
  // The size promises 24 bytes but there are none, so nothing is encoded instead of reading past
  // the end.
  EXPECT_EQ((Picture{3, 2, {}}).EncodePng(), "");
}

TEST_F(Storage, PhotosAreTurnedUprightAndDamagedOnesRefused) {
  Picture stored{64, 32, std::vector<unsigned char>(64 * 32 * 4)};
  for (int y = 0; y < 16; ++y) std::fill_n(&stored.pixels[y * 64 * 4], 16 * 4, 255);  // the upper left corner
  const std::string jpeg = stored.EncodeJpeg();
  // The points lie two pixels inside the corner: in 64 by 32 the far side is at 61 and 29.
  // Orientations 5 to 8 swap the sides, which makes the width 32. 9 isn't defined and is treated
  // like 1.
  const struct {
    char orientation;
    int width, x, y;  // where that corner is afterwards
  } cases[] = {{1, 64, 2, 2},  {2, 64, 61, 2},  {3, 64, 61, 29}, {4, 64, 2, 29}, {5, 32, 2, 2},
               {6, 32, 29, 2}, {7, 32, 29, 61}, {8, 32, 2, 61},  {9, 64, 2, 2}};
  for (auto& c : cases) {
    std::string exif(
        "\xFF\xE1\0\x1E"
        "Exif\0\0"
        "II*\0\x08\0\0\0"
        "\x01\0"
        "\x12\x01\x03\0\x01\0\0\0?\0\0\0",
        32);
    // Byte 28 is the question mark in the block above. The block goes in right after the two bytes
    // that begin a JPEG file.
    exif[28] = c.orientation;
    auto photo = Picture::Decode(jpeg.substr(0, 2) + exif + jpeg.substr(2));
    ASSERT_TRUE(photo);
    EXPECT_EQ(photo->width, c.width) << int(c.orientation);
    EXPECT_GT(photo->pixels[(c.y * photo->width + c.x) * 4], 200) << int(c.orientation);
  }
  EXPECT_EQ(Picture::Decode(jpeg, 16)->width, 32);
  EXPECT_FALSE(Picture::Decode(jpeg.substr(0, jpeg.size() - 20)));
  std::string damaged = jpeg;
  damaged.replace(damaged.find("\xFF\xC4") + 5, 16, 16, '\x7F');  // a Huffman table with too many codes
  EXPECT_FALSE(Picture::Decode(damaged));

  // A progressive file comes in several scans. This one has a single scan, of the first coefficients.
  std::string progressive = jpeg;
  size_t scan = jpeg.find("\xFF\xDA");
  // Changing the frame marker declares the file progressive, and the zero limits its scan to the
  // first coefficient of each block.
  progressive[jpeg.find("\xFF\xC0") + 1] = '\xC2';
  progressive[scan + 12] = 0;
  EXPECT_TRUE(Picture::Decode(progressive));
  // The last two bytes are the end marker and must not be repeated. With 100 copies the file has
  // 101 scans: few bytes, but each scan costs another pass over the picture.
  const std::string again = progressive.substr(scan, progressive.size() - 2 - scan);
  for (int i = 0; i < 100; ++i) progressive.insert(scan, again);
  EXPECT_FALSE(Picture::Decode(progressive)) << "it could go on like this for hours";
}
