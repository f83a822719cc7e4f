/*
 * Lays out a footer with the renewal notice on the left and the links on the right. It starts
 * hidden, and Show reveals it according to the pack on offer. VipTerms uses the same links in a
 * row of its own.
 */
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Server;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Says beside an offer's button that a subscription renews, and links to the game's terms and privacy page. Hidden for packs that
/// don't renew.</summary>
public sealed class SubscriptionDetails : Widget
{
    private const float Side = 390;

    public SubscriptionDetails()
    {
        (Anchor, Margins, Height, Active) = (Anchor.BottomEdge, new(44, 0, 44, 28), 94, false);
        Children =
        [
            new Label(Texts.SubscriptionsRenew, Look.Small) { Anchor = Anchor.LeftEdge, Width = Side, Align = Anchor.Left },
            new HorizontalLayout
            {
                Anchor = Anchor.RightEdge, Width = Side, Spacing = 12, Align = Anchor.Right, Stretch = false, Children = [.. MakeLinks()],
            },
        ];
    }

    /// <summary>
    /// Makes new buttons on each call, so every caller gets its own. Active is set from App.HasEnv
    /// only at that moment.
    /// </summary>
    public static Widget[] MakeLinks() =>
    [
        new SmallButton(Texts.Terms, Look.Quiet) { Active = App.HasEnv, Clicked = static () => GamePages.Open(GamePages.Terms) },
        new SmallButton(Texts.Privacy, Look.Quiet) { Active = App.HasEnv, Clicked = GDPRWindow.ShowPrivacyPolicy },
    ];

    /// <summary>
    /// Both conditions must hold: a subscription sold for gold keeps this hidden, as does a null
    /// pack.
    /// </summary>
    public void Show(PackItemData.Item? pack) => Active = pack != null && App.Store.GetSellingCurrency(pack) == Store.Currency.Iap
        && pack.StoreInfo.IapId is { Type: IapId.IapType.Subscription };
}
