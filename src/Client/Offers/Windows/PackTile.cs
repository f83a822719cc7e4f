/*
 * Puts one pack on the home screen as a button that opens its offer. Refresh takes the end from
 * the event or from the pack's own expiration; if neither gives one, OnFrame starts the time and
 * stores the end, after which IsThere can let the tile go.
 */
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>A limited-time pack: its 3D model, name and price.</summary>
public sealed class PackTile : HomeButton
{
    private readonly PackItemData _pack;
    /// <summary>
    /// End set by an event; null for a pack with its own time.
    /// </summary>
    private readonly DateTime? _eventEnd;
    private DateTime? _end;

    public PackTile(PackOffer offer) : base("offers", offer.Pack.OriginalTitle)
    {
        (_pack, _eventEnd) = offer;
        // Uses the first content that comes up, or the button's existing icon if it has no
        // picture.
        Icon = _pack.ClaimablesFactories.SelectMany(PackContents.Of).Select(static content => content.Picture).FirstOrDefault() ?? Icon;
    }

    public override bool IsThere => _end == null || App.ServerTime < _end;

    /// <summary>
    /// A discount of 25 gives 0.25; values of 0 or 100 give 0.
    /// </summary>
    public override float Saving => _pack.PercentageOff is > 0 and < 100 ? _pack.PercentageOff / 100f : 0;

    protected override void Open(ScreenManager menus) => OfferWindow.Open(_pack);

    /// <summary>The offer's time starts when the tile is first visible.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        // Storing the end in _end stops this from running on every frame.
        if (_end == null)
            Time.Until = _end = ConditionPackController.Show(_pack);
    }

    protected override void Refresh(LocalProfile profile)
    {
        _end = _eventEnd ?? _pack.GetExpiration();
        var price = OfferPrice.Of(_pack.CreatePackItem());
        Time.Until = _end;
        Reason = OfferWindow.DescribeReason(_pack);
        Ribbon.Text = OfferWindow.DescribeDiscount(_pack);
        if (price.Currency == Store.Currency.FreeIap)
        {
            SetNote(Ui.Texts.Free, isFree: true);
            Alert.IsOn = true;
        }
        else
        {
            price.Show(Price);
        }
    }

    protected override SceneObject? MakeModel(ModelKit kit) => PackModels.MakeOffered(kit, _pack);
}
