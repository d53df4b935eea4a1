#include "engine/graphics/shader.h"

#include <GLES3/gl3.h>

#include <map>
#include <memory>
#include <regex>
#include <sstream>

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
std::map<std::string, std::unique_ptr<Shader>> shaders;
unsigned inUse = 0;

// The source of a shader with its includes resolved. #line directives keep the compiler's messages accurate.
struct Source {
  std::vector<std::string> files;
  std::string stages[2], both;
  std::string own;  // The file itself, without its includes.
  std::map<std::string, std::vector<float>> standard;

  bool isWhole = false;
  static const Source& Of(const std::string& file) {
    static std::map<std::string, Source> known;
    auto [place, isNew] = known.try_emplace(Files::Content("shaders/" + file));
    if (isNew) place->second.isWhole = place->second.Add(file, -1);
    return place->second;
  }

  bool Add(const std::string& file, int stage) {
    auto text = Files::Read(Files::Content("shaders/" + file));
    if (!text) {
      Log::ErrorOnce("Shader file missing: " + file);
      return false;
    }
    int self = int(files.size());
    if (files.empty()) own = *text;
    files.push_back(file);
    static const std::regex include("^#include\\s+\"([^\"]+)\".*");
    static const std::regex property("^(uniform\\s+\\w+\\s+(\\w+))\\s*=\\s*([^;]+);(.*)$");
    std::istringstream lines(*text);
    std::string line;
    std::smatch found;
    To(stage) += "#line 1 " + std::to_string(self) + "\n";
    for (int number = 1; std::getline(lines, line); ++number) {
      auto resume = [&] {
        To(stage) += "#line " + std::to_string(number + 1) + " " + std::to_string(self) + "\n";
      };
      if (line.starts_with("#vertex") || line.starts_with("#fragment")) {
        stage = line[1] == 'v' ? 0 : 1;
        resume();
      } else if (line.starts_with("#include") && std::regex_match(line, found, include)) {
        if (std::find(files.begin(), files.end(), found[1]) == files.end() && !Add(found[1], stage))
          return false;
        resume();
      } else if (line.starts_with("uniform") && std::regex_match(line, found, property)) {
        std::istringstream values(std::regex_replace(found[3].str(), std::regex("vec\\d|[(),]"), " "));
        auto& numbers = standard[found[2]];
        for (float x; values >> x;) numbers.push_back(x);
        // As in vec3(1), one number fills all components.
        if (numbers.size() == 1) numbers.resize(4, numbers[0]);
        To(stage) += found[1].str() + ";" + found[4].str() + "\n";
      } else {
        To(stage) += line + "\n";
      }
    }
    return true;
  }
  std::string& To(int stage) { return stage < 0 ? both : stages[stage]; }
  std::string Stage(int stage) const {
    return std::regex_replace(both + stages[stage], std::regex("\\bvarying\\b"), stage ? "in" : "out");
  }
};

unsigned Compile(GLenum kind, const std::string& head, const std::string& text, const Source& source,
                 const std::string& name) {
  unsigned shader = glCreateShader(kind);
  const char* parts[] = {head.c_str(), text.c_str()};
  glShaderSource(shader, 2, parts, nullptr);
  glCompileShader(shader);
  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  char message[4000] = "";
  glGetShaderInfoLog(shader, sizeof message, nullptr, message);
  // The compiler numbers the files; replace the numbers with their names.
  static const std::regex place("(^|[^0-9])([0-9]+):([0-9]+)(\\([0-9]+\\))?");
  std::istringstream lines(message);
  std::string line;
  std::smatch found;
  for (int told = 0; told < 4 && std::getline(lines, line);) {
    if (line.find("error") == line.npos) continue;
    ++told;
    if (std::regex_search(line, found, place)) {
      size_t file = std::stoul(found[2]);
      if (file < source.files.size())
        line = "content/shaders/" + source.files[file] + ":" + found[3].str() + found.suffix().str();
    }
    Log::ErrorOnce("Shader " + name + ": " + line);
  }
  glDeleteShader(shader);
  return 0;
}

// The define of each Shader::Feature, and the text by which a file shows that it makes use of it.
constexpr struct {
  const char *define, *sign;
} kFeatures[] = {{"TEXTURED", "TEXTURED"},   {"MIRRORED", "MIRRORED"}, {"MASTS", "Masts("},
                 {"PASSING", "Passing("},    {"TIER=0", "TIER"},       {"TIER=1", "TIER"},
                 {"UNGRADED", "Developed("}, {"SHADED", "Sunlight("}};

