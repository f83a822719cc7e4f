/*
 * Home screen button that draws everything it shows from IntegralShopManager: the unlock flag
 * decides whether it is there, and the same manager supplies the end time, alert and coin balance.
 * Its icon is a coin model made here.
 */
using Duskroll.Engine.Models;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Crates.Shops.Windows;

/// <summary>Opens the season's shop. Shows the player's coins.</summary>
[HomePart(HomeEdge.EventStrip, 50)]
public sealed class SeasonShopButton() : HomeButton("season-shop", Texts.SeasonShop)
{
    /// <summary>
    /// Must be set before the home screen first reads IsThere.
    /// </summary>
    private static IntegralShopManager Manager => IntegralShopManager.Instance!;

    public override bool IsThere => Manager.IsUnlcokActive;

    protected override void Open(ScreenManager menus) => IntegralShopWindow.Open();

    protected override SceneObject? MakeModel(ModelKit kit)
    {
        var coin = kit.MakeCoin(new(0xFFA92E));
        coin.LocalAngles = new(0, 60, 0);
        return coin;
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (!Manager.IsUnlcokActive)
            return;
        Time.Until = Manager.EndTime;
        Alert.IsOn = Manager.HasCanBuyIntegralShopPack;
        SetNote(Texts.Coins.GetLocalized($"{Manager.CurrentAmount:N0}"));
    }
}
