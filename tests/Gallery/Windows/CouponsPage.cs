using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class CouponsPage : WindowPage
{
    public override string Name => "windows/coupons-list";

    protected override void Open(ScreenManager manager)
    {
        SignIn();
        manager.AppendNewWindow(manager.ActiveCouponsWindow);
    }

    internal static void SignIn() =>
        App.InitializeUserProfile(Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!);
}

public sealed class ActiveCouponsPage : WindowPage
{
    public override string Name => "windows/coupons";

    protected override void Open(ScreenManager manager)
    {
        CouponsPage.SignIn();
        manager.AppendNewWindow(manager.Take<CouponsWindow>());
    }
}
