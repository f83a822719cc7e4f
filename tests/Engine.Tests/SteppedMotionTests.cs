using System.Numerics;
using Duskroll.Engine.Values;

namespace Duskroll.Engine.Tests;

public sealed class SteppedMotionTests
{
    /// <summary>The server's time, by which a card moves, may be set back.</summary>
    [Fact]
    public void WhatWasDrivingStandsStillWhenItsTimeIsSetBack()
    {
        var motion = new SteppedMotion();
        foreach (var (time, way) in new[] { (1.0, 0f), (1.1, 2f), (1.05, 2f) })
            motion.Add(time, new(way, 0, 0), Quaternion.Identity);
        Assert.Equal(new Vector3(2, 0, 0), motion.At(1.2).Position);
    }
}
