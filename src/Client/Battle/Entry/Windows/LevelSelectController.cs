using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Mode selection: single battle, squad or cup, and the equipment for it.</summary>
public sealed partial class LevelSelectController : ProfileWindow
{
    private const float SecondsForCups = 5;

    private UIScreen? _screen;
    private Mode _current = Mode.Single;

    public enum Mode
    {
        None,
        Single,
        Squad,
        Tournament,
    }

    /// <summary>A screen of its own, which replaces the previous one.</summary>
    public override UIScreen Screen => _screen ??= new SceneObject("Choice of a battle").Add(new UIScreen { Windows = { this } });

    [ForTests]
    public Mode Current => _current;

    /// <summary>Slots for cards and ammunition.</summary>
    public IReadOnlyList<Widget> CardSlots => [.. Enumerable.Range(0, Profile.LoadoutSlots).Select(slot => _cards[slot])];

    public IReadOnlyList<Widget> AmmoSlots => [.. Enumerable.Range(0, Profile.LoadoutSlots).Select(slot => _ammo[slot])];

    [Unused]
    public void BattleSelected() => ChooseTab(Mode.Single);

    /// <summary>Selects the mode that a mission requires, for the squad if the player leads one that can play it.</summary>
    public void ChooseMode(GameMode mode)
    {
        var isForSquad = App.UserProfile is { CurrentPartyMembership.leader: true }
            && LevelListWindow.GetOffered(squad: true).Exists(offered => offered.ModeData?.GameMode == mode);
        ChooseTab(isForSquad ? Mode.Squad : Mode.Single, () =>
        {
            // Another tab's modes are still listed.
            _levelListWindow.RefreshItems(squad: isForSquad);
            _levelListWindow.LevelSelectFromMissionByMode(mode);
        });
    }

    public void PartySelected() => ChooseTab(Mode.Squad);

    public void TournamentSelected() => ChooseTab(Mode.Tournament);

    /// <summary>Starts the next battle of the last cup, or shows the result when the run is over.</summary>
    public IEnumerator GoOnWithTournament()
    {
        var isKnown = false;
        void Know() => isKnown = true;
        App.UserProfile?.TournamentsUpdated += Know;
        App.ScreenManager?.OpenTournaments();
        var end = Clock.Time + SecondsForCups;
        yield return Wait.Until(() => isKnown || Clock.Time > end);
        App.UserProfile?.TournamentsUpdated -= Know;
        // Waits until rewards of the last battle are closed.
        yield return Wait.Until(() => App.ScreenManager?.Top == Screen || !ActiveInScene);
        if (ActiveInScene && _tournaments.Panel.State == TournamentPanel.TournamentState.InTournament)
            _tournaments.Panel.ButtonPressed();
    }

    /// <summary>Searches for a battle of the selected mode; a missing condition is shown to the player.</summary>
    public void StartBattle()
    {
        if (_levelListWindow.Selected is not { } mode || App.ScreenManager is not { } menus)
            return;
        // The first battle is offline, without a search.
        if (App.UserProfile is { Stats.Battles: 0 })
        {
            menus.StartBattle.NextBattle();
            return;
        }
        menus.StartBattle.Fight(mode);
        if (mode.ModeData is { } data && menus.IsOnTop(menus.JoinMatch))
            _fuel.FakeEnergyChanged(data);
    }

    public override void Show()
    {
        base.Show();
        _tank.ShowOwnTank();
        _tournaments.Panel.EndShow();
        App.UpdateTournaments();
        Select(_current);
    }

