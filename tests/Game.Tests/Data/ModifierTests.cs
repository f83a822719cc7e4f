/*
 * Checks the two kinds of modifier set, one that recalculates and raises an event on changes and
 * one that calculates when read.
 */
using Duskroll.Data.Modifiers;
using Duskroll.Data.Unused;

namespace Duskroll.Tests.Data;

public class ModifierTests
{
    [Fact]
    public void EagerSetFollowsEveryChangeAndTellsIt()
    {
        var set = new EagerModifier<short, float>(new DefaultHighestCalculator<float>(0));
        var told = new List<float>();
        set.OnRecalculated += () => told.Add(set.Current);
        set.Put(1, -5);
        set.Put(2, 3);
        set.Put(2, 2);
        Assert.Equal(2, set.Count);
        Assert.False(set.Remove(7));
        Assert.True(set.Remove(2));
        set.Reset();
        set.Reset();
        // The calculator starts from 0, so -5 alone yields 0. Removing an unknown key tells
        // nothing, but each Reset does, even on an empty set.
        Assert.Equal([0, 3, 2, 0, 0, 0], told);
        Assert.Throws<KeyNotFoundException>(() => set.Get(2));
    }

    [Fact]
    public void LazySetFoldsOnEveryRead()
    {
        var set = new LazyModifier<int, ScaleBias>(new DefaultCumulativeCalculator<ScaleBias>(ScaleBias.One));
        Assert.Equal(ScaleBias.One, set.Current);
        set.Put(1, new(2, 1));
        set.Put(2, new(3, -4));
        // Scales multiply to 2 × 3 and biases add to 1 - 4.
        Assert.Equal(new(6, -3), set.Current);
    }
}
