/*
 * Tests the figures that performance reports are made of: the share of samples in each bucket, and
 * how long scene transitions take. Both are read back as text from the attributes of the finished
 * events, where "none" stands for one that is absent.
 */
#include <gtest/gtest.h>

#include "analytics/analytic_event.h"
#include "analytics/analytic_text.h"
#include "analytics/performance/analytic_recording_bucket.h"
#include "analytics/performance/scene_transition_samples.h"

namespace grindle {
namespace {

std::string TextOf(const AnalyticEvent& event, const std::string& attribute) {
    const AnalyticValue* value = event.Params.Find("attributes:" + attribute);
    return value ? ToText(*value) : "none";
}

TEST(AnalyticRecordingBucket, TellsTheShareOfEachBucket) {
    // Four limits make five buckets, the last one open. A limit belongs to the bucket below it: 10
    // counts in 00_10 and 30 in 28_30, while 30.5 is already in 30_58. The average is 130.5 / 4 =
    // 32.625.
    AnalyticRecordingBucket rates({10, 28, 30, 58}, "fps");
    for (const float rate : {30.0f, 10.0f, 30.5f, 60.0f}) rates.Record(rate);
    AnalyticEvent event("report");
    rates.AddAnalyticParameters(event);
    const std::pair<const char*, const char*> values[] = {{"num_samples_fps", "4"},
                                                          {"min_fps", "10"},
                                                          {"max_fps", "60"},
                                                          {"average_fps", "32.625"},
                                                          {"bucket_fps_00_10", "0.25"},
                                                          {"bucket_fps_10_28", "0"},
                                                          {"bucket_fps_28_30", "0.25"},
                                                          {"bucket_fps_30_58", "0.25"},
                                                          {"bucket_fps_58_plus", "0.25"}};
    for (const auto& [name, value] : values) EXPECT_EQ(TextOf(event, name), value) << name;
    // The count makes sure that nothing beyond the list is reported.
    EXPECT_EQ(event.Params.size(), std::size(values));
}

TEST(SceneTransitionSamples, TellTheFirstTimeAndTheAverageOfTheNextTwo) {
    SceneTransitionSamples samples;
    const auto report = [&] {
        std::string text;
        samples.Report([&](const AnalyticEvent& event) {
            text += TextOf(event, "loading_transition_id") + ":" +
                    TextOf(event, "loading_transition_first_duration") + "/" +
                    TextOf(event, "loading_transition_average_duration") + "/" +
                    TextOf(event, "max_memory_usage") + " ";
        });
        return text;
    };
    samples.Add("login", {1, 5}, {3, 7});
    // Nothing has been reported yet, so "login" has to survive this.
    samples.ForgetReported();
    // The first, 4 seconds, is told by itself, the next two as their average, (1 + 2) / 2 = 1.5,
    // and the fourth is left out.
    for (const double seconds : {4.0, 1.0, 2.0, 9.0}) samples.Add("yard", {0, 5}, {seconds, 9});
    EXPECT_EQ(report(), "login:2/none/7 yard:4/none/9 yard:none/1.5/9 ");
    // What was told is not told again.
    EXPECT_EQ(report(), "");
    samples.ForgetReported();
    // Once forgotten, "yard" begins anew: 6 seconds count as a first time again.
    samples.Add("yard", {0, 5}, {6, 9});
    EXPECT_EQ(report(), "yard:6/none/9 ");
}

}  // namespace
}  // namespace grindle
