#pragma once

#include <array>
#include <bit>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "base/Callback.h"
#include "base/Pooled.h"
#include "base/Signal.h"
#include "engine/ObjectRef.h"
#include "engine/Transform.h"
#include "engine/Values.h"

struct Input;

// clang-format off

// Those of the 3D scene, and of the box that shows it.
#define SCENE_ATTRIBUTES(X)                                                                                            \
  X(Primary, ObjectRef) X(Pose, Transform) X(Extent, Vector3) X(Tint, Color) X(Transparency, double)                   \
  X(LegHeight, double) X(FieldOfView, double) X(Scripted, bool)                                                        \
  X(SceneCamera, ObjectRef) X(LightDirection, Vector3) X(LightColor, Color)                                            \
  X(Source, std::string) X(Speed, double) X(Looped, bool) X(Duration, double)                                          \
  X(AmbientColor, Color) X(SkyColor, Color) X(FogColor, Color) X(FogStart, double) X(FogEnd, double)                   \
  X(Brightness, double) X(Contrast, double) X(Saturation, double) X(Blur, double)                                      \
  X(Rate, double) X(EndTint, Color) X(Number, double)

// Every attribute that an engine object can have, in the order in which they are written. `Ref` is a slot that holds the
// object while it lives.
#define ENGINE_ATTRIBUTES(X)                                                                                           \
  X(Name, std::string)                                                                                                 \
  X(Enabled, bool) X(DisplayOrder, int) X(AboveBlur, bool)                                                             \
  X(Size, Length2) X(Position, Length2) X(AnchorPoint, Vector2) X(LayoutOrder, int) X(ZIndex, int) X(Visible, bool)        \
  X(ClipsDescendants, bool)                                                                                            \
  X(Rotation, double) X(Scale, double)                                                                                 \
  X(BackgroundColor, Color) X(BackgroundTransparency, double) X(BackgroundFade, Fade) X(BorderColor, Color)            \
  X(BorderSizePixel, int)                                                                                              \
  X(Active, bool) X(Selectable, bool) X(SelectUp, ObjectRef) X(SelectDown, ObjectRef) X(SelectLeft, ObjectRef)         \
  X(SelectRight, ObjectRef) X(Highlight, ObjectRef)                                                                    \
  X(SizeFrom, Side) X(FitContent, Axis) X(MinSize, Vector2) X(MaxSize, Vector2) X(AspectRatio, double)                 \
  X(Layout, Arrange) X(FillDirection, Axis) X(Gap, Length) X(HorizontalAlignment, Align)                               \
  X(VerticalAlignment, Align) X(CellSize, Length2) X(CellGap, Length2) X(CellsPerLine, int)                                \
  X(PaddingLeft, Length) X(PaddingTop, Length) X(PaddingRight, Length) X(PaddingBottom, Length)                        \
  X(Text, std::string) X(Font, FontFace) X(TextSize, double) X(TextColor, Color) X(TextTransparency, double)           \
  X(TextXAlignment, Align) X(TextYAlignment, Align) X(TextWrap, bool) X(TextEllipsis, bool) X(FitText, bool)           \
  X(MinTextSize, int) X(MaxTextSize, int)                                                                              \
  X(Image, std::string) X(ImageColor, Color) X(ImageTransparency, double) X(ImageRectOffset, Vector2)                  \
  X(ImageRectSize, Vector2) X(ScaleType, PictureFit) X(SliceCenter, Rect) X(SliceScale, double) X(PressTint, bool)     \
  X(Command, std::string) X(PlaceholderText, std::string) X(PlaceholderColor, Color) X(ManyLines, bool)                \
  X(ClearTextOnFocus, bool) X(TextInputType, TextInput) X(ReturnKeyType, ReturnKey) X(ManualFocusRelease, bool)        \
  X(NativeOverlay, bool)                                                                                               \
  X(CanvasSize, Length2) X(FitCanvas, Axis) X(CanvasPosition, Vector2) X(ScrollAxis, Axis) X(ScrollingEnabled, bool)     \
  X(Elastic, Pull)                                                                                                     \
  X(ScrollBarThickness, double) X(ScrollBarColor, Color) X(ScrollBarTransparency, double)                              \
  SCENE_ATTRIBUTES(X)                                                                                                  \
  X(Ref, ObjectRef)

