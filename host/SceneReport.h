#pragma once

class Engine;
class Json;

// What a driven program's 3D world shows: where its camera stands, and what each figure wears and does.
Json sceneReport(Engine& engine);
