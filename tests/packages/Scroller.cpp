/*
 * Feeds a Scroller lists of rows and asks which row lies at a given height of the window. The
 * fixture's show replaces the rows in the same mounted list, so the scroller has to decide what
 * stays in place as rows come, go or grow. Later tests cover when it asks for more rows, and
 * Pagination, which turns such requests into fetches by cursor.
 */
#include "packages/scroller/Scroller.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "packages/scroller/Pagination.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using scroller::Pagination;
using scroller::Scroller;
using scroller::ScrollerProps;

// A window of 100 x 300 with rows of 50, which say their ids.
class ScrollerTest : public testing::Test {
 protected:
  using Ids = std::vector<int>;

  static Ids range(int first, int last) {
    Ids ids;
    for (int id = first; id <= last; ++id) ids.push_back(id);
    return ids;
  }
  // Rows are keyed by their ids, which lets the list recognize them from one call to the next. The
  // first call mounts the tree, later ones update it, and step(0) lays it out without letting time
  // pass.
  void show(const Ids& ids) {
    props.items.clear();
    for (const int id : ids) {
      // Looked up with contains first, because the index operator alone would enter a height of 0.
      const double height = heights.contains(id) ? heights[id] : 50;
      props.items.push_back(
          {std::to_string(id), TextLabel({Size = Length2(1, 0, 0, height), Text = std::to_string(id)})});
    }
    const Element list = ScreenLayer({}, {{"List", make<Scroller>(props)}});
    tree ? tree->update(list) : void(tree.emplace(list, rig.engine().root().ref(), "Page"));
    rig.step(0);
  }
  int at(double y) const {  // whose row is there; 0: nobody's
    const ObjectRef row = rig.objectAt({50, y});
    return row && row->kind() == Kind::TextLabel ? std::stoi(row->get(Text)) : 0;
  }
  Object& list() const { return rig.find("List"); }
  void scroll(double by) {
    list().set(CanvasPosition = list().get(CanvasPosition) + Vector2{0, by});
    rig.step(0);
  }

  Rig rig{{.viewport = {100, 300}}};
  ScrollerProps props;
  std::map<int, double> heights;
  std::optional<Tree> tree;
};

TEST_F(ScrollerTest, AThreadStartsAtItsNewestMessageAndFollowsTheNext) {
  show({});
  show({1, 2});
  // Two rows of 50 in a window of 300 take up 200 to 300, so 195 is empty and 205 is row 1.
  EXPECT_EQ(at(195), 0);  // short ones lie at the bottom
  EXPECT_EQ(at(205), 1);
  show(range(1, 20));
  EXPECT_EQ(at(299), 20);
  show(range(1, 21));
  EXPECT_EQ(at(299), 21);
  heights[21] = 120;  // its picture has come
  show(range(1, 21));
  // Row 21 now fills 180 to 300, and row 20 lies just above it, from 130 to 180.
  EXPECT_EQ(at(175), 20);
  rig.set("screen.viewport", Json::List{100, 200});  // a keyboard
  rig.step(0);
  EXPECT_EQ(at(75), 20);
  // Steps of a fraction of a unit must not add up to the list believing that its reader has left
  // the bottom; row 22 has to come into sight at the end.
  for (double height = 200; height > 190; height -= 0.3) {  // that comes to rest slowly
    rig.set("screen.viewport", Json::List{100, height});
    rig.step(0);
  }
  show(range(1, 22));
  EXPECT_EQ(at(185), 22);
}

TEST_F(ScrollerTest, WhoReadsElsewhereStaysThereWhateverHappensAround) {
  show(range(1, 40));
  // 40 rows are 2000 high, so the bottom position is 1700 and this leads to 1200. The window then
  // ends at 1500, where row 30 ends.
  scroll(-500);
  ASSERT_EQ(at(299), 30);
  // The changes build on each other, and row 29 has to stay put through all of them. Row 27 grows
  // upwards from it. When row 30, the lowest in sight, moves to the front, its neighbor has to
  // serve as the fixed point, and row 31 fills the gap.
  const std::vector<std::function<Ids()>> changes = {
      [] { return range(1, 50); },                          // newer ones
      [] { return range(-20, 50); },                        // older ones
      [this] { return heights[27] = 90, range(-20, 50); },  // one in sight grows
      [] {
        Ids ids = range(-20, 50);
        std::erase(ids, 30);
        ids.insert(ids.begin(), 30);
        return ids;
      }};  // the lowest leaves
  for (const auto& change : changes) {
    show(change());
    EXPECT_EQ(at(249), 29);
  }
  EXPECT_EQ(at(299), 31);
}

