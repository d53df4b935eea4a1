#include "engine/graphics/gpu.h"

#include <GLES3/gl3.h>
// The extensions need the types of the header above.
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>
#include <glm/gtc/packing.hpp>

#include "engine/core/log.h"
#include "engine/graphics/shader.h"

namespace engine::gpu {
int context = 0;
bool software = false;
size_t meshBytes = 0, textureBytes = 0;

namespace {
struct Corner {
  Vec3 position;
  int16_t normal[3];
  uint8_t part, light;
  Vec2 uv;
  uint32_t color[2];  // Four half floats, because lamps are brighter than 1.
};
static_assert(sizeof(Corner) == 36);

Corner Pack(const Vertex& v, int part) {
  Corner c{v.position, {}, uint8_t(part % 32), uint8_t(Clamp01(v.light) * 255.f + 0.5f), v.uv, {}};
  for (int i = 0; i < 3; ++i) c.normal[i] = int16_t(std::clamp(v.normal[i], -1.f, 1.f) * 32767.f);
  c.color[0] = glm::packHalf2x16({v.color.r, v.color.g});
  c.color[1] = glm::packHalf2x16({v.color.b, v.color.a});
  return c;
}

bool HasExtension(const char* name) {
  return std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), name);
}

unsigned bound[15] = {};
}  // namespace

MeshHandle::~MeshHandle() {
  if (context != gpu::context || !vertexArray) return;
  glDeleteVertexArrays(1, &vertexArray);
  glDeleteBuffers(2, buffers);
  meshBytes -= bytes;
}

const MeshHandle& Upload(const Mesh& mesh) {
  auto* known = static_cast<MeshHandle*>(mesh.uploaded.get());
  if (known && known->context == context && known->revision == mesh.revision) return *known;
  auto handle = std::make_shared<MeshHandle>();
  handle->context = context;
  handle->revision = mesh.revision;
  auto box = mesh.Bounds();
  handle->middle = (box.min + box.max) * 0.5f;
  handle->halfSize = (box.max - box.min) * 0.5f;

  std::vector<SubMesh> parts = mesh.parts;
  if (parts.empty()) parts.push_back({"", 0, uint32_t(mesh.indices.size())});
  std::vector<int> order(parts.size());
  for (size_t i = 0; i < order.size(); ++i) order[i] = int(i);
  auto kind = [&](int i) { return Material::Named(parts[i].material)->shader; };
  std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return kind(a) < kind(b); });

  std::vector<Corner> corners(mesh.vertices.size());
  std::vector<int> owner(mesh.vertices.size(), -1);
  std::vector<uint32_t> indices;
  indices.reserve(mesh.indices.size());
  for (int part : order) {
    handle->parts.push_back({part, uint32_t(indices.size()), parts[part].count});
    std::vector<std::pair<uint32_t, uint32_t>> copies;  // Vertices that another part uses too.
    for (uint32_t i = parts[part].first; i < parts[part].first + parts[part].count; ++i) {
      uint32_t v = mesh.indices[i];
      if (owner[v] < 0) {
        owner[v] = part;
        corners[v] = Pack(mesh.vertices[v], part);
      } else if (owner[v] != part) {
        auto copy = std::find_if(copies.begin(), copies.end(), [&](auto& c) { return c.first == v; });
        if (copy == copies.end()) {
          copy = copies.insert(copies.end(), {v, uint32_t(corners.size())});
          corners.push_back(Pack(mesh.vertices[v], part));
        }
        v = copy->second;
      }
      indices.push_back(v);
    }
  }

  glGenVertexArrays(1, &handle->vertexArray);
  glBindVertexArray(handle->vertexArray);
  glGenBuffers(2, handle->buffers);
  glBindBuffer(GL_ARRAY_BUFFER, handle->buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Corner)), corners.data(), GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, handle->buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
  auto attribute = [](int at, int count, GLenum type, bool normalized, size_t offset) {
    glEnableVertexAttribArray(at);
    glVertexAttribPointer(at, count, type, normalized, sizeof(Corner), reinterpret_cast<void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(Corner, position));
  attribute(1, 3, GL_SHORT, true, offsetof(Corner, normal));
  attribute(2, 2, GL_FLOAT, false, offsetof(Corner, uv));
  attribute(3, 4, GL_HALF_FLOAT, false, offsetof(Corner, color));
  attribute(4, 2, GL_UNSIGNED_BYTE, false, offsetof(Corner, part));
  glBindVertexArray(0);
  handle->bytes = corners.size() * sizeof(Corner) + indices.size() * 4;
  meshBytes += handle->bytes;
  mesh.uploaded = handle;
  return *handle;
}