    /// <summary>Restores the fuel display when no battle was found.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (App.ScreenManager is { } menus && !menus.IsOnTop(menus.JoinMatch))
            _fuel.ResetEnergy();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowCareer(profile);
        _levelListWindow.RefreshItems(squad: _current == Mode.Squad);
        ShowTank(profile);
        _ammo.Active = profile.UnlockedAmmo;
        _lockedGear.Text = _ammo.Active ? "" : string.Join('\n', DescribeLocked(profile));
        var raised = _ammo.Active || _lockedGear.Text.Length > 0 ? 26 : 0;
        (_tankName.Position, _tankKind.Position) = (new(396, raised - 42), new(396, raised - 88));
        // Cards from free crates can be played before the level is reached.
        _cards.Active = profile.UnlockedPowerUps || GameData.Current.Cards.Any(card => profile.CountHeld(card) > 0);
        _locked.Active = !_cards.Active;
        _locked.Text = Texts.CardsOpenAt.GetLocalized(profile.Data.PowerUpUnlockLevel?.Title ?? "");
        for (var slot = 0; slot < Profile.LoadoutSlots; slot++)
        {
            var place = slot;
            (_cards[slot].Picture, _cards[slot].Clicked) =
                (profile.BattleDeck?.ElementAtOrDefault(slot)?.Thumbnail, () => QuickEquip.Open<QuickEquipPowerUpCards>(place));
            var shells = profile.EquippedAmmoDatas?.ElementAtOrDefault(slot);
            (_ammo[slot].Picture, _ammo[slot].Clicked) = (shells?.Data.Thumbnail, () => QuickEquip.Open<QuickEquipAmmoDatas>(place));
            // A count of 0 shows that the ammunition is used up and won't be taken along.
            _ammo[slot].Count = shells == null ? null : profile.Inventory.GetAmount(shells);
        }
        _tabs.Tabs[(int)Mode.Tournament - 1].Badge.IsOn = profile.HasCupToCollect;
        _tabs.Tabs[(int)Mode.Squad - 1].Badge.IsOn = Invites.HasNews && _current != Mode.Squad;
        if (_current == Mode.Squad)
            ShowSquad(profile);
        else
            ShowSolo(_levelListWindow.Selected);
    }

    /// <summary>Lists the equipment that isn't unlocked yet, with the level that it needs.</summary>
    private static IEnumerable<string> DescribeLocked(LocalProfile profile)
    {
        yield return Texts.ShellsOpenAt.GetLocalized(profile.Data.AmmoUnlockLevel?.Title ?? "");
        if (!profile.UnlockedCustoms)
            yield return Texts.PaintOpensAt.GetLocalized(profile.Data.CustomUnlockLevel?.Title ?? "");
    }

    /// <summary>Leaves the squad before changing to another tab, after a confirmation. <paramref name="opened"/> isn't called when the
    /// player stays in the squad.</summary>
    private void ChooseTab(Mode mode, Action? opened = null)
    {
        if (mode != Mode.Squad && App.UserProfile?.CurrentParty != null)
        {
            _tabs.Open = (int)Mode.Squad - 1;
            PopUp.Build().WithChoice(Texts.SquadHeading, Texts.LeaveSquadQuestion, Texts.Stay, Texts.YesLeave, () =>
            {
                LeaveParty();
                App.UserProfile?.CurrentParty = null;
                _tabs.Open = (int)mode - 1;
                opened?.Invoke();
            }).Show();
            return;
        }
        if (mode != Mode.Squad)
            _former = null;
        Select(mode);
        opened?.Invoke();
    }

    private void Select(Mode mode)
    {
        _current = mode;
        _tabs.Open = (int)mode - 1;
        _levelListWindow.Active = _battle.Active = mode != Mode.Tournament;
        _levelListWindow.Margins = new(40, 220, mode == Mode.Squad ? 660 : 40, 257);
        (_squad.Active, _tournaments.Active) = (mode == Mode.Squad, mode == Mode.Tournament);
        Refresh();
        // The tab may be selected again while it opens with the window.
        if (mode == Mode.Squad && _joining is not { IsDone: false })
            _joining = StartRoutine(UpdateSquads());
    }

    private void ShowTank(LocalProfile profile)
    {
        var tank = profile.EquippedTank;
        // Fuel is spent when a battle starts, not when entering a cup.
        _fuel.Active = _current != Mode.Tournament || _tournaments.Panel.State == TournamentPanel.TournamentState.InTournament;
        (_tankName.Text, _tankKind.Text, _tankKind.Color) =
            (tank?.Title ?? "", tank == null ? "" : Texts.TankKind.GetLocalized($"{tank.Tier}", tank.Data.Kind), Look.Muted);
        if (_current != Mode.Tournament || App.Tournaments.Get(_tournaments.Panel.GetCurrentTournament) is not { } cup)
            return;
        (_tankKind.Text, _tankKind.Color) = tank?.Tier == cup.Tier
            ? (Texts.AllowedHere.GetLocalized($"{cup.Tier}"), Look.Good)
            : (Texts.NeedsTier.GetLocalized($"{cup.Tier}"), Look.Bad);
    }

    private void LevelSelect(CurrentPlayingModes.PlayingMode? mode)
    {
        if (_current == Mode.Squad)
            ChooseForSquad(mode);
        else
            ShowSolo(mode);
    }

    private void ShowSolo(CurrentPlayingModes.PlayingMode? mode)
    {
        (_battle.Verb, _battle.Style, _battle.Interactable, _battle.Run, _battle.Clicked) =
            (Texts.Battle, Ui.Widgets.MainButton.Amber, mode != null, null, StartBattle);
        _battle.Note = StartBattleController.Describe(mode?.ModeData, App.UserProfile);
    }

    private static void OpenTanks() => App.ScreenManager?.OpenTanks();
}