// What the engine tells of an object. Reading a layout value first lays out what is dirty.
#define ENGINE_READINGS(X)                                                                                             \
  X(SizeOnScreen, Vector2) X(PositionOnScreen, Vector2) X(ContentSize, Vector2) X(WindowSize, Vector2)                 \
  X(CanvasExtent, Vector2)                                                                                             \
  X(ScrollVelocity, Vector2) X(TextExtent, Vector2) X(TextFitsBox, bool) X(ShownText, std::string)                     \
  X(IsLoaded, bool) X(IsFocused, bool)

// clang-format on

enum class AttributeId : std::uint8_t {
#define X(name, type) name,
  ENGINE_ATTRIBUTES(X) ENGINE_READINGS(X) Count
#undef X
};
constexpr std::size_t ATTRIBUTE_COUNT = static_cast<std::size_t>(AttributeId::Count);

std::string_view toText(AttributeId id);

// A value that changes by itself: its attribute follows without a render.
class ValueSource;

// A value too large to be kept in place; equal to what is equal to it.
template <class T>
class Boxed {
 public:
  explicit Boxed(const T& value) : _value(std::make_shared<const T>(value)) {}
  const T& operator*() const { return *_value; }
  bool operator==(const Boxed& other) const { return _value == other._value || *_value == *other._value; }

 private:
  std::shared_ptr<const T> _value;
};

// Eleven kinds are the most that the standard library copies by a switch and not through a table of functions. So a
// Length and a Fade are kept as a Vector2, a Rect as a Length2, a Vector3 as a Color, and enumerations as numbers:
// `toValue` and `fromValue` know.
using Value = std::variant<bool, int, double, std::string, Color, Length2, Vector2, FontFace, ObjectRef,
                           Boxed<Transform>, std::shared_ptr<ValueSource>>;

class ValueSource {
 public:
  virtual ~ValueSource() = default;
  virtual Value current() const = 0;
  Signal<> changed;  // fires for an equal value too
};

template <class B, class T>
concept SourceOf = requires(const B& binding) {
  { binding.get() } -> std::same_as<const T&>;
  { binding.source() } -> std::convertible_to<std::shared_ptr<ValueSource>>;
};

struct Setting {  // one attribute and its value
  AttributeId id;
  Value value;
  ~Setting();
};

template <class T>
concept AttributeType =
    std::is_enum_v<T> || std::is_same_v<T, Length> || std::is_same_v<T, Fade> || std::is_same_v<T, Rect> ||
    std::is_same_v<T, Vector3> || std::is_same_v<T, Transform> || std::is_constructible_v<Value, T>;

template <class T>
Value toValue(T value) {
  if constexpr (std::is_enum_v<T>) {
    return static_cast<int>(value);
  } else if constexpr (std::is_same_v<T, Length>) {
    return Vector2{value.scale, value.offset};
  } else if constexpr (std::is_same_v<T, Fade>) {
    return Vector2{value.top, value.bottom};
  } else if constexpr (std::is_same_v<T, Rect>) {
    return Length2(value.min.x, value.min.y, value.max.x, value.max.y);
  } else if constexpr (std::is_same_v<T, Vector3>) {
    return Color{value.x, value.y, value.z};
  } else if constexpr (std::is_same_v<T, Transform>) {
    return Boxed(value);
  } else {
    return Value(std::move(value));
  }
}
template <class T>
decltype(auto) fromValue(const Value& value) {
  if constexpr (std::is_enum_v<T>) {
    return static_cast<T>(std::get<int>(value));
  } else if constexpr (std::is_same_v<T, Length> || std::is_same_v<T, Fade>) {
    const Vector2 kept = std::get<Vector2>(value);
    return T{kept.x, kept.y};
  } else if constexpr (std::is_same_v<T, Rect>) {
    const Length2& kept = std::get<Length2>(value);
    return Rect(kept.x.scale, kept.x.offset, kept.y.scale, kept.y.offset);
  } else if constexpr (std::is_same_v<T, Vector3>) {
    const Color& kept = std::get<Color>(value);
    return Vector3{kept.r, kept.g, kept.b};
  } else if constexpr (std::is_same_v<T, Transform>) {
    return *std::get<Boxed<Transform>>(value);
  } else {
    return std::get<T>(value);
  }
}

