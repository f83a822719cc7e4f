/*
 * Lets the player browse patterns or decals and previews the selected one on the tank. Refresh
 * rebuilds the list for the open tab, settles the selection and shows its details; a choice in the
 * strip returns through Select, which updates only the details. _isBrowsing decides whether a
 * refresh keeps the player's selection or goes back to the worn paint.
 */
using System.Globalization;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage.Windows;

/// <summary>Selection of patterns and decals, with a preview on the player's tank.</summary>
public sealed partial class CustomsListWindow : StageWindow
{
    /// <summary>
    /// Has the same order as the cards, since Select uses a card's index here. The first entry is
    /// null, for wearing none.
    /// </summary>
    private List<TankCustomsData?> _customs = [];
    private TankCustomsData? _current;
    private bool _isBrowsing;

    private bool ShowsDecals => _kinds.Open == 1;

    private BuyButtonWindow.BuyRegionVeding Vending =>
        ShowsDecals ? BuyButtonWindow.BuyRegionVeding.Decal : BuyButtonWindow.BuyRegionVeding.Pattern;

    public override void Dismiss()
    {
        base.Dismiss();
        // Makes the next refresh start from the worn paint again.
        _isBrowsing = false;
    }

    /// <summary>Selects a pattern or decal.</summary>
    public void ShowCustom(TankCustomsData custom)
    {
        // The tab comes first, because the list depends on it. Should this raise Changed, ShowKind
        // clears _isBrowsing, and the next line sets the selection again.
        _kinds.Open = custom is TankDecalData ? 1 : 0;
        (_current, _isBrowsing) = (custom, true);
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        var worn = GetWorn(profile)?.Data;
        _customs = [null, .. List(profile)];
        // If nothing is worn, worn is null and the card for none is marked as in use.
        _strip.Show(_customs, (card, custom) => card.Setup(custom, profile, custom == worn));
        if (!_isBrowsing)
            _current = worn;
        // IndexOf gives -1 for paint that isn't listed, which becomes 0, the card for none.
        _strip.Choose(Math.Max(0, _customs.IndexOf(_current)), atOnce: !_isBrowsing);
        _isBrowsing = true;
        // Needed even after Choose, which doesn't call Select if the index stays the same,
        // although the paint or profile behind it may have changed.
        ShowDetails(profile);
    }

    /// <summary>Sorted by limited offers first, then by price.</summary>
    private IEnumerable<TankCustomsData> List(LocalProfile profile) =>
        (ShowsDecals ? GameData.Current.Decals : (IEnumerable<TankCustomsData>)GameData.Current.Patterns)
        .Where(custom => custom.IsValid && custom.IsReleased)
        .Where(
            custom => custom.Bought || custom.IsLock
                || App.Store.CanBuy(profile.Inventory.FirstOrCreate(custom)) != Store.OrderError.CurrencyNotAvailable)
        .OrderBy(custom => !custom.IsLimitedTimeOffer)
        .ThenBy(custom => custom.BaseStoreInfo.HardCurrency.Value);

    private TankCustomsData.Item? GetWorn(LocalProfile profile) => ShowsDecals ? profile.EquippedDecal : profile.EquippedPattern;

    private void ShowKind()
    {
        // The selection belongs to the other kind now, so Refresh must replace it with the worn
        // paint of this one.
        _isBrowsing = false;
        Refresh();
    }

    private void Select(int index)
    {
        _current = _customs[index];
        if (App.UserProfile is { } profile)
            ShowDetails(profile);
    }

    private void ShowDetails(LocalProfile profile)
    {
        var item = _current == null ? null : profile.Inventory.FirstOrCreate(_current);
        // The casts require an item of the open tab's kind; null passes and stands for no paint.
        if (ShowsDecals)
            Garage?.SelectDecal((TankDecalData.Item?)item);
        else
            Garage?.SelectPattern((TankPatternData.Item?)item);
        // Names both kinds whichever tab is open, and skips the one that isn't worn.
        var worn = string.Join(" · ", new[] { profile.EquippedPattern?.Title, profile.EquippedDecal?.Title }.Where(title => title != null));
        _bar.ShowSubject(profile.EquippedTank?.Title ?? "", worn.Length > 0 ? Texts.Wears.GetLocalized(worn) : "");
        _kind.Text = ShowsDecals ? Texts.Decal : Texts.Pattern;
        _name.Text = _current?.Title ?? Texts.None;
        _effect.Text = _current != null && Utils.CustomsEffectText(_current, upperCase: true) is { Length: > 0 } effect
            ? Texts.WhileWorn.GetLocalized(effect)
            : "";
        _end.Active = item != null;
        Attributes.SetupCustom(item, Vending);
        BuyRegion.Setup(item, GetWorn(profile), Vending);
    }
}
