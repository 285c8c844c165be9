#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

// A picture in memory. Its size is known without a screen; its pixels go to the device when a
// canvas first draws it.
class Texture : public Object {
public:
    virtual Size sizeInPixels() const = 0;
    Size size() const;  // in points
};

// A cut of a texture, under a name; or a whole picture.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, const Rect& pixels, bool rotated = false) {
        return engine::create<SpriteFrame>(texture, pixels, rotated);
    }
    bool init(Texture* texture, const Rect& pixels, bool rotated);

    Texture* texture() const { return texture_; }
    const Rect& pixels() const { return pixels_; }
    bool isRotated() const { return rotated_; }
    // The trimmed picture sits at `offset` (from the middle) in a box of `size`, both in points.
    Size size() const;
    Vec2 offset() const;
    void setUntrimmed(Size pixels, Vec2 offset);  // both in pixels

private:
    Ref<Texture> texture_;
    Rect pixels_;
    Size untrimmed_;
    Vec2 offset_;
    bool rotated_ = false;
};

// Pictures by the path text they were loaded with. Removing one never hurts living sprites.
class TextureCache {
public:
    static TextureCache& instance();
    Texture* load(std::string_view path);  // null when missing or damaged, logged
    Texture* get(std::string_view path) const;
    void remove(std::string_view path);
    void remove(const Texture* texture);  // whatever its path
    void removeUnused();
    void removeAll();
    int count() const;

private:
    TextureCache();
    ~TextureCache();
    struct State;
    State* state_;
};

struct NamedFrame {
    std::string name;
    Ref<SpriteFrame> frame;
};
// The frames that a list cuts from a picture. None, and a line in the log, when one is damaged.
std::vector<NamedFrame> readSheet(std::string_view plist, std::string_view picture);

// Frames by name, from sheets (".plist" with its ".png"). Nobody counts users here. A sheet is
// present only while all its frames are cached; adding a present one changes nothing.
class FrameCache {
public:
    static FrameCache& instance();
    bool addSheet(std::string_view plist);
    void add(std::string_view name, SpriteFrame* frame);
    SpriteFrame* get(std::string_view name) const;  // null when unknown
    void removeSheet(std::string_view plist);
    void remove(std::string_view name);
    void removeUnused();
    void removeAll();
    bool hasSheet(std::string_view plist) const;

private:
    FrameCache();
    ~FrameCache();
    struct State;
    State* state_;
};

// A program from two files; attributes 0 "position" (vec2, in points), 1 "color" (vec4, already
// multiplied by its alpha), 2 "place" (vec2, in the texture); uniforms "toScreen" (mat3) and
// "picture" (sampler2D). It is made on the device when a canvas first draws with it.
class ShaderProgram : public Object {
public:
    static ShaderProgram* load(std::string_view vertexFile, std::string_view fragmentFile);
    static ShaderProgram* standard();
    static ShaderProgram* grey();
    // Shared by all who use the program; set before the draw that needs it.
    virtual void setUniform(std::string_view name, float value) = 0;
    virtual void setUniform(std::string_view name, Vec2 value) = 0;
    virtual void setUniform(std::string_view name, Color4 value) = 0;  // as 0..1
};

}  // namespace engine