// With the focus on the first row the list starts at its top, and rows added before that row come
// into view while the reader is there. Once scrolled by 100, row 3 stays on top instead, until a
// changed focusLock brings the list back to its focus with the same rows.
TEST_F(ScrollerTest, AListWithAFocusStartsThereAndShowsWhatIsNewOnTop) {
  props.focusIndex = 1;
  show({5, 4});
  EXPECT_EQ(at(1), 5);
  show(range(5, 60));
  show({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
  EXPECT_EQ(at(1), 1);
  scroll(100);
  show({12, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  EXPECT_EQ(at(1), 3);  // the reader is elsewhere
  props.focusLock = 1;
  show({12, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  EXPECT_EQ(at(1), 12);
}

// Older messages come in while the list springs back from a pull.
TEST_F(ScrollerTest, APullThatLoadsKeepsItsPlace) {
  props.loadPrevious = [] {};
  show(range(21, 60));
  scroll(-5000);
  const int finger = rig.press({50, 50});
  rig.move(finger, {50, 70});
  rig.step();
  rig.move(finger, {50, 150});
  rig.step();
  rig.release(finger);
  rig.step();
  const double top = rig.findText("21")->get(PositionOnScreen).y;
  // Makes sure that the list is still pulled down when the older rows arrive; otherwise the rest
  // would prove nothing.
  ASSERT_GT(top, 10);
  // Twenty rows come in above, 1000 in height. Row 21 must neither jump by that amount now nor
  // drift while the spring runs out.
  show(range(1, 60));
  EXPECT_NEAR(rig.findText("21")->get(PositionOnScreen).y, top, 5);
  rig.advance(1);
  EXPECT_NEAR(rig.findText("21")->get(PositionOnScreen).y, top, 5);
}

TEST_F(ScrollerTest, AsksForMoreNearAnEndAndAgainOnceThatHasCome) {
  int asked = 0;
  props.focusIndex = 1;
  props.loadNext = [&asked] { ++asked; };
  // Returns the number of requests since the last call and starts counting from 0.
  const auto now = [&asked] { return std::exchange(asked, 0); };
  show({});
  EXPECT_EQ(now(), 1);  // nobody else loads the first page
  rig.advance(1);
  show({});
  EXPECT_EQ(now(), 0);
  show(range(1, 5));  // still less than a window
  EXPECT_EQ(now(), 1);
  show(range(1, 30));
  EXPECT_EQ(now(), 0);
  // 30 rows are 1500 high and the window now ends at 1150, leaving 350, which is not near enough.
  // The next 100 leave 250 and cause a request; the 50 after that must not repeat it.
  scroll(850);
  EXPECT_EQ(now(), 0);
  scroll(100);
  scroll(50);
  EXPECT_EQ(now(), 1);
  scroll(-500);  // that brought nothing; the reader comes back later
  scroll(500);
  EXPECT_EQ(now(), 1);
}

TEST(Pagination, GoesOnFromTheEndsOfWhatItHas) {
  using Pages = Pagination<int>;
  std::vector<int> fetched;
  std::vector<Resolver<Pages::Cursors>> waiting;
  // Notes the page and keeps the resolver, so that the test decides when and how the fetch ends.
  const auto fetch = [&](int page) {
    fetched.push_back(page);
    return Promise<Pages::Cursors>::create([&](const auto& resolver) { waiting.push_back(resolver); });
  };
  Pages pages([&] { return fetch(5); }, fetch);
  const auto answer = [&](std::optional<int> previous, std::optional<int> next) {
    // Empties the list before resolving, so that a fetch started by the answer would land in a
    // fresh one. If nothing is waiting, at throws.
    std::exchange(waiting, {}).at(0).resolve({previous, next});
  };

  const auto first = pages.getPrevious();  // whatever the direction, the first page comes first
  const auto second = pages.getNext();     // too early
  EXPECT_TRUE(pages.isFetching());
  answer(4, 6);
  EXPECT_FALSE(pages.isFetching());
  EXPECT_TRUE(first.isSettled() && second.isSettled());
  (void)pages.getNext();
  // Page 6 has nothing after it. Its previous cursor, 5, must not replace the 4 known from the
  // first page, since this fetch moved the other end.
  answer(5, {});
  (void)pages.getNext();  // there is none
  auto failing = pages.getPrevious();
  bool hasFailed = false;
  // A failure leaves the cursor where it was, so the next getPrevious asks for page 4 again.
  std::exchange(waiting, {}).at(0).reject(Failure("offline"));
  failing.catch_([&](const std::exception_ptr&) { hasFailed = true; });
  EXPECT_TRUE(hasFailed);
  (void)pages.getPrevious();
  EXPECT_EQ(fetched, (std::vector<int>{5, 6, 4, 4}));
}

}  // namespace