// The name of an attribute; `Size = Length2(...)` is a setting of it.
template <class T>
struct Attribute {
  AttributeId id;
  Setting operator=(T value) const { return {id, toValue(std::move(value))}; }  // NOLINT
  template <SourceOf<T> B>
  Setting operator=(const B& binding) const {  // NOLINT
    return {id, std::shared_ptr<ValueSource>(binding.source())};
  }
};

template <class T>
struct Reading {
  AttributeId id;
};

#define X(name, type) inline constexpr Attribute<type> name{AttributeId::name};
ENGINE_ATTRIBUTES(X)
#undef X
#define X(name, type) inline constexpr Reading<type> name{AttributeId::name};
ENGINE_READINGS(X)
#undef X

// `At = {WHOLE - 12, HALF}`: the point of a box that lies at these fractions of it stands there in its parent. So
// `At = HALF` is the middle, and `At = WHOLE` the lower right corner.
inline constexpr struct {
  std::array<Setting, 2> operator=(const Length2& place) const {  // NOLINT
    return {Position = place, AnchorPoint = Vector2{place.x.scale, place.y.scale}};
  }
} At;

// `Padding = 12`, `Padding = {16, 8}` (beside and above), `Padding = {left, top, right, bottom}`.
inline constexpr struct {
  std::array<Setting, 4> operator=(const Edges& sides) const {  // NOLINT
    return {PaddingLeft = sides.left, PaddingTop = sides.top, PaddingRight = sides.right, PaddingBottom = sides.bottom};
  }
} Padding;

// An event of an object. Numbers below ATTRIBUTE_COUNT are "this attribute changed".
using EventId = std::uint8_t;

// The arguments that follow the object are packed; only the event's own name reads them.
using Handler = Callback<void(Object&, const void*)>;

struct HandlerSetting {
  EventId id;
  Handler handler;
};

using HandlerSettings = std::vector<HandlerSetting, PoolAllocator<HandlerSetting>>;

template <class... Args>
struct Event {
  EventId id;

  // A handler takes nothing, the arguments, or the object and the arguments.
  template <class F>
  HandlerSetting operator=(F function) const {  // NOLINT
    return {id, adapt(std::move(function))};
  }
  template <class F>
  static Handler adapt(F function) {
    return Handler([function = std::move(function)](Object& object, const void* packed) mutable {
      std::apply(
          [&](const Args&... args) {
            if constexpr (std::is_invocable_v<F&, Object&, const Args&...>) {
              function(object, args...);
            } else if constexpr (std::is_invocable_v<F&, const Args&...>) {
              function(args...);
            } else {
              function();
            }
          },
          *static_cast<const std::tuple<const Args&...>*>(packed));
    });
  }
};

// clang-format off
#define ENGINE_EVENTS(X)                                                                                               \
  X(Activated, Input)                                                                                                  \
  X(InputStart, Input) X(InputMove, Input) X(InputEnd, Input) X(PointerEntered) X(PointerLeft)                         \
  X(Swiped, Direction, int) X(LongPressed, Input)                                                                      \
  X(GainedSelection) X(LostSelection) X(GainedFocus) X(LostFocus, bool, const Input*) X(ReturnPressed)                 \
  X(Attached) X(Detached) X(ParentChanged, ObjectRef) X(ChildAdded, ObjectRef) X(ChildRemoved, ObjectRef)              \
  X(LoopCompleted, int) X(Stopped)

// clang-format on

enum class EventNumber : EventId {
  First = ATTRIBUTE_COUNT,
#define X(name, ...) name,
  ENGINE_EVENTS(X)
#undef X
};

std::string eventName(EventId event);  // "Activated", "changed(Text)"

#define X(name, ...) inline constexpr Event<__VA_ARGS__> name{static_cast<EventId>(EventNumber::name)};
ENGINE_EVENTS(X)
#undef X

template <class T>
constexpr Event<> changed(Attribute<T> attribute) {
  return {static_cast<EventId>(attribute.id)};
}
template <class T>
constexpr Event<> changed(Reading<T> reading) {
  return {static_cast<EventId>(reading.id)};
}

