/*
 * Shows the player's fuel and offers ways to get more. Open stores the cost of the attempted
 * battle before the window appears, and Refresh derives the title, times and cards from the
 * profile and that cost. When the fuel rises from below the cost to enough for it, the window
 * closes itself after a short delay. The card actions only start a refill, purchase, video or item
 * use; the display follows with the next Refresh.
 */
using System.Collections;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

/// <summary>The player's fuel, the time until the next refill, and the ways to get more.</summary>
public sealed partial class OutOfEnergy : ProfileWindow
{
    private const float TimeToSee = 1.2f;

    private readonly VideoOffer _offer = VideoOffer.Fuel;

    private int _cost;
    /// <summary>
    /// Fuel at the previous refresh, or at opening. Comparing it with _cost lets the window close
    /// only when the fuel crosses the cost, not when there was enough from the start.
    /// </summary>
    private int _before;

    /// <summary>Opens the window. <paramref name="cost"/> is the fuel that a battle needs; 0 when no battle was attempted.</summary>
    public static void Open(int cost)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<OutOfEnergy>();
        // Set before the window is appended, so that its first Refresh already knows the cost.
        window._cost = cost;
        menus.AppendWindow(window);
    }

    public override void Show()
    {
        // Comes before base.Show, so that a refresh during it compares with the fuel at opening
        // and not with a value from an earlier visit.
        _before = App.UserProfile?.Energy ?? 0;
        base.Show();
    }

    /// <summary>Previews a refill while its button is hovered.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        // Uses Alpha because Refresh decides on _bonus.Active; switching that here would undo its
        // choice.
        _amount.Alpha = _bonus.Alpha = _gauge.HasTips ? 0 : 1;
        if (App.UserProfile is { } profile)
            _gauge.ToFill = _fill.Action.IsHovered ? profile.MaxEnergy - profile.Energy
                : _video.Action.IsHovered ? _offer.Placement?.EnergyReward.Energy ?? 0
                : 0;
    }

    protected override void Refresh(LocalProfile profile)
    {
        var (isFree, isFull) = (profile.HasFreeEnergy, profile.IsEnergyFull);
        // The order matters: free fuel hides all other states, and a full tank comes before the
        // check of the cost. Without an attempted battle, one can is enough to avoid the title for
        // an empty tank.
        _frame.Title = isFree ? Texts.FreeFuel : isFull ? Texts.FullTank
            : profile.HasEnoughEnergy(Math.Max(1, _cost)) ? Texts.Fuel
            : Texts.OutOfFuel;
        // The third number is what a battle costs: 0 while fuel is free, else the attempted
        // battle's cost, else that of the next mode, or 0 when there is none.
        _amount.Text = Texts.CansOf.GetLocalized(
            $"{profile.Energy}", $"{profile.MaxEnergy}",
            $"{(isFree ? 0 : _cost > 0 ? _cost : StartBattleController.FindNextMode(profile)?.EnergyCost ?? 0)}");
        _bonus.Active = GasBar.HasLockedPlaces(profile) && !isFree;
        _bonus.Text = Texts.MoreWithPurchase.GetLocalized($"{profile.MaxEnergyCapacity - profile.MaxEnergy}");
        ShowTimes(profile, isFree, isFull);

        _ways.Active = !isFree && !isFull;
        _battle.Active = !_ways.Active;
        if (_ways.Active)
            ShowWays(profile);
        // Closes the window when the fuel has become enough for the battle.
        if (_cost > 0 && _before < _cost && profile.HasEnoughEnergy(_cost))
            After(TimeToSee, BackIfOnTop);
        // The maximum keeps _before < _cost false, so the end of a free period isn't taken for a
        // refill. Storing the new amount also stops later refreshes from closing the window again:
        // with a cost of 5, going from 3 to 8 triggers once.
        _before = profile.HasFreeEnergy ? int.MaxValue : profile.Energy;
    }

    /// <summary>Starts the next battle, unless the player came from the choice of a battle and returns there.</summary>
    private void Fight()
    {
        Back();
        if (_cost == 0)
            App.ScreenManager?.StartBattle.NextBattle();
    }

    private void ShowTimes(LocalProfile profile, bool isFree, bool isFull)
    {
        // The next can, or the battle's cost if that is more. With 3 cans and a cost of 5 the time
        // runs to 5; with a cost of 0 it runs to 4.
        var wanted = Math.Max(profile.Energy + 1, _cost);
        _time.Until = isFree ? profile.FreeEnergyEndingDate : isFull ? null : profile.GetRechargeEnergyTime(wanted);
        // With 6 cans and a cost of 5, wanted is 7 and the note promises more fuel. With 4 cans
        // wanted equals the cost, so it promises the next battle.
        _timeNote.Text = isFree ? Texts.FreeFor : isFull ? "" : profile.Energy == 0 || wanted == _cost ? Texts.NextBattleIn : Texts.MoreIn;
        _fullTime.Until = isFree || isFull ? null : profile.FullRechargeEnergyTime;
    }

    private void ShowWays(LocalProfile profile)
    {
        var pack = App.UserProfileData.FullEnergyPack;
        // Players of the first rank refill through App.RefilEnergy instead of a purchase, so their
        // card is shown even without a pack.
        var isBeginner = profile.Rank == App.Ranks[0];
        _fill.Active = isBeginner || pack != null;
        if (isBeginner)
        {
            _fill.Note = Texts.ForBeginners;
            (_fill.Action.Style, _fill.Action.Verb, _fill.Action.Run) = (Engine.Interface.Look.Claim, Texts.FillUp, Refill);
        }
        else if (pack != null)
        {
            var item = pack.CreatePackItem();
            var left = pack.CycleLimit - profile.GetPackCycleCount(item);
            // A limit of 0 means no limit. A used-up pack is hidden only while the profile still
            // reports it as available; an unavailable one stays visible with its button disabled.
            _fill.Active = pack.CycleLimit == 0 || left > 0 || !profile.isPackAvailable(item, false);
            _fill.Note = Texts.LeftToday.GetLocalized($"{Math.Max(0, left)}");
            (_fill.Action.Style, _fill.Action.Verb) = (Engine.Interface.Look.Premium, "");
            _fill.Action.ShowPrice(Store.Currency.Hard, App.Store.GetPrice(item));
            _fill.Action.Interactable = profile.isPackAvailable(item, false);
            _fill.Action.Run = () => App.Store.Purchase(item, "Fuel");
        }
        _video.Active = profile.MaxEnergy - profile.Energy >= VideoOffer.CansForFuel && _offer.Placement != null;
        // Null means that a video can be watched now, and the button's state below is derived from
        // it.
        _video.Pause.Until = _offer.PauseEnd;
        (_video.Action.Interactable, _video.Action.Run) = (_video.Pause.Until == null, _offer.Watch);
        _video.Action.ShowOther("video", Texts.Watch);
        // The campaign takes precedence over items the player owns, since both share one card.
        // Each branch therefore sets title, note, verb and action anew.
        if (UnlimitedEnergyController.IsActive())
        {
            (_free.Active, _free.Title, _free.Note) = (true, Texts.WeekOfFuel, Texts.WeekOfFuelNote);
            (_free.Action.Verb, _free.Action.Run) = (Texts.SeeIt, ShowOffer);
            return;
        }
        var owned = profile.ConsumableInventory.Where(static item => item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy)
            .ToList();
        _free.Active = owned.Count > 0;
        // Without items the card was hidden just above, so its old texts can stay.
        if (owned is not [var first, ..])
            return;
        _free.Title = App.UnlimitedEnergyPacks.Get(first.itemId)?.Title ?? "";
        // Counts only items of the same kind as the first; other kinds get their turn once these
        // are used up.
        var alike = owned.Count(item => item.itemId == first.itemId);
        _free.Note = alike == 1 ? Texts.YouHaveOne : Texts.YouHave.GetLocalized($"{alike}");
        (_free.Action.Verb, _free.Action.Run) = (Texts.UseIt, () => Use(profile, first));
    }

    /// <summary>
    /// Null tells the button that there is no routine to run, as the work is done at once.
    /// </summary>
    private static IEnumerator? ShowOffer()
    {
        UnlimitedEnergyController.ShowWindow();
        return null;
    }

    private static IEnumerator? Refill()
    {
        App.RefilEnergy();
        return null;
    }

    /// <summary>Uses an item. Removed from the inventory only when the server agrees.</summary>
    private static Task Use(LocalProfile profile, UserProfile.InventoryItem item) =>
        App.ConsumeInventoryItem(item.id).Then(_ => profile.ConsumableInventory.Remove(item));
}
