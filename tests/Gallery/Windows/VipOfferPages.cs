/*
 * Gallery pages that show the VIP subscription pop-up over the home screen, each through a
 * different method of that pop-up. WindowPage.Make signs the player in and schedules Open, which
 * clears the VIP end date and then calls the subclass's Ask. Ask picks only what is advertised, so
 * a further page needs just a name and an Ask.
 */
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.LocalServer;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>Offers VIP to a player who wants something that only VIPs get.</summary>
public abstract class VipOfferPage(string name) : WindowPage
{
    public override string Name => $"offers/{name}";

    public override Type Window => typeof(SubscriptionOfferPopUp);

    protected override void Open(ScreenManager manager)
    {
        // Cleared here and not in Make, because signing in puts a new profile in place.
        App.UserProfile!.VipEndingDate = default;
        Ask(manager);
    }

    protected abstract void Ask(ScreenManager manager);
}

/// <summary>VIP is a subscription where purchases with real money are available.</summary>
public sealed class VipTankPage() : VipOfferPage("VIP tank")
{
    public override void Make(Scene scene)
    {
        // Billing and environment are set before base.Make, which signs in and initializes the
        // store.
        TrialBilling.Open(scene.Host, static () => null);
        App.UseEnvironment(new AppEnvironment());
        base.Make(scene);
    }

    protected override void Ask(ScreenManager manager) =>
        SubscriptionOfferPopUp.Open("", GameData.Current.Tanks.First(static tank => tank.RequiresPremium));
}

public sealed class VipPlacePage() : VipOfferPage("VIP place")
{
    protected override void Ask(ScreenManager manager) => SubscriptionOfferPopUp.OpenForPlace(
        "", GameData.Current.Modes.Last().Title,
        new LocalizationKey("battle-entry.opens-at-or-vip").GetLocalized(GameData.Current.PlayerLevels[9].Title));
}

public sealed class VipCratePage() : VipOfferPage("VIP crate")
{
    protected override void Ask(ScreenManager manager) => SubscriptionOfferPopUp.OpenForCrate("");
}
