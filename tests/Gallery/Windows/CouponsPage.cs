/*
 * Opens the active coupons window for the player stored in veteran.json, who is made the current
 * user profile before the window is appended.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class CouponsPage : WindowPage
{
    public override string Name => "windows/coupons";

    protected override void Open(ScreenManager manager)
    {
        App.InitializeUserProfile(Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!);
        manager.AppendNewWindow(manager.ActiveCouponsWindow);
    }
}
