/*
 * Compares LocalProfile.Revision before and after a change, which is what Counts does for both
 * tests. The first test finds the profile's public properties by reflection, so a new one of a
 * simple type is covered without being listed. The second goes through things that are changed
 * inside the profile, and through time running out.
 */
using System.Reflection;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;

namespace Duskroll.Tests.Players;

/// <summary>Windows refresh only when the profile's revision changes, so every change has to increase it.</summary>
public sealed class RevisionTests : IDisposable
{
    /// <summary>
    /// These two are exempt from the check below. Any name added here is no longer tested.
    /// </summary>
    private static readonly string[] _mirrors = [nameof(LocalProfile.NextEnergyTime), nameof(LocalProfile.EquippedTechNode)];

    private readonly SignedIn _run = new();

    public void Dispose() => _run.Dispose();

    [Fact]
    public void EveryValueOfTheProfileCounts()
    {
        _run.Profile.ExtraEnergy = 0;
        // The query runs only when Assert.Empty reads it. Each property is then set to another
        // value and stays so, and the names of those that didn't count appear in the failure.
        // Properties without a public getter and setter are skipped.
        var missed = typeof(LocalProfile).GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(property => property.GetSetMethod() != null && property.GetGetMethod() != null && !_mirrors.Contains(property.Name))
            .Where(property => Other(property.PropertyType, property.GetValue(_run.Profile)) is { } other
                && !Counts(() => property.SetValue(_run.Profile, other)))
            .Select(property => property.Name);
        Assert.Empty(missed);
    }

    [Fact]
    public void WhatThePlayerHoldsCountsAndATimeThatEndsToo()
    {
        var profile = _run.Profile;
        // The item must have room in the inventory, otherwise adding it would change nothing.
        var ammo = GameData.Current.Ammo.Select(data => data.CreateItem()).First(item => profile.Inventory.CanAdd(item, 1));
        // The first update takes in whatever is pending, so the next one must not count.
        profile.Update();
        Assert.False(Counts(profile.Update));
        Assert.True(Counts(() => profile.Inventory.Add(ammo, 1, false)));
        Assert.True(Counts(() => profile.Inventory.Remove(ammo)));
        Assert.True(Counts(() => profile.EquippedTank!.TechPoints++));
        Assert.True(Counts(() => profile.Discounts.AddOffer(new(default, _run.Now, _run.Now.AddHours(1), null, null))));
        Assert.True(Counts(() => profile.ChestSlots!.UpdateChestSlot(0, null)));
        profile.VipEndingDate = _run.Now.AddMinutes(5);
        profile.Update();
        // Nothing is assigned here: the VIP time of five minutes just ends. The next update has to
        // notice that, and only once.
        _run.Pass(TimeSpan.FromMinutes(6));
        Assert.True(Counts(profile.Update));
        Assert.False(Counts(profile.Update));
    }

    private bool Counts(Action change)
    {
        var before = _run.Profile.Revision;
        change();
        return _run.Profile.Revision != before;
    }

    /// <summary>
    /// The result differs from the value, or is null for types that aren't handled, which leaves
    /// their properties unchecked. A null string doesn't match "string text", so its declared type
    /// decides.
    /// </summary>
    private static object? Other(Type type, object? value) => value switch
    {
        int number => number + 1,
        bool flag => !flag,
        string text => text + "x",
        DateTime time => time.AddDays(1),
        null when type == typeof(string) => "x",
        _ => null,
    };
}
