/*
 * Home screen button for one server offer, with the registration of the built-in button and window
 * templates. SpecialOfferController makes both objects from templates and passes the window to
 * SetUp, which must run before the button is pressed, as Open uses that window.
 */
using Duskroll.Core.Managers;
using Duskroll.Engine.Models;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>Button of an offer that the server has configured.</summary>
public sealed class SpecialOfferButton() : HomeButton("offers", "")
{
    /// <summary>Template names of the built-in button and window, for use in the server's offers.</summary>
    public const string Template = "Offers/Button", PopUpTemplate = "Offers/PopUp";

    private RemoteOfferData.Item? _item;
    private SpecialOfferPopupWindow? _popUp;

    /// <summary>Registers the built-in templates.</summary>
    public static void Register(Templates templates)
    {
        // The name is the key by which SpecialOfferController finds the template, so these two
        // need no bundle.
        templates.Register(new(Template, static () => new SpecialOfferButton().Object));
        templates.Register(new(PopUpTemplate, static () => new SpecialOfferPopupWindow().Object));
    }

    public void SetUp(RemoteOfferData.Item item, SpecialOfferPopupWindow popUp)
    {
        (_item, _popUp) = (item, popUp);
        // Keeps the first two words: "Big Summer Sale" becomes "BIG SUMMER". A missing name gives
        // an empty caption.
        Caption = string.Join(' ', (item.DisplayName ?? "").ToUpperInvariant().Split(' ').Take(2));
        Time.Until = item.End;
        Ribbon.Text = SpecialOfferPopupWindow.DescribeDiscount(item);
    }

    protected override void Open(ScreenManager menus)
    {
        Analytics.OfferEvent("Print", "Home", "SpecialOffer", forced: false, popupGroup: 0);
        _popUp!.Append();
    }

    /// <summary>Shows the initial stock.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        // A part of 1 asks for the stock with all the time left, whereas the window passes the
        // current part. Offers without a stock show their title.
        if (_item is { TotalQuantity: > 0 } item)
            SetNote(Texts.InStock.GetLocalized($"{SpecialOfferQuantity.Usual.GetAvailable(item.TotalQuantity, 1):N0}"));
        else
            SetNote(_item?.Title ?? "");
    }

    protected override SceneObject? MakeModel(ModelKit kit) => _item == null ? null : SpecialOfferPopupWindow.MakeThing(kit, _item);
}
