/// An error that is logged fails the test in which it happens, unless the test says that it expects it.
#pragma once

#include "engine/base/ErrorWatch.h"

#include <gtest/gtest.h>

/// While it lives, errors that contain its text are expected: at least one must come.
///
///     const ExpectedErrors expected("no such scene");
///
/// A fixture whose tests look at the errors themselves holds a plain `engine::ErrorWatch` instead.
class ExpectedErrors : public engine::ErrorWatch {
public:
    using ErrorWatch::ErrorWatch;
    ~ExpectedErrors() { EXPECT_GT(Count(), 0u) << "no error with \"" << Text() << "\" was logged"; }
};
