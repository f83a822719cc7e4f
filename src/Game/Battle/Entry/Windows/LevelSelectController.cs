/*
 * Lets the player choose a mode and shows the tank and cards that go along. Refresh fills the
 * window from the profile, LevelSelect reacts to the mode chosen, and StartBattle hands the
 * selected mode to the controller that fights it.
 */
using Duskroll.Battle.View;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// How to fight next: the mode, and what goes along.
public sealed partial class LevelSelectController : ProfileWindow
{
    private const int Slots = 3;

    private UIScreen? _screen;

    /// In its own screen it takes the place of the one before.
    public UIScreen Screen => _screen ??= new SceneObject("Choice of a battle").Add(new UIScreen { Windows = { this } });

    /// Looks for a battle of the chosen mode; what it lacks is told.
    public void StartBattle()
    {
        // Does nothing without a selection or a screen manager.
        if (_levelListWindow.Selected is { } mode)
            App.ScreenManager?.StartBattle.Fight(mode);
    }

    public override void Show()
    {
        base.Show();
        _tank.ShowOwnTank();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _levelListWindow.RefreshItems(squad: false);
        var tank = profile.EquippedTank;
        (_tankName.Text, _tankKind.Text) = (tank?.Title ?? "", tank == null ? "" : Texts.TankKind.GetLocalized($"{tank.Tier}", tank.Data.Kind));
        (_cards.Active, _locked.Active) = (profile.UnlockedPowerUps, !profile.UnlockedPowerUps);
        _locked.Text = Texts.CardsOpenAt.GetLocalized(profile.Data.PowerUpUnlockLevel?.Title ?? "");
        // A missing or short deck gives null for the slots it lacks, which also clears a picture
        // left from an earlier deck.
        for (var slot = 0; slot < Slots; slot++)
            _cards[slot].Picture = profile.BattleDeck?.ElementAtOrDefault(slot)?.Thumbnail;
    }

    private void LevelSelect(CurrentPlayingModes.PlayingMode? mode)
    {
        _battle.Interactable = mode != null;
        // The fuel cost is named only to those who pay it; with free energy the title stands
        // alone.
        _battle.Note = mode?.ModeData is not { } data ? "" : App.UserProfile is { HasFreeEnergy: true } ? data.Title : Texts.ModeAndFuel.GetLocalized(data.Title, $"{data.EnergyCost}");
    }

    private static void OpenTanks() => App.ScreenManager?.OpenTanks();

    private static void OpenCards() => App.ScreenManager?.OpenLoadout();
}
