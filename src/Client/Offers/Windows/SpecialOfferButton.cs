using Duskroll.Core.Managers;
using Duskroll.Engine.Models;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Offers.Windows;

/// <summary>One of the server's offers among the others: the first two words of its name, and how much more it brings.</summary>
public sealed class SpecialOfferButton() : HomeButton("offers", "")
{
    /// <summary>What offers can name as their button, and as their window.</summary>
    public const string Template = "Offers/Button", PopUpTemplate = "Offers/PopUp";

    private RemoteOfferData.Item? _item;
    private SpecialOfferPopupWindow? _popUp;

    /// <summary>Makes known what comes with the game.</summary>
    public static void Register(Templates templates)
    {
        templates.Register(new(Template, static () => new SpecialOfferButton().Object));
        templates.Register(new(PopUpTemplate, static () => new SpecialOfferPopupWindow().Object));
    }

    public void SetUp(RemoteOfferData.Item item, SpecialOfferPopupWindow popUp)
    {
        (_item, _popUp) = (item, popUp);
        Caption = string.Join(' ', (item.DisplayName ?? "").ToUpperInvariant().Split(' ').Take(2));
        Time.Until = item.End;
        Ribbon.Text = SpecialOfferPopupWindow.TellDiscount(item);
    }

    protected override void Open(ScreenManager menus)
    {
        Analytics.OfferEvent("Print", "Home", "SpecialOffer", forced: false, popupGroup: 0);
        _popUp!.Append();
    }

    /// <summary>The stock that was there at first.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        if (_item is { TotalQuantity: > 0 } item)
            Tell(Texts.InStock.GetLocalized($"{SpecialOfferQuantity.Usual.GetAvailable(item.TotalQuantity, 1):N0}"));
        else
            Tell(_item?.Title ?? "");
    }

    protected override SceneObject? MakeModel(ModelKit kit) => _item == null ? null : SpecialOfferPopupWindow.MakeThing(kit, _item);
}
