using Duskroll.Data;
using Duskroll.Data.Modifiers;

namespace Duskroll.Tests.Data;

public class TankAttributesTests
{
    private static readonly TankData.Attributes _tank = new(
        1, 2, 3, 4, 5, 6, 105, -3, 9, 10, 11, 12, 13, frontArmorMultiplier: 14, backArmorMultiplier: 15, sideArmorMultiplier: 16,
        17, 10, 19, 20, 21, 22);

    private static TankData.AttributesChange Change(Func<string, ScaleBias> value)
    {
        var constructor = typeof(TankData.AttributesChange).GetConstructors().Single();
        return (TankData.AttributesChange)constructor.Invoke(
            [.. constructor.GetParameters().Select(p => (object)value(char.ToUpperInvariant(p.Name![0]) + p.Name[1..]))]);
    }

    /// <summary>Changes one member at a time and expects only that one to differ, which finds swapped members.</summary>
    [Fact]
    public void EveryMemberKeepsItsIdentity()
    {
        var members = typeof(TankData.AttributesChange).GetProperties().Select(p => p.Name).ToList();
        Assert.Equal(22, members.Count);
        Assert.Equal(["FrontArmorMultiplier", "SideArmorMultiplier", "BackArmorMultiplier"], members.Where(m => m.Contains("Armor")));
        foreach (var member in members)
        {
            var change = Change(m => m == member ? ScaleBias.Biased(1000) : ScaleBias.One);
            foreach (var combined in new[] { change * TankData.AttributesChange.One, change + TankData.AttributesChange.Zero })
            {
                var difference = (_tank * combined) - _tank;
                Assert.All(members, m => Assert.Equal(
                    m == member ? 1000f : 0f, Convert.ToSingle(typeof(TankData.Attributes).GetProperty(m)!.GetValue(difference))));
            }
        }
    }

    [Fact]
    public void WholeMembersAreRoundedDown()
    {
        var halved = _tank * Change(_ => ScaleBias.Scaled(0.5f));
        Assert.Equal((52, -2), (halved.TotalEnergy, halved.BaseDamage));
        Assert.Equal(9, (_tank * Change(_ => ScaleBias.Biased(-0.5f))).Shells);
        Assert.Equal(_tank, _tank * TankData.AttributesChange.One);
        Assert.Equal(default, _tank * TankData.AttributesChange.Zero);
        Assert.Equal(12, _tank.ReloadTime);
    }

    [Fact]
    public void CalculatorAddsAdditiveChangesToTheProductOfTheOthers()
    {
        var calculator = new TankData.AttributesChangeCalculator();
        Assert.Equal(TankData.AttributesChange.One, calculator.Calculate());
        calculator.Additive(Change(_ => ScaleBias.Scaled(1.10f)));
        calculator.Additive(Change(_ => new ScaleBias(1.05f, 2)));
        calculator.Multiplicative(Change(_ => new ScaleBias(1.2f, 1)));
        var force = calculator.Calculate().Force;
        Assert.Equal(1.35f, force.Scale, 5);
        Assert.Equal(3, force.Bias);
    }

    [Fact]
    public void EqualityIsExactAndTyped()
    {
        var broken = Change(m => m == "Shells" ? ScaleBias.Scaled(float.NaN) : ScaleBias.One);
        Assert.False(broken.Equals(broken));
        Assert.False(_tank.Equals((object)TankData.AttributesChange.One));
        Assert.False(TankData.AttributesChange.One.Equals((object)_tank));
        Assert.Equal(_tank.GetHashCode(), (_tank * TankData.AttributesChange.One).GetHashCode());
        Assert.StartsWith(
            "Attributes [TurnForce=1, Force=2, ForwardFriction=3, RotationFriction=4, RoundsPerMinute=5 TurretSpeed=6,", _tank.ToString());
        Assert.Contains("FrontArmorMultiplier=14, BackArmorMultiplier=15, SideArmorMultiplier=16", _tank.ToString());
    }
}
