#pragma once

#include "avatar/wardrobe/slices.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct BodyPageProps {
  double width = 0;  // that the colours fill; 0: they keep their size
  // From the store.
  bool hasTypeSwitch = false;
  Shared<Avatar> avatar = {};
  Shared<AvatarRules> rules = {};
  bool operator==(const BodyPageProps&) const = default;
};

// The skin's colour, for the whole body at once.
class BodyColorsPage : public vuxel::Component<BodyPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void choose(const BodyColors& colors) const;
};

struct ScalesPageState {
  bool isSliding = false;
  bool operator==(const ScalesPageState&) const = default;
};

// How tall, broad and grown-up the figure is. An R6 figure keeps its shape.
class ScalesPage : public vuxel::Component<BodyPageProps, ScalesPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderScale(const char* label, double Scales::*scale, const ScaleRule& rule, double usual);
  vuxel::Element renderType() const;
  void change(double Scales::*scale, const ScaleRule& rule, double share) const;
};

}  // namespace avatar
