/*
 * Mounts descriptions as objects and checks what stands in the layer, which hooks run in which
 * order, and what happens when a tree, a handler's component or the engine ends at an awkward
 * moment. A Tree mounts when it is made, takes new descriptions through update and unmounts when
 * it ends, while changes of state and store wait for an engine step. The components write to a Log
 * handed down in their props, and the tests compare it in order. Stages are declared before their
 * trees, so that the trees end first.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Rig.h"
#include "engine/input/Input.h"
#include "packages/immo/Map.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Pointer.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using testing::ElementsAre;
using testing::IsEmpty;
using Log = std::vector<std::string>;

struct Stage {
  Engine engine;
  ObjectRef layer = create(ScreenLayer, {Name = "Layer"});
  Log log;
  Log errors;
  // Script errors and printed lines go to the same list, so one check for an empty list covers
  // both. The connections stand below the lists their callbacks write to.
  Connection erring = engine.scriptError.connect(
      [this](const std::string& message, const std::string&, const std::string&) { errors.push_back(message); });
  Connection printing = engine.printed.connect([this](const std::string& line, bool) { errors.push_back(line); });

  Stage() { layer->setParent(&engine.root()); }
  Object& at(std::string_view path) const {
    Object* const found = layer->find(path);
    // Throwing ends the test with the path in the message, where a null pointer would crash it.
    if (!found) throw Error("No " + std::string(path));
    return *found;
  }
  Log names() const {
    Log names;
    for (const Object* const child : layer->children()) names.push_back(child->get(Name));
    return names;
  }
};

// A component that says what happens to it, and does what its props say.
struct SpeakerProps {
  std::string name = {};
  int value = 0;
  Log* log = nullptr;
  Callback<Element()> content = {};
  // Equal props spare a component its render, so whatever a render depends on has to take part in
  // this comparison.
  bool operator==(const SpeakerProps&) const = default;
};

struct SpeakerState {
  int count = 0;
  bool operator==(const SpeakerState&) const = default;
};

// Writes each hook to the log as "name hook". The hooks that get other props or state add their
// numbers, so a log line also proves which version was handed over.
class Speaker : public Component<SpeakerProps, SpeakerState> {
 public:
  void init() override {
    say("init");
    newest[props.name] = this;
  }
  Element render() override {
    say("render");
    return Frame({LayoutOrder = props.value}, {{"Content", props.content()}});
  }
  void didMount() override { say("didMount"); }
  void willUpdate(const Props& next) override { say("willUpdate " + std::to_string(next.value)); }
  void didUpdate(const Props& previous, const SpeakerState& before) override {
    say("didUpdate " + std::to_string(previous.value) + " " + std::to_string(before.count));
  }
  void willUnmount() override { say("willUnmount"); }
  void count() {
    // A function of the state rather than a new value, so that two calls before one step both
    // count.
    setState([](SpeakerState& state) { ++state.count; });
  }
  // A later Speaker of the same name takes over the entry.
  static inline std::map<std::string, Speaker*> newest;

 private:
  void say(const std::string& what) const { props.log->push_back(props.name + " " + what); }
};

TEST(Vuxel, AComponentsLife) {
  Stage stage;
  const auto inner = [&] { return make<Speaker>({.name = "inner", .log = &stage.log}); };
  // Kept in one variable, so that two versions of the outer speaker differ in their value alone.
  const Callback<Element()> content = inner;
  const auto outer = [&](int value) {
    return make<Speaker>({.name = "outer", .value = value, .log = &stage.log, .content = content});
  };
  {
    Tree tree(outer(1), stage.layer, "Outer");
    // Going down, each component starts and renders before the one inside it. didMount runs from
    // the inside out, so a parent can rely on its children there. The exchange also empties the
    // log for the next step.
    EXPECT_THAT(std::exchange(stage.log, {}), ElementsAre("outer init", "outer render", "inner init", "inner render",
                                                          "inner didMount", "outer didMount"));
    const Object* const object = &stage.at("Outer/Content");
    tree.update(outer(1));  // equal props
    EXPECT_THAT(stage.log, IsEmpty());

    tree.update(outer(2));  // the inner one's props are equal
    EXPECT_THAT(std::exchange(stage.log, {}), ElementsAre("outer willUpdate 2", "outer render", "outer didUpdate 1 0"));
    // A render updates the object in place, so references to it stay good.
    EXPECT_EQ(&stage.at("Outer/Content"), object);

    // The inner one asks first, but the outer one renders first, since its render might change or
    // remove the inner one. The two calls on the outer one share a single render.
    Speaker::newest["inner"]->count();
    Speaker::newest["outer"]->count();
    Speaker::newest["outer"]->count();
    EXPECT_THAT(stage.log, IsEmpty());
    stage.engine.step(0);
    EXPECT_THAT(std::exchange(stage.log, {}),
                ElementsAre("outer willUpdate 2", "outer render", "inner willUpdate 0", "inner render",
                            "inner didUpdate 0 0", "outer didUpdate 2 0"));
  }
  EXPECT_THAT(stage.log, ElementsAre("outer willUnmount", "inner willUnmount"));
  EXPECT_THAT(stage.names(), IsEmpty());
  Speaker::newest["inner"]->count();  // too late, and harmless
  stage.engine.step(0);
  // What remains is what the stage itself has: the root and the layer.
  EXPECT_EQ(stage.engine.living().objects, 2u);
}

TEST(Vuxel, AChildKeepsItsObjectWhileItsKeyAndKindStay) {
  Stage stage;
  Tree tree(Frame({}, {{"A", TextLabel()}, {"B", TextLabel()}, {"C", TextLabel()}}), stage.layer, "List");
  const Object* const list = &stage.at("List");
  const auto show = [&](Children children) {
    tree.update(Frame({}, std::move(children)));
    Log names;
    for (const Object* const child : list->children()) names.push_back(child->get(Name));
    return names;
  };
  const Object* const a = &stage.at("List/A");
  const Object* const c = &stage.at("List/C");
  // A and C are moved and keep their objects. B changes its kind and must be built anew, and X,
  // being nothing, gets no object and takes no place.
  EXPECT_THAT(show({{"C", TextLabel()}, {"New", TextLabel()}, {"B", Frame()}, {"X", nothing}, {"A", TextLabel()}}),
              ElementsAre("C", "New", "B", "A"));
  EXPECT_EQ(&stage.at("List/A"), a);
  EXPECT_EQ(&stage.at("List/C"), c);
  EXPECT_EQ(stage.at("List/B").kind(), Kind::Frame);
  // Of two children with one key the last wins, and C goes because it is now nothing.
  EXPECT_THAT(show({{"A", TextLabel({Text = "first"})}, {"C", nothing}, {"A", TextLabel({Text = "second"})}}),
              ElementsAre("A"));
  EXPECT_EQ(stage.at("List/A").get(Text), "second");

  Children many;
  for (int i = 0; i < 20; ++i) many.push_back({std::to_string(i % 10), TextLabel({LayoutOrder = i})});
  EXPECT_EQ(show(many).size(), 10u);
  // Key 3 is given twice, for i = 3 and i = 13, and the later one counts.
  EXPECT_EQ(stage.at("List/3").get(LayoutOrder), 13);
}

TEST(Vuxel, OnlyWhatTheDescriptionChangesIsWritten) {
  Stage stage;
  Tree tree(TextLabel({Text = "a", TextSize = 20, Rotation = 5}), stage.layer, "Label");
  Object& label = stage.at("Label");
  label.set(Rotation = 90, Position = Length2(0, 7, 0, 7));  // a spring and a drag
  // Descriptions are compared with each other and not with the object. Rotation is 5 in both, so
  // the 90 set from outside stays. Position was in neither, so it is left alone as well.
  tree.update(TextLabel({Text = "b", Rotation = 5}));
  EXPECT_EQ(label.get(Text), "b");
  EXPECT_EQ(label.get(TextSize), 14);  // no longer named
  EXPECT_EQ(label.get(Rotation), 90);
  EXPECT_EQ(label.get(Position), Length2(0, 7, 0, 7));
}

TEST(Vuxel, HandlersHearTheFirstValuesAndAreReplacedAtOnce) {
  Stage stage;
  const auto label = [&](std::string text, const std::string& name) {
    // The handler outlives this call, so it keeps its own copy of the name and a reference
    // straight to the log.
    return TextLabel({Text = std::move(text), changed(Text) = [&log = stage.log, name](Object& object) {
                        log.push_back(name + " " + object.get(Text));
                      }});
  };
  Tree tree(label("1", "first"), stage.layer, "Label");
  // The new handler is in place before the new text is written, or the log would read "first 2".
  // In the next update the handler is gone before "3" is written.
  tree.update(label("2", "second"));
  tree.update(TextLabel({Text = "3"}));
  EXPECT_THAT(stage.log, ElementsAre("first 1", "second 2"));
}

TEST(Vuxel, ABindingWritesWithoutARender) {
  Stage stage;
  const Binding<std::string> text("");
  const Binding<double> width(10);
  const auto box = [&](int order) {
    // The size follows the width through the mapping: 20 becomes Length2(0, 20, 0, 5).
    return TextBox({LayoutOrder = order, Text = text, Size = width.map([](double w) { return Length2(0, w, 0, 5); })});
  };
  auto tree = std::make_unique<Tree>(box(1), stage.layer, "Box");
  Object& object = stage.at("Box");
  object.set(Text = "typed");
  text.set("");  // equal, and written all the same
  EXPECT_EQ(object.get(Text), "");
  object.set(Text = "typed");
  // A render with the same binding does not write it again, so what was typed survives.
  tree->update(box(2));
  EXPECT_EQ(object.get(Text), "typed");
  width.set(20);
  EXPECT_EQ(object.get(Size), Length2(0, 20, 0, 5));
  // A plain value takes the binding's place, and from then on the binding no longer reaches the
  // object.
  tree->update(TextBox({Text = "plain"}));
  text.set("other");
  EXPECT_EQ(object.get(Text), "plain");
  tree.reset();
  // The mapped binding must not write to an object whose tree has ended.
  width.set(30);
}

class Measuring : public Component<SpeakerProps> {
 public:
  Element render() override {
    // The slot is still empty during the first render, because the object is made from what render
    // returns. From didMount on it can be used.
    return Frame({Ref = _frame},
                 {{"Inside", make<Speaker>({.name = _frame ? "early" : "unfilled", .log = props.log})}});
  }
  void didMount() override { props.log->push_back(_frame->get(Name)); }
  void willUnmount() override { props.log->push_back(_frame ? "still there" : "gone"); }

 private:
  ObjectRef _frame = ObjectRef::slot();
};

TEST(Vuxel, ARefHoldsTheObjectWhileItIsMounted) {
  Stage stage;
  const ObjectRef slot = ObjectRef::slot();
  {
    const Tree tree(make<Measuring>({.log = &stage.log}), stage.layer, "Measured");
    const Tree plain(Frame({Ref = slot}), stage.layer, "Plain");
    EXPECT_EQ(slot.get(), &stage.at("Plain"));
    EXPECT_THAT(stage.log, testing::Contains("Measured"));
    // The objects go first here and the trees later, at the end of the scope. The slot is emptied
    // at once, and willUnmount then has to cope with an empty one.
    stage.layer->destroy();  // by the code that built it
    EXPECT_FALSE(slot);
  }
  EXPECT_THAT(stage.log, testing::Contains("gone"));
}

TEST(Vuxel, RowsAndColumnsAreAsLargeAsTheyMust) {
  Stage stage;
  const auto box = [](double width, double height) { return Frame({Size = {width, height}}); };
  // A row is as wide as its parts and gaps, 10 + 2 + 30 = 42, and as high as its highest part, 20.
  // The outer column adds up 10 + 20 + 4 + 7 + 4 + 2 + 10 = 57.
  const Tree tree(Column({Gap = 4, Padding = 10},
                         {{"Row", Row({Gap = 2}, {{"A", box(10, 20)}, {"B", box(30, 5)}})},
                          {"Given", Row({Size = {WHOLE, 7}}, {{"C", box(1, 1)}})},
                          {"Narrow", Column({FitContent = Axis::XY}, {{"D", box(3, 1)}, {"E", box(5, 1)}})}}),
                  stage.layer, "Column");
  stage.engine.host().screen.viewport.set({300, 500});
  // The width is that of the screen. "Given" gets it less the padding on both sides, 300 - 2 * 10
  // = 280.
  EXPECT_EQ(stage.at("Column").get(SizeOnScreen), (Vector2{300, 57}));
  EXPECT_EQ(stage.at("Column/Row").get(SizeOnScreen), (Vector2{42, 20}));
  EXPECT_EQ(stage.at("Column/Given").get(SizeOnScreen), (Vector2{280, 7}));
  EXPECT_EQ(stage.at("Column/Narrow").get(SizeOnScreen), (Vector2{5, 2}));
}

struct Pressable : Component<SpeakerProps> {
  Element render() override {
    return TextButton({_pointer.follow(), Size = 50,
                       Text = std::string(_pointer.isPressed() ? "pressed " : "") + (_pointer.isOver() ? "over" : "")});
  }
  // Gets the component, so that a change of the pointer can render it again. The new look shows
  // after the next step.
  Pointer _pointer{*this};
};

TEST(Vuxel, AComponentLooksPressedWhileItIs) {
  Rig rig;
  const Tree tree(ScreenLayer({}, {{"List", ScrollingFrame({Size = WHOLE, CanvasSize = {WHOLE, 2000}},
                                                           {{"Button", make<Pressable>({})}})}}),
                  rig.engine().root().ref(), "Layer");
  const Object& button = rig.find("Button");
  const auto look = [&] {
    rig.step();
    return button.get(Text);
  };
  const int finger = rig.press({20, 20});
  EXPECT_EQ(look(), "pressed ");
  // The finger is still down, but once the list scrolls with it the button no longer counts as
  // pressed.
  rig.move(finger, {20, 90});  // the list takes it
  EXPECT_EQ(look(), "");
  rig.release(finger);
  // Puts the canvas back to its start, so that the button lies under {20, 20} again whatever the
  // drag did.
  rig.find("List").set(CanvasPosition = Vector2());
  rig.hover({20, 20});
  EXPECT_EQ(look(), "over");
  rig.hover({90, 90});
  EXPECT_EQ(look(), "");
}

TEST(Vuxel, FragmentsAndPortalsStandElsewhere) {
  Stage stage;
  const ObjectRef other = create(Frame, {Name = "Other"});
  other->setParent(stage.layer.get());
  const auto view = [&](bool isOpen) {
    // Neither the provider nor the fragment has an object of its own, so One and Two stand
    // directly in the layer. What is in the portal goes below the other object.
    return Provide(7, {{"Menu", Fragment({{"One", Frame()},
                                          {"Two", isOpen ? Frame() : nothing},
                                          {"Three", Portal(other, {{"Far", isOpen ? Frame() : TextLabel()}})}})}});
  };
  {
    Tree tree(view(false), stage.layer, "Root");
    EXPECT_THAT(stage.names(), ElementsAre("Other", "One"));
    tree.update(view(true));
    EXPECT_THAT(stage.names(), ElementsAre("Other", "One", "Two"));
    EXPECT_EQ(stage.at("Other/Far").kind(), Kind::Frame);
  }
  // The portal's children go with the tree, while the object they stood in belongs to the test and
  // stays.
  EXPECT_THAT(stage.names(), ElementsAre("Other"));
  EXPECT_THAT(other->children(), IsEmpty());
}

TEST(Vuxel, WhatJoinsAPortalStandsInItsPlace) {
  Stage stage;
  const ObjectRef other = create(Frame);
  const ObjectRef foreign = create(Frame, {Name = "Foreign"});
  const auto view = [&](bool isOpen) { return Portal(other, {{"A", isOpen ? Frame() : nothing}, {"B", Frame()}}); };
  Tree tree(view(false), stage.layer, "Root");
  foreign->setParent(other.get());
  tree.update(view(true));
  Log names;
  for (const Object* const child : other->children()) names.push_back(child->get(Name));
  // B and Foreign stood there before the update. The portal orders its own children among
  // themselves, and Foreign keeps the second place it had.
  EXPECT_THAT(names, ElementsAre("A", "Foreign", "B"));
}

struct WrappingProps {
  Element content = {};
  bool operator==(const WrappingProps&) const = default;
};
// Adds no object and just passes its content on, so that random trees also contain components.
struct Wrapping : Component<WrappingProps> {
  Element render() override { return props.content; }
};

Element randomElement(int depth) {
  const auto children = [&] {
    Children list;
    for (long count = engine::random(0, 4); count > 0; --count) {
      // The keys come from a handful of letters, so that they repeat among siblings and return
      // from one description to the next.
      list.push_back({std::string(1, static_cast<char>('a' + engine::random(0, 5))), randomElement(depth - 1)});
    }
    return list;
  };
  // The limit on depth ends the recursion: at depth 0 the choice is among the cases without
  // children.
  switch (engine::random(0, depth > 0 ? 6 : 2)) {
    case 0: return nothing;
    case 1: return Frame();
    case 2: return TextLabel({Text = std::to_string(engine::random(0, 2))});
    case 3: return Fragment(children());
    case 4: return Provide(static_cast<int>(engine::random(0, 1)), children());
    case 5: return make<Wrapping>({.content = randomElement(depth - 1)});
    default: return Frame({}, children());
  }
}

// Puts a whole tree into one string, in child order. A label a with text 0 that holds a label b
// with text 1 becomes "a0(b1)".
std::string shown(const Object& object) {
  std::string text = object.get(Name) + object.get(Text);
  for (const Object* const child : object.children()) text += "(" + shown(*child) + ")";
  return text;
}

TEST(Vuxel, AnUpdateLeadsWhereAFreshMountDoes) {
  Stage stage;
  // Named like the stage's layer, because the compared strings begin with the parent itself.
  const ObjectRef beside = create(Frame, {Name = "Layer"});
  Tree updated(nothing, stage.layer, "Tree");
  for (int i = 0; i < 500; ++i) {
    const Element wanted = Frame({}, {{"one", randomElement(4)}, {"two", randomElement(4)}});
    updated.update(wanted);
    // Ends with each round and leaves this parent empty, while the other tree carries its past
    // through all 500 descriptions.
    const Tree fresh(wanted, beside, "Tree");
    // An assert rather than an expect, since the rounds after a first difference would build on a
    // wrong tree.
    ASSERT_EQ(shown(*stage.layer), shown(*beside));
  }
}

struct MomentsProps {
  int value = 0;
  Callback<void(std::string_view)> at = {};
  bool operator==(const MomentsProps&) const = default;
};
struct Moments : Component<MomentsProps> {  // calls in each moment of its life
  void init() override { props.at("init"); }
  Element render() override {
    props.at("render");
    // The handler holds its own copy of the callback and does not reach into the component, which
    // may be gone when the handler runs.
    const auto event = [at = props.at](std::string_view name) { return [at, name] { at(name); }; };
    return TextLabel({Text = std::to_string(props.value), changed(Text) = event("text"), Attached = event("attached"),
                      Detached = event("detached")},
                     {{"Below", Frame({}, {{"Deep", Frame()}})}});
  }
  void didMount() override { props.at("didMount"); }
  void willUpdate(const Props&) override { props.at("willUpdate"); }
  void didUpdate(const Props&, const NoState&) override { props.at("didUpdate"); }
  void willUnmount() override { props.at("willUnmount"); }
};

TEST(Vuxel, ATreeMayEndInAnyMomentOfItsUpdate) {
  for (const std::string_view end :
       {"init", "render", "text", "attached", "detached", "didMount", "willUpdate", "didUpdate", "willUnmount"}) {
    Stage stage;
    std::unique_ptr<Tree> tree;
    int mounted = 0;
    const Callback<void(std::string_view)> at = [&](std::string_view moment) {
      // Every didMount must be matched by a willUnmount, so the sum has to be back at 0 once the
      // tree has ended.
      mounted += moment == "didMount" ? 1 : moment == "willUnmount" ? -1 : 0;
      // Moves the tree into a local that is destroyed at once, in the middle of the tree's own
      // update. From then on the pointer is null, so the same moment heard again finds nothing
      // left to end.
      if (moment == end) const auto ending = std::move(tree);
    };
    const auto moments = [&](int value) { return make<Moments>({.value = value, .at = at}); };
    // Mounted with a plain frame first. If the moments came during construction, the pointer would
    // not be set yet and there would be nothing to end.
    tree = std::make_unique<Tree>(Frame(), stage.layer, "Root");
    tree->update(Fragment({{"A", moments(1)}, {"B", moments(1)}}));
    // Covers the remaining moments: A is removed, B is updated and C is new. The tree may already
    // have ended in the update before.
    if (tree) tree->update(Fragment({{"B", moments(2)}, {"C", moments(2)}, {"D", Frame()}}));
    EXPECT_EQ(tree, nullptr) << end;
    EXPECT_EQ(mounted, 0) << end;
    stage.engine.step(0);
    EXPECT_EQ(stage.engine.living().objects, 2u) << end;
    EXPECT_THAT(stage.errors, IsEmpty()) << end;
  }
}

TEST(Vuxel, AnEndedTreeTakesNoUpdateThatWaited) {
  Stage stage;
  auto second = std::make_unique<Tree>(nothing, stage.layer, "Second");
  Tree first(nothing, stage.layer, "First");
  const Callback<void(std::string_view)> endSecond = [&](std::string_view) { second.reset(); };
  const Callback<void(std::string_view)> updateBoth = [&](std::string_view) {
    // This is called from within an update of the third tree, so both updates wait. If the first
    // ran at once, it would end the second tree before the next line uses it.
    first.update(make<Moments>({.at = endSecond}));
    second->update(Frame());
  };
  Tree third(nothing, stage.layer, "Third");
  third.update(make<Moments>({.at = [&, isFirst = true](std::string_view moment) mutable {
    // Only the first moment may do this, since a later one would find the second tree gone.
    if (std::exchange(isFirst, false)) updateBoth(moment);
  }}));
  stage.engine.step(0);
  // The second tree's waiting update has to be dropped, or a "Second" would stand here.
  EXPECT_THAT(stage.names(), ElementsAre("Third", "First"));
}

// Components and the store

struct Rename {
  static constexpr std::string_view type = "Rename";
  std::string id, name;
};
struct Remove {
  static constexpr std::string_view type = "Remove";
  std::string id;
};
using NameMap = immo::Map<std::string, std::string>;
// Starts with two names. Each function answers the action type it takes and returns a new map,
// leaving the old one as it was.
const kelta::Slice<NameMap> Names{
    "Names",
    {{"1", "Ada"}, {"2", "Ben"}},
    [](const NameMap& names, const Rename& action) { return names.set(action.id, action.name); },
    [](const NameMap& names, const Remove& action) { return names.erase(action.id); }};

struct TileProps {
  std::string id = {};
  Log* log = nullptr;
  std::string name = {};  // from the store
  bool operator==(const TileProps&) const = default;
};

class Tile : public Component<TileProps> {
 public:
  // Fills in what comes from the store before the render. The entry read here is what the tile
  // depends on, so a change of another entry does not ask it again.
  static void mapState(const kelta::State& state, Props& props) {
    props.name = state[Names].get(props.id);
    props.log->push_back("ask " + props.id);
  }
  Element render() override {
    props.log->push_back("render " + props.name);
    return TextLabel({Text = props.name});
  }
  void willUnmount() override { props.log->push_back("bye " + props.name); }
};

struct ListProps {
  Log* log = nullptr;
  std::vector<std::string> ids = {};  // from the store
  bool operator==(const ListProps&) const = default;
};

class List : public Component<ListProps> {
 public:
  static void mapState(const kelta::State& state, Props& props) {
    // Props that still hold the ids of an earlier ask would otherwise get every id twice.
    props.ids.clear();
    for (const auto& [id, name] : state[Names]) props.ids.push_back(id);
  }
  Element render() override {
    Children tiles;
    for (const std::string& id : props.ids) tiles.push_back({id, make<Tile>({.id = id, .log = props.log})});
    return Frame({}, std::move(tiles));
  }
};

struct StoreStage : Stage {
  kelta::Store store{{&Names}};
  template <class C>
  Element inStore(typename C::Props props) {
    // The store is provided by its address, so the stage has to outlive the tree.
    return Provide(&store, {{"List", make<C>(std::move(props))}});
  }
};

TEST(Vuxel, AChangedEntryAsksOnlyWhoReadIt) {
  StoreStage stage;
  const Tree tree(stage.inStore<List>({.log = &stage.log}), stage.layer, "Root");
  EXPECT_THAT(std::exchange(stage.log, {}), ElementsAre("ask 1", "render Ada", "ask 2", "render Ben"));
  stage.store.dispatch(Rename{"2", "Bob"});
  // Both changes fall before one step, so the tile is asked once and "Bob" is never rendered.
  stage.store.dispatch(Rename{"2", "Bea"});
  stage.engine.step(0);
  EXPECT_THAT(std::exchange(stage.log, {}), ElementsAre("ask 2", "render Bea"));
  EXPECT_EQ(stage.at("List/2").get(Text), "Bea");
  stage.store.dispatch(Rename{"1", "Ada"});  // another version, the same name
  stage.engine.step(0);
  // Not even an ask is logged: what was read is compared before mapState runs again.
  EXPECT_THAT(std::exchange(stage.log, {}), IsEmpty());
}

TEST(Vuxel, WhoIsRemovedHearsNothingNew) {
  StoreStage stage;
  const Tree tree(stage.inStore<List>({.log = &stage.log}), stage.layer, "Root");
  stage.log.clear();
  stage.store.dispatch(Remove{"1"});
  stage.store.dispatch(Rename{"3", "Cleo"});
  stage.engine.step(0);
  // There is no "ask 1": the list renders before its tiles are asked, so the first tile is gone
  // before it could look for a name that no longer exists.
  EXPECT_THAT(stage.log, ElementsAre("bye Ada", "ask 3", "render Cleo"));
}

struct ChainProps {
  int length = 0;
  NameMap names = {};
  bool operator==(const ChainProps&) const = default;
};
class Chain : public Component<ChainProps> {  // adds names until there are enough
 public:
  static void mapState(const kelta::State& state, Props& props) { props.names = state[Names]; }
  Element render() override { return TextLabel({Text = std::to_string(props.names.size())}); }
  void didMount() override { add(); }
  // Each render leads to the next dispatch, so one name is added per round until the length is
  // reached.
  void didUpdate(const Props&, const NoState&) override { add(); }

 private:
  void add() {
    const auto size = static_cast<int>(props.names.size());
    // The new id comes from the size, so with two names present "id2" follows.
    if (size < props.length) dispatch(Rename{"id" + std::to_string(size), "more"});
  }
};

TEST(Vuxel, WhatHooksDispatchIsTakenUpInTheSameFrame) {
  StoreStage stage;
  const Tree tree(stage.inStore<Chain>({.length = 12}), stage.layer, "Root");
  // The mount has already dispatched the third name, but what the store changed is taken up by the
  // step.
  EXPECT_EQ(stage.at("List").get(Text), "2");
  stage.engine.step(0);
  // From 2 to 12 takes ten rounds, all within one frame of no length.
  EXPECT_EQ(stage.at("List").get(Text), "12");
  EXPECT_THAT(stage.errors, IsEmpty());
}

TEST(Vuxel, AnEndlessExchangeEndsWithTheFrame) {
  StoreStage stage;
  const Tree tree(stage.inStore<Chain>({.length = 1000000}), stage.layer, "Root");
  stage.engine.step(0);
  EXPECT_THAT(stage.errors, ElementsAre("Components did not come to rest within 20 rounds of a frame"));
  // The frame gives up after 20 rounds, at 2 + 20 = 22. The next frame goes on from there to 42,
  // so the work is put off and not lost.
  EXPECT_EQ(stage.at("List").get(Text), "22");
  stage.engine.step(0);
  EXPECT_EQ(stage.at("List").get(Text), "42");
}

struct CountingProps {
  bool operator==(const CountingProps&) const = default;
};
struct CountingState {
  int count = 0;
  bool operator==(const CountingState&) const = default;
};
struct Counting : Component<CountingProps, CountingState> {  // sets its state wherever it may
  void init() override { add(1); }
  Element render() override {
    // The condition ends what would otherwise be a render that keeps asking for another.
    if (state.count < 100) add(10);
    return TextLabel({Text = std::to_string(state.count)});
  }
  void didMount() override { add(100); }
  void add(int more) {
    setState([more](CountingState& now) { now.count += more; });
  }
};

TEST(Vuxel, StateMayBeSetAtAnyTime) {
  Stage stage;
  const Tree tree(make<Counting>({}), stage.layer, "Counting");
  stage.engine.step(0);
  // 1 from init, 10 from the first render and 100 from didMount. The last two are applied
  // together. Had the 10 been rendered alone, the render would have found 11 and added another 10.
  EXPECT_EQ(stage.at("Counting").get(Text), "111");
  EXPECT_THAT(stage.errors, IsEmpty());
}

struct Asking : Component<SpeakerProps> {
  Element render() override { return Frame(); }
  void didMount() override {
    // What is dispatched is a function here. It gets the store itself, followed by the arguments
    // given after it.
    dispatch([](kelta::Store& store, const std::string& name) { store.dispatch(Rename{"1", name}); }, props.name);
  }
};

TEST(Vuxel, ThunksGetTheStore) {
  StoreStage stage;
  const Tree tree(stage.inStore<Asking>({.name = "Eve"}), stage.layer, "Root");
  // Read without a step, since a dispatch changes the store at once and only the components wait.
  EXPECT_EQ(stage.store.state()[Names].get("1"), "Eve");
}

// Providers

struct Reading : Component<SpeakerProps> {
  Element render() override {
    // The int must be provided somewhere above or the render throws, while the bool may be absent.
    props.log->push_back(props.name + " " + std::to_string(vuxel::context<int>()) +
                         (findContext<bool>() ? " bool" : ""));
    return props.content();
  }
};

TEST(Vuxel, AChangedValueRendersItsReaders) {
  Stage stage;
  const Callback<Element()> speaker = [&] { return make<Speaker>({.name = "deaf", .log = &stage.log}); };
  // The same element serves in every view, so its description gives no cause to render. A second
  // "reader" line can come from the changed value alone.
  const Element reader = make<Reading>({.name = "reader", .log = &stage.log, .content = speaker});
  const Element nearer = Provide(5, {{"Nearer", make<Reading>({.name = "nearer", .log = &stage.log})}});
  const auto view = [&](int value) { return Provide(value, {{"Reader", reader}, {"Nearer", nearer}}); };
  Tree tree(view(1), stage.layer, "Root");
  EXPECT_THAT(std::exchange(stage.log, {}),
              ElementsAre("reader 1", "deaf init", "deaf render", "nearer 5", "deaf didMount"));
  tree.update(view(1));
  tree.update(view(2));
  // The equal value in the first update renders nobody. Then "nearer" still reads 5 from its own
  // provider, and "deaf" reads no value at all.
  EXPECT_THAT(stage.log, ElementsAre("reader 2"));
  EXPECT_THAT([&] { Tree(reader, stage.layer, "Bare"); },
              testing::ThrowsMessage<Error>("Nothing above Reading provides int"));
  const Tree alone(make<Asking>({}), stage.layer, "Alone");
  // This failure comes from didMount and is reported to the engine, whereas the one from render
  // above was thrown at the maker of the tree.
  EXPECT_THAT(stage.errors, ElementsAre("Nothing above Asking provides the service kelta::Store"));
}

// Errors

struct FragileProps {
  int value = 0;
  bool operator==(const FragileProps&) const = default;
};
struct Fragile : Component<FragileProps> {
  Element render() override {
    if (props.value == 2) throw Error("broken");
    return TextLabel({Text = std::to_string(props.value)});
  }
};

TEST(Vuxel, AnErrorReachesTheMakerOrLeavesTheLastPicture) {
  Stage stage;
  (void)Tree(nothing, stage.layer, "First");  // from now on the runtime lives
  const auto before = stage.engine.living();
  const Element sibling = make<Speaker>({.name = "sibling", .log = &stage.log});
  // A first mount has no earlier picture to fall back on, so the error goes to the caller. The
  // sibling had rendered but was not yet told of a mount, and so hears no willUnmount either.
  EXPECT_THROW(Tree(Frame({}, {{"Sibling", sibling}, {"Fragile", make<Fragile>({.value = 2})}}), stage.layer, "Tree"),
               Error);
  EXPECT_THAT(std::exchange(stage.log, {}), ElementsAre("sibling init", "sibling render"));
  // Gives the engine one frame before the counts are compared.
  stage.engine.step(0);
  EXPECT_EQ(stage.engine.living(), before);

  Tree tree(Frame({}, {{"Fragile", make<Fragile>({.value = 1})}}), stage.layer, "Tree");
  tree.update(
      Frame({}, {{"Fragile", make<Fragile>({.value = 2})}, {"New", make<Fragile>({.value = 2})}, {"Last", Frame()}}));
  EXPECT_THAT(stage.errors, ElementsAre("broken", "broken"));
  EXPECT_EQ(stage.at("Tree/Fragile").get(Text), "1");
  // Fragile, with its last good text, and Last. New failed in its first render and gets no object,
  // but does not keep its neighbor from being mounted.
  EXPECT_EQ(stage.at("Tree").children().size(), 2u);
  tree.update(Frame({}, {{"Fragile", make<Fragile>({.value = 3})}}));
  // A component that failed is kept and can render again with better props.
  EXPECT_EQ(stage.at("Tree/Fragile").get(Text), "3");
}

// What runs for a component

class Waiting : public Component<SpeakerProps> {
 public:
  Element render() override { return Frame(); }
  void didMount() override {
    // All four are bound to the component and end with it, which is why they may use its props
    // without a check.
    run(work());
    later([this] { props.log->push_back("later"); });
    after(0.15, [this] { props.log->push_back("never"); });
    listen(engine::current().heartbeat, [this](double) { props.log->push_back("beat"); });
  }

 private:
  Promise<Done> work() {
    co_await wait(0.05);
    props.log->push_back("waited");
    // Begins after the first wait, so it is still pending when the tree ends at 0.1 seconds.
    co_await wait(0.1);
    props.log->push_back("never");
    co_return Done{};
  }
};

TEST(Vuxel, WhatAComponentRunsEndsWithIt) {
  Stage stage;
  {
    const Tree tree(make<Waiting>({.log = &stage.log}), stage.layer, "Tree");
    stage.engine.step(0.1);
  }
  // Half a second more, enough for both lines that say "never" if anything had been left running.
  for (int i = 0; i < 5; ++i) stage.engine.step(0.1);
  EXPECT_THAT(stage.log, ElementsAre("later", "waited", "beat"));
  EXPECT_EQ(stage.engine.living().timers, 0u);
}

struct Closing : Component<SpeakerProps> {  // its handler removes it, and goes on
  Element render() override {
    return TextButton({LongPressed = [this] {
      // Removes this component while its handler is still running. The component and its props
      // have to live until the handler returns, because the next line uses them.
      props.content();
      props.log->push_back(props.name);
    }});
  }
};

struct Clumsy : Component<SpeakerProps> {
  // What components call their own things.
  void begin() {}
  void draw() const {}
  void take(int) {}
  void updated() {}
  void stateChanged() {}

  void init() override {
    listen(engine::current().heartbeat, [](double) { throw Error("in a listener"); });
    after(0, [] { throw Error("in a timer"); });
    run(work());
  }
  Promise<Done> work() {
    // Puts the error into a later frame, inside the running task and outside init.
    co_await nextFrame();
    throw Error("in a task");
  }
  Element render() override {
    return TextButton({LongPressed = [] { throw Error("in a handler"); }});
  }
};

TEST(Vuxel, AnErrorTellsWhoseItIs) {
  Stage stage;
  Log places;
  const Connection reading =
      stage.engine.scriptError.connect([&](const std::string& message, const std::string& stack, const std::string&) {
        // Takes the last line of the stack. Without a line break rfind gives npos, and npos + 1 is
        // 0, so the whole text is taken.
        places.push_back(message + ": " + stack.substr(stack.rfind('\n') + 1));
      });
  Tree tree(Provide(0, {{"Button", make<Clumsy>({})}}), stage.layer, "Tree");
  stage.at("Button").fire(LongPressed, Input());
  stage.engine.step(0);
  // The handler fails within fire. The other three fail in the step, in the order timer, task,
  // listener, and none of them keeps the next from running.
  EXPECT_THAT(places, ElementsAre("in a handler: LongPressed of Layer.Button", "in a timer: Clumsy",
                                  "in a task: a task of Clumsy", "in a listener: Clumsy"));
}

TEST(Vuxel, AHandlerMayRemoveItsOwnComponent) {
  Stage stage;
  std::unique_ptr<Tree> tree;
  // Passed as content, but Closing calls it in its handler and not in its render, so the tree ends
  // when the button is pressed.
  const Callback<Element()> close = [&] {
    tree.reset();
    return nothing;
  };
  tree = std::make_unique<Tree>(make<Closing>({.name = "still here", .log = &stage.log, .content = close}), stage.layer,
                                "Tree");
  stage.at("Tree").fire(LongPressed, Input());
  EXPECT_THAT(stage.log, ElementsAre("still here"));
  stage.engine.step(0);
}

TEST(Vuxel, ATreeMayOutliveItsEngine) {
  // Held by a pointer, so that it can be ended before the tree declared below.
  auto engine = std::make_unique<Engine>();
  const ObjectRef layer = create(ScreenLayer);
  layer->setParent(&engine->root());
  Log log;
  const Callback<Element()> button = [&] { return TextButton({Detached = [&] { log.push_back("never"); }}); };
  Tree tree(make<Speaker>({.name = "a", .log = &log, .content = button}), layer, "Tree");
  log.clear();
  engine.reset();
  // Not even "a willUnmount" is logged: an ending engine does not call the hooks and handlers of
  // what is still mounted.
  EXPECT_THAT(log, IsEmpty());
  // With no engine left the update must simply do nothing, and so must the tree's own end.
  tree.update(nothing);
}

struct Keeping : Component<SpeakerProps> {
  std::string name = "its members are still there";
  Element render() override { return Frame(); }
  void didMount() override { run(work()); }
  Promise<Done> work() {
    // Lives in the suspended task, so its destructor runs when the task is ended. It reads a
    // member of the component, which shows that tasks are ended before the component's members are
    // destroyed.
    struct Guard {
      Keeping& owner;
      ~Guard() { owner.props.log->push_back(owner.name); }
    } const guard{*this};
    co_await wait(1);
    co_return Done{};
  }
};

TEST(Vuxel, AnEndingEngineEndsWhatComponentsRun) {
  Log log;
  auto engine = std::make_unique<Engine>();
  const Tree tree(make<Keeping>({.log = &log}), engine->root().ref(), "Tree");
  // The task is still within its wait of one second and is ended here, although the tree itself
  // lives on.
  engine.reset();
  EXPECT_THAT(log, ElementsAre("its members are still there"));
}

}  // namespace
