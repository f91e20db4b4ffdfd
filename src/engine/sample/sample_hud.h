#pragma once

#include <vector>

#include "engine/sample/sample_content.h"
#include "engine/sample/sample_scene.h"

namespace grindle {

// The screen's part of the sample: every element of the UI has a place in it.
void BuildSampleHud(Engine& engine, SampleContent& content, const std::vector<SampleHero>& heroes);

}  // namespace grindle
