/*
 * Checks how the player picks special shells in battle: when the selector opens and closes, what
 * its slots show, and which shell a newly placed tank starts with. Each test builds a battle with
 * a view, usually stocking the user's shells in the prepare callback, then places the player's
 * tank and lets time pass. The selector, the tank's selected ammo and the user's counts must agree
 * throughout.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;

namespace Duskroll.Tests.Battle.Hud;

public sealed class AmmoSelectorTests
{
    /// <summary>
    /// The element type lets an empty list of items be built through CreateItem without naming the
    /// item type.
    /// </summary>
    private static readonly AmmoData[] _none = [];

    [Fact]
    public void TheLoadoutShowsItselfOnceAndRemembersTheChoice()
    {
        using var battle = new SeenBattle(prepare: user => user.Ammo[SeenBattle.Ammo("Fire")] = 2);
        battle.User.PlayerLevel = App.PlayerLevels[^1];
        var selector = battle.Get<AmmoSelector>("AmmoSelector");
        selector.Active = true;
        var tank = battle.Place(default, isPlayer: true);
        Assert.True(tank.SelectedAmmo.Standard);
        selector.AutoOpen(3);
        battle.Pass(0.6f);
        Assert.True(selector.Opened);
        var fire = Assert.Single(selector.Slots);
        Assert.Equal(("Fire", "2", false), (fire.NameText, fire.AmountText, fire.IsUsedUp));
        // With a keyboard, the selector is always visible.
        selector.CloseSelector();
        Assert.True(fire is { ActiveInScene: true, IsSelected: false });
        fire.Click();
        Assert.False(selector.Opened);
        Assert.Equal(("Fire", true), (tank.SelectedAmmo.Name, fire.IsSelected));
        // Two shots use up the stock of 2. The slot then stays, marked as used up, and the tank
        // falls back to the standard shell by itself.
        tank.ClientFiredShot(fire.Ammo!);
        tank.ClientFiredShot(fire.Ammo!);
        Assert.Equal(("0", true, true), (fire.AmountText, fire.IsUsedUp, tank.SelectedAmmo.Standard));
        // The same call opened the selector earlier in this battle. A second one must do nothing.
        selector.AutoOpen(3);
        battle.Pass(1);
        Assert.False(selector.Opened);

        // The next battle starts with the last selection, if any shells are left. It is saved under the public id, never the private one.
        selector.SelectAmmo(fire.Ammo);
        Assert.True(battle.Place(new(10, 0, 0), isPlayer: true).SelectedAmmo.Standard);
        // Only the count changes between these two placements, from 0 to 1, so the stock is
        // examined when a tank is placed.
        battle.User.Ammo[fire.Ammo!] = 1;
        var next = battle.Place(new(20, 0, 0), isPlayer: true);
        Assert.Equal("Fire", next.SelectedAmmo.Name);
        Assert.Equal(fire.Ammo!.UniqueId.ToString(), battle.Host.Get<Preferences>().GetText($"SaveAmmoIdKey_{battle.User.PublicId}"));
        // The saved choice and the one shell are still there, but nothing is equipped any more, so
        // the standard shell is used.
        battle.User.EquippedAmmoDatas = [.. _none.Select(a => a.CreateItem())];
        Assert.True(battle.Place(new(40, 0, 0), isPlayer: true).SelectedAmmo.Standard);
    }

    [Fact]
    public void TheLoadoutShowsItselfWhenTheBattleCanBeSeen()
    {
        using var battle = new SeenBattle(prepare: user =>
        {
            (user.Ammo[SeenBattle.Ammo("Fire")], user.PlayerLevel) = (2, App.PlayerLevels[^1]);
            // Set during preparation so that the battle is already hidden when the tank is placed.
            // Even 5 seconds must not open the selector until this is cleared.
            App.Instance.ShowLoadingIndicator = true;
        });
        battle.Place(default, isPlayer: true);
        battle.Pass(5);
        var selector = battle.Get<AmmoSelector>("AmmoSelector");
        Assert.False(selector.Opened);
        App.Instance.ShowLoadingIndicator = false;
        battle.Pass(1);
        Assert.True(selector.Opened);
    }

    [Fact]
    public void AKeyWithoutShellsChoosesNothing()
    {
        using var battle = new SeenBattle(prepare: user => user.Ammo[SeenBattle.Ammo("Fire")] = 0);
        battle.User.PlayerLevel = App.PlayerLevels[^1];
        var selector = battle.Get<AmmoSelector>("AmmoSelector");
        selector.Active = true;
        var tank = battle.Place(default, isPlayer: true);
        // A shell with a count of 0 still gets its slot, only an inactive one, and choosing it
        // must leave the standard shell selected.
        Assert.False(Assert.Single(selector.Slots).Active);
        selector.Choose(1);
        Assert.True(tank.SelectedAmmo.Standard);
    }

    [Fact]
    public void OpeningAgainTakesAnotherFiveSeconds()
    {
        using var battle = new SeenBattle();
        var selector = battle.Get<AmmoSelector>("AmmoSelector");
        selector.Active = true;
        battle.Place(default, isPlayer: true);
        selector.OpenSelector();
        battle.Pass(3);
        // Opening restarts the countdown. The selector is still open 4 seconds later, 7 after the
        // first opening, and closes once 5 have passed since this call.
        selector.OpenSelector();
        battle.Pass(4);
        Assert.True(selector.Opened);
        battle.Pass(1.1f);
        Assert.False(selector.Opened);
    }
}
