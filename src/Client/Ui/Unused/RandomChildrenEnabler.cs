using Duskroll.Core.Unused;
using Duskroll.Core.Unused.Pools;

namespace Duskroll.Ui.Unused;

/// <summary>Activates its children at random: all of them, or one that is chosen by weight.</summary>
public sealed class RandomChildrenEnabler : Component, IPoolable
{
    /// <summary>The random source of the current host.</summary>
    public static IRandom Random
    {
        get => Host.Current.Get<Source>().Random ?? RandomGenerator.Shared;
        set => Host.Current.Get<Source>().Random = value;
    }

    /// <summary>Probability that anything is shown.</summary>
    public float Chance { get; set; } = 1;

    /// <summary>Probability that only one child is shown.</summary>
    public float ExclusiveChance { get; set; }

    public ObjectPool Pool
    {
        set { }
    }

    public void PoolReset(SceneObject original) => SwitchAll(false);

    protected override void OnStart()
    {
        var random = Random;
        var active = Chance != 0 && random.Value <= Chance;
        if (ExclusiveChance != 0 && random.Value <= ExclusiveChance)
        {
            var chosen = active ? Choose(random) : null;
            foreach (var child in Object.Children)
                child.Active = child == chosen;
            return;
        }
        SwitchAll(active);
    }

    private SceneObject? Choose(IRandom random)
    {
        var weights = Object.Children.Select(c => c.Get<IRandomWeight>() ?? new DefaultRandomWeight(c)).ToList();
        var sum = weights.Sum(w => w.Weight);
        if (sum == 0)
            return null;
        var place = random.Range(0, sum);
        foreach (var weight in weights)
        {
            if (place < weight.Weight)
                return weight.Transform;
            place -= weight.Weight;
        }
        // The draw may be the sum itself.
        return weights.Find(static weight => weight.Weight > 0)?.Transform;
    }

    private void SwitchAll(bool active)
    {
        foreach (var child in Object.Children)
            child.Active = active;
    }

    private sealed class Source
    {
        public IRandom? Random { get; set; }
    }
}
