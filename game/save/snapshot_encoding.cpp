/*
 * Turns a saved game into bytes and back with two visitors, one that appends to a string and one
 * that consumes its input from the front. Encode writes the number of fields, each name with its
 * value, and a closing zero; Decode walks the same layout and lets the field's name decide which
 * type to read. The two must stay mirror images, because nothing in the bytes tells one type from
 * another. Input that runs short or doesn't fit throws Damage, which Decode turns into an empty
 * result.
 */
#include "game/save/snapshot_encoding.h"

#include <bit>
#include <cstring>

namespace game {
using engine::Color;
namespace {
// Numbers are copied as they lie in memory, so the format is little-endian only on such a machine.
static_assert(std::endian::native == std::endian::little);
constexpr std::pair<const char*, float Color::*> kChannels[] = {
    {"r", &Color::r}, {"g", &Color::g}, {"b", &Color::b}, {"a", &Color::a}};

class Writer {
 public:
  std::string bytes;

  void operator()(std::monostate) {}  // A record that is being written has no empty values.
  void operator()(int number) { Raw(&number, 4); }
  void operator()(float number) { Raw(&number, 4); }
  void operator()(bool flag) { bytes += char(flag); }
  void operator()(const std::string& text) {
    size_t left = text.size();
    // The length goes first, seven bits a byte, lowest bits first; a set high bit says that
    // another byte follows. A text of 300 bytes starts with 172 (44 + 128) and 2.
    for (; left >= 128; left >>= 7) bytes += char(left | 128);
    bytes += char(left);
    bytes += text;
  }
  void operator()(Color color) {
    (*this)(int(std::size(kChannels)));
    for (auto [name, channel] : kChannels) {
      (*this)(std::string(name));
      (*this)(color.*channel);
    }
    (*this)(0);  // no properties
  }
  template <class T>
  void operator()(const std::vector<T>& all) {
    (*this)(1);  // dimension
    (*this)(int(all.size()));
    for (T one : all) (*this)(one);
  }

 private:
  void Raw(const void* from, size_t size) { bytes.append(static_cast<const char*>(from), size); }
};

struct Damage {};

class Reader {
 public:
  explicit Reader(std::string_view bytes) : left(bytes) {}

  void operator()(std::monostate&) {}
  void operator()(int& number) { std::memcpy(&number, Take(4), 4); }
  void operator()(float& number) { std::memcpy(&number, Take(4), 4); }
  void operator()(bool& flag) { flag = *Take(1) != 0; }
  void operator()(std::string& text) {
    uint64_t size = 0;
    for (int shift = 0;; shift += 7) {
      // A length may take five bytes, at shifts 0 to 28; a sixth is damage.
      if (shift > 28) throw Damage();
      auto part = static_cast<unsigned char>(*Take(1));
      // The bytes 172 and 2 give 44 + (2 << 7) = 300.
      size |= uint64_t(part & 127) << shift;
      if (part < 128) break;
    }
    text.assign(Take(size), size);
  }
  void operator()(Color& color) {
    // A channel that the record leaves out stays 0.
    color = {0, 0, 0, 0};
    Record([&](const std::string& name) {
      for (auto [known, channel] : kChannels)
        if (name == known) return (*this)(color.*channel);
      throw Damage();
    });
  }
  template <class T>
  void operator()(std::vector<T>& all) {
    if (Count() != 1) throw Damage();
    int size = Count();
    all.clear();
    // No space is reserved from the count, so a huge count in a short input fails in Take instead
    // of asking for memory.
    for (T one; size > 0; --size) {
      (*this)(one);
      all.push_back(one);
    }
  }

  // Types aren't written, so nothing after an unknown field name can be read.
  template <class F>
  void Record(F field) {
    std::string name;
    for (int count = Count(); count > 0; --count) {
      (*this)(name);
      field(name);
    }
    if (Count() != 0) throw Damage();
  }

 private:
  std::string_view left;

  // All reading passes through this bounds check. The pointer leads into the caller's bytes, so
  // they must outlive the Reader.
  const char* Take(size_t size) {
    if (size > left.size()) throw Damage();
    const char* from = left.data();
    left.remove_prefix(size);
    return from;
  }
  int Count() {
    int count = 0;
    (*this)(count);
    if (count < 0) throw Damage();
    return count;
  }
};
}  // namespace

std::string SnapshotEncoding::Encode(const MySaveData& record) {
  Writer write;
  auto& fields = MySaveData::Fields();
  write(int(fields.size()));
  for (size_t i = 0; i < fields.size(); ++i) {
    write(fields[i].name);
    // The visitor is passed by reference, so every value lands in the same string.
    std::visit(write, record.values[i]);
  }
  write(0);
  return std::move(write.bytes);
}

std::optional<MySaveData> SnapshotEncoding::Decode(const std::string& bytes) {
  auto& fields = MySaveData::Fields();
  MySaveData record;
  std::ranges::fill(record.values, MySaveData::Value());
  Reader read(bytes);
  try {
    read.Record([&](const std::string& name) {
      int number = MySaveData::Find(name);
      if (number < 0) throw Damage();
      auto& value = record.values[number];
      // The initial value puts the right type into the variant; the visit then reads that type
      // over it.
      value = fields[number].initial;
      std::visit(read, value);
    });
  } catch (Damage) {
    return {};
  }
  return record;
}
}  // namespace game