void Target::Make(int w, int h, int multisamples, bool withDepth, bool mipmaps) {
  static GLint most = 0;
  if (!most) glGetIntegerv(GL_MAX_SAMPLES, &most);
  multisamples = std::min(multisamples, int(most));
  if (frame && width == w && height == h && samples == multisamples) return;
  Drop();
  width = w, height = h, samples = multisamples;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  if (samples) {
    glGenRenderbuffers(1, &color);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, w, h);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
  } else {
    glGenTextures(1, &color);
    Edit(color);
    int levels = 1;
    while (mipmaps && std::max(w, h) >> levels) ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, w, h);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
  }
  if (withDepth && samples) {
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, w, h);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
  } else if (withDepth) {
    glGenTextures(1, &depth);
    Edit(depth);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH24_STENCIL8, w, h);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, depth, 0);
  }
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    Log::ErrorOnce("The graphics card refuses a target with " + std::to_string(samples) + " samples");
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Target::Use() const {
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glViewport(0, 0, width, height);
}

void Target::CopyTo(const Target& other, bool withColor, bool withDepth) const {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other.frame);
  // Depth and stencil share their pixels, and whole ones are copied several times faster than half ones.
  glBlitFramebuffer(
      0, 0, width, height, 0, 0, other.width, other.height,
      (withColor ? GL_COLOR_BUFFER_BIT : 0) | (withDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0),
      GL_NEAREST);
}

void Target::Drop() {
  if (!frame) return;
  glDeleteFramebuffers(1, &frame);
  auto* drop = samples ? glDeleteRenderbuffers : glDeleteTextures;
  drop(1, &color);
  if (depth) drop(1, &depth);
  ForgetBindings();
  *this = {};
}

TextureHandle::~TextureHandle() {
  if (context != gpu::context) return;
  if (target.frame)
    target.Drop();
  else
    glDeleteTextures(1, &texture);
  textureBytes -= bytes;
  ForgetBindings();
}

TextureHandle& Upload(const Texture& texture) {
  auto* known = static_cast<TextureHandle*>(texture.uploaded.get());
  if (known && known->context == context) return *known;
  auto handle = std::make_shared<TextureHandle>();
  handle->context = context;
  int w = std::max(1, texture.width), h = std::max(1, texture.height);
  handle->bytes = size_t(w) * h * 4;
  if (texture.target) {
    int bindingBefore;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bindingBefore);
    handle->target.Make(w, h, 0, texture.depth, texture.mipmaps);
    handle->texture = handle->target.color;
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(bindingBefore));
  } else {
    glGenTextures(1, &handle->texture);
    Edit(handle->texture);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, texture.pixels.get());
    if (texture.mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    // Without a graphics card, mixing two levels takes too long.
    int mipmapped = software ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.mipmaps ? mipmapped : GL_LINEAR);
    int wrap = texture.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // Software renderers leave single wrong pixels where they filter by the angle.
    if (texture.anisotropy > 1 && !software && HasExtension("GL_EXT_texture_filter_anisotropic"))
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, texture.anisotropy);
  }
  textureBytes += handle->bytes;
  const_cast<Texture&>(texture).uploaded = handle;
  return *handle;
}

void Bind(int unit, unsigned texture, unsigned kind) {
  if (bound[unit] == texture) return;
  bound[unit] = texture;
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(kind ? kind : GL_TEXTURE_2D, texture);
}

void Edit(unsigned texture, unsigned kind) {
  glActiveTexture(GL_TEXTURE15);
  glBindTexture(kind ? kind : GL_TEXTURE_2D, texture);
}

void Bind(int unit, const Texture* texture) {
  static const unsigned char white[4] = {255, 255, 255, 255};
  static auto blank = Texture::FromPixels(1, 1, white, false);
  Bind(unit, Upload(texture ? *texture : *blank).texture);
}

void ForgetBindings() { std::fill(std::begin(bound), std::end(bound), 0u); }
}  // namespace engine::gpu
