/*
 * Checks the level that KnownDevices.FindLevel gives for a graphics processor and a model;
 * spelling counts, as Adreno (TM) 540 gives 3 but Adreno 540 gives 2.
 */
using Duskroll.Services;

namespace Duskroll.Tests.Services;

public sealed class KnownDevicesTests
{
    [Theory]
    [InlineData("Mali-T880", "samsung SM-G900F", 2)]
    [InlineData("Adreno (TM) 330", "samsung GT-I9505", 1)]
    [InlineData("Adreno (TM) 540", "", 3)]
    [InlineData("Adreno 540", "", 2)]
    [InlineData("Adreno (TM) 530", "samsung GT-P3113", 0)]
    [InlineData("adreno (tm) 530", "Somebody's Phone", 0)]
    public void WhatAModelIsKnownForCountsMoreThanItsProcessor(string processor, string model, int level) =>
        Assert.Equal(level, KnownDevices.FindLevel(processor, model));
}