unsigned Link(const std::string& name, const Source& source) {
  std::istringstream words(name);
  std::string file, word, head = "#version 300 es\n";
  std::getline(words, file, ':');
  while (std::getline(words, word, ':')) {
    size_t equals = word.find('=');
    head += "#define " + word.substr(0, equals) + " " +
            (equals == std::string::npos ? std::string("1") : word.substr(equals + 1)) + "\n";
  }
  head +=
      "precision highp float;\nprecision highp int;\nprecision highp sampler2D;\nprecision highp "
      "samplerCube;\n";
  if (!source.isWhole) return 0;
  unsigned vertex = Compile(GL_VERTEX_SHADER, head + "#define VERTEX\n", source.Stage(0), source, name);
  unsigned fragment = Compile(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n", source.Stage(1), source, name);
  if (!vertex || !fragment) return 0;
  unsigned program = glCreateProgram();
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  static const std::vector<const char*> corners[] = {
      {"aPosition", "aNormal", "aUv", "aColor", "aPart"},
      {"aPosition", "aUv", "aLocal", "aShape", "aLook", "aColor"},
      {"aPosition", "aAlong", "aCorner", "aUv", "aColor"}};
  auto names = [&](const char* word) { return source.stages[0].find(word) != std::string::npos; };
  unsigned at = 0;
  for (auto* attribute : corners[names("aLocal") ? 1 : names("aAlong") ? 2 : 0])
    glBindAttribLocation(program, at++, attribute);
  glLinkProgram(program);
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  int good = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &good);
  if (!good) {
    char message[2000] = "";
    glGetProgramInfoLog(program, sizeof message, nullptr, message);
    Log::ErrorOnce("Shader " + name + ": " + message);
    glDeleteProgram(program);
    return 0;
  }
  return program;
}
}  // namespace

void Shader::Forget() {
  shaders.clear();
  inUse = 0;
}

Shader& Shader::Named(const std::string& name) {
  auto& known = shaders[name];
  if (known) return *known;
  known = std::make_unique<Shader>();
  known->name = name;
  auto& source = Source::Of(name.substr(0, name.find(':')) + ".glsl");
  known->hasParts = source.stages[0].find("uParts") != std::string::npos;
  for (size_t i = 0; i < std::size(kFeatures); ++i)
    if (source.own.find(kFeatures[i].sign) != std::string::npos) known->mentions |= 1u << i;
  return *known;
}

void Shader::Prepare() {
  auto& source = Source::Of(name.substr(0, name.find(':')) + ".glsl");
  program = Link(name, source);
  if (!program) program = Link("missing", Source::Of("missing.glsl"));
  int count = 0, unit = 0;
  glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
  for (int i = 0; i < count; ++i) {
    char text[200];
    Uniform uniform;
    glGetActiveUniform(program, i, sizeof text, nullptr, &uniform.count, &uniform.type, text);
    uniform.location = glGetUniformLocation(program, text);
    if (uniform.location < 0) continue;  // It is a member of the uniform block.
    uniform.name = text;
    if (uniform.name.ends_with("[0]")) uniform.name.resize(uniform.name.size() - 3);
    if (auto found = source.standard.find(uniform.name); found != source.standard.end())
      uniform.standard = found->second;
    if (uniform.type == GL_SAMPLER_2D || uniform.type == GL_SAMPLER_CUBE) uniform.unit = unit++;
    uniforms.push_back(std::move(uniform));
  }
  unsigned block = glGetUniformBlockIndex(program, "Frame");
  if (block != GL_INVALID_INDEX) glUniformBlockBinding(program, block, 0);
  Use();
  for (auto& uniform : uniforms)
    if (uniform.unit >= 0) glUniform1i(uniform.location, uniform.unit);
}

Shader& Shader::With(unsigned features) {
  features &= mentions;
  if (!features) return *this;
  if (!variants[features]) {
    std::string variant = name;
    for (size_t i = 0; i < std::size(kFeatures); ++i)
      if (features >> i & 1) variant += std::string(":") + kFeatures[i].define;
    variants[features] = &Named(variant);
  }
  return *variants[features];
}

void Shader::Use() {
  if (!program) Prepare();
  if (inUse != program) glUseProgram(program);
  inUse = program;
}

Shader::Uniform* Shader::Find(std::string_view name) {
  for (auto& uniform : uniforms)
    if (uniform.name == name) return &uniform;
  return nullptr;
}

void Shader::Set(std::string_view name, const float* values, int count) {
  if (auto* uniform = Find(name)) Set(*uniform, values, count);
}

void Shader::Set(Uniform& uniform, const float* values, int count) {
  if (int(uniform.current.size()) == count && std::equal(values, values + count, uniform.current.begin()))
    return;
  uniform.current.assign(values, values + count);
  int at = uniform.location;
  switch (uniform.type) {
    case GL_FLOAT:
      glUniform1fv(at, std::min(count, uniform.count), values);
      break;
    case GL_FLOAT_VEC2:
      glUniform2fv(at, std::min(count / 2, uniform.count), values);
      break;
    case GL_FLOAT_VEC3:
      glUniform3fv(at, std::min(count / 3, uniform.count), values);
      break;
    case GL_FLOAT_VEC4:
      glUniform4fv(at, std::min(count / 4, uniform.count), values);
      break;
    case GL_FLOAT_MAT4:
      glUniformMatrix4fv(at, std::min(count / 16, uniform.count), GL_FALSE, values);
      break;
    case GL_INT:
      glUniform1i(at, int(values[0]));
      break;
    default:
      break;
  }
}
}  // namespace engine