// An ordered set of attribute values and handlers. Of two values of one attribute the later wins; two slots for the
// object are both filled, and two handlers of one event both hear it, the earlier first. Reading one costs a bit test
// and a count.
class Attributes {
 public:
  struct Item {  // whatever may stand in the braces; it is read, or moved out, before they close
    Item(Setting&& made) : settings(&made), count(1) {}  // NOLINT
    template <std::size_t N>
    Item(std::array<Setting, N>&& made) : settings(made.data()), count(N) {}  // NOLINT
    Item(HandlerSetting&& made) : handler(&made) {}                           // NOLINT
    Item(const Attributes& others) : attributes(&others) {}                   // NOLINT
    Setting* settings = nullptr;
    std::size_t count = 0;
    HandlerSetting* handler = nullptr;
    const Attributes* attributes = nullptr;
  };

  Attributes();
  Attributes(std::initializer_list<Item> items);
  Attributes(const Attributes& other);
  Attributes(Attributes&& other) noexcept;
  Attributes& operator=(const Attributes& other);
  Attributes& operator=(Attributes&& other) noexcept;
  ~Attributes();

  const Value* find(AttributeId id) const {
    const auto [word, bit] = place(id);
    return _mask[word] & bit ? &_values[index(word, bit)] : nullptr;
  }
  template <class T>
  std::optional<T> get(Attribute<T> attribute) const {
    const Value* value = find(attribute.id);
    return value ? std::optional<T>(fromValue<T>(*value)) : std::nullopt;
  }

  void set(AttributeId id, Value&& value);
  void set(AttributeId id, const Value& value) { set(id, Value(value)); }
  void set(Setting setting) { set(setting.id, std::move(setting.value)); }
  void add(AttributeId id, Value&& value) {  // as in a description
    id == AttributeId::Ref ? addRef(std::get<ObjectRef>(value)) : set(id, std::move(value));
  }
  void add(HandlerSetting handler);
  void join(const Attributes& later);
  void assign(const Attributes& other);  // its values, without its handlers
  bool erase(AttributeId id);

  bool hasSources() const { return _hasSources; }  // among its values
  bool isEmpty() const { return _values.empty() && _handlers.empty(); }
  template <class Visit>
  void each(Visit visit) const {  // visit(AttributeId, const Value&), in writing order
    std::size_t next = 0;
    for (std::size_t word = 0; word < _mask.size(); ++word) {
      for (std::uint64_t rest = _mask[word]; rest != 0; rest &= rest - 1) {
        visit(static_cast<AttributeId>(word * 64 + static_cast<std::size_t>(std::countr_zero(rest))), _values[next++]);
      }
    }
  }
  const HandlerSettings& handlers() const { return _handlers; }
  bool operator==(const Attributes& other) const;  // handlers by identity

 private:
  class Values {  // copies share one list until one of them changes; they stay on one thread
   public:
    using List = std::vector<Value, PoolAllocator<Value>>;

    Values() = default;
    Values(const Values& other) noexcept : _kept(other._kept) {
      if (_kept) ++_kept->copies;
    }
    Values(Values&& other) noexcept : _kept(std::exchange(other._kept, nullptr)) {}
    Values& operator=(Values other) noexcept {
      std::swap(_kept, other._kept);
      return *this;
    }
    ~Values() {
      if (_kept && --_kept->copies == 0) delete _kept;
    }
    const Value& operator[](std::size_t index) const { return _kept->list[index]; }
    bool empty() const { return !_kept || _kept->list.empty(); }
    List& own();  // to change
    bool operator==(const Values& other) const;

   private:
    struct Kept : Pooled {
      unsigned copies = 1;
      List list;
    };
    Kept* _kept = nullptr;
  };

  void addRef(const ObjectRef& slot);

  static constexpr std::pair<std::size_t, std::uint64_t> place(AttributeId id) {
    const auto number = static_cast<std::size_t>(id);
    return {number / 64, std::uint64_t{1} << (number % 64)};
  }
  std::size_t index(std::size_t word, std::uint64_t bit) const {
    auto count = static_cast<std::size_t>(std::popcount(_mask[word] & (bit - 1)));
    for (std::size_t i = 0; i < word; ++i) count += static_cast<std::size_t>(std::popcount(_mask[i]));
    return count;
  }

  std::array<std::uint64_t, (ATTRIBUTE_COUNT + 63) / 64> _mask = {};
  bool _hasSources = false;  // stays when one is replaced
  Values _values;            // in the order of the bits
  HandlerSettings _handlers;
};
