/*
 * Turns the tank advisor's suggestion into a pop-up and carries out the player's answer.
 * AdviseBeforeBattle fetches the advice, Describe words it, and the buttons end in Refuse or
 * Accept, which report the answer to both the advisor and the analytics. Describe and Accept
 * switch over the same kinds of suggestion (tank, paint, part upgrade), so a new kind needs a case
 * in both.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Tutorial.Windows;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Shows improvement advice before a battle, and opens the suggested window.</summary>
public static class ImprovementsAdvisor
{
    /// <summary>Shows advice if there is any, and returns true; otherwise the battle can start. Declining the advice calls
    /// <paramref name="fight"/>.</summary>
    public static bool AdviseBeforeBattle(Action fight)
    {
        // Without a screen manager, an advisor or any advice, nothing is shown and fight is not
        // called, so the caller has to start the battle on false.
        if (App.ScreenManager is not { } menus || App.TankAdvisor is not TankAdvisor advisor
            || advisor.AdviseBeforeBattle() is not { } advice)
            return false;
        var (title, message) = Describe(advice);
        // Closing counts as a refusal but leaves the player in the garage; only the "not now"
        // button also starts the battle.
        var close = new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, () => Refuse(advisor, advice));
        var later = new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, () => { Refuse(advisor, advice); fight(); })
            .WithCaption(Texts.NotNow);
        PopUp.Build().WithTitle(title).WithPicture((advice.Suggestion as IThumbnail)?.Thumbnail).WithContent(message).WithCloseButton(close)
            .WithButtons(
                later, new PopUpButtonData(PopUpButtonData.StyleType.OK, () => Accept(menus, advisor, advice)).WithCaption(Texts.ShowIt))
            .Show();
        return true;
    }

    /// <summary>
    /// The first matching arm wins, so the claim arm must stay above the general upgrade arm, which
    /// would otherwise take claims too. An unknown suggestion throws here, before any pop-up is
    /// built.
    /// </summary>
    private static (string Title, string Message) Describe(Advice advice) => advice.Suggestion switch
    {
        TankData tank => (Texts.AdviseTank.GetLocalized(tank.Title), DescribePrice(tank.CreateItem())),
        TankCustomsData custom => (Texts.AdvisePaint.GetLocalized(custom.Title), Utils.CustomsEffectText(custom, upperCase: true)),
        TankData.Item.BuyablePartUpgrade upgrade when advice.Type == AdviseType.UpgradeClaim =>
            (Texts.AdviseClaim.GetLocalized(upgrade.Part.Title), Texts.AdviseClaimStory),
        TankData.Item.BuyablePartUpgrade upgrade =>
            (Texts.AdviseUpgrade.GetLocalized(upgrade.Part.Title), BattleGain.Describe(upgrade.Tank, upgrade)),
        _ => throw new InvalidOperationException($"Nobody can be shown {advice}"),
    };

    /// <summary>
    /// The VIP arm ignores the currency and comes first, so a player without VIP sees the condition
    /// for a premium tank instead of its price. If no profile is loaded, that arm doesn't match and
    /// the price is described.
    /// </summary>
    private static string DescribePrice(TankData.Item tank) => App.Store.GetBestCurrencyForBuyable(tank) switch
    {
        _ when tank.Data.RequiresPremium && App.UserProfile is { HasVip: false } => Offers.Texts.DrivenByVips,
        Store.Currency.Soft => Texts.AdviseTankSilver.GetLocalized($"{App.Store.GetPrice(tank).Value:N0}"),
        Store.Currency.Hard => Texts.AdviseTankGold.GetLocalized($"{App.Store.GetPrice(tank).Value:N0}"),
        _ => Texts.AdviseTankStory,
    };

    private static void Refuse(TankAdvisor advisor, Advice advice)
    {
        advisor.RecordRefuseAdvice(advice);
        Analytics.RefusedTankAdvise(advice.Suggestion, advice.Type);
    }

    private static void Accept(ScreenManager menus, TankAdvisor advisor, Advice advice)
    {
        advisor.RecordAcceptAdvice();
        Analytics.AcceptedTankAdvise(advice.Suggestion, advice.Type);
        // No default is needed, because Describe has already thrown for any other kind of
        // suggestion.
        switch (advice.Suggestion)
        {
            case TankData tank:
                TutorialController.Current?.GameGuideAdviseObject(tank.CreateItem());
                menus.OpenTanks(tank);
                break;
            case TankCustomsData custom:
                TutorialController.Current?.GameGuideAdviseObject(custom.CreateItem());
                menus.OpenCustoms(custom);
                break;
            case TankData.Item.BuyablePartUpgrade upgrade:
                if (advice.Type == AdviseType.UpgradeClaim)
                    TutorialController.Current?.GameGuideAdviseUpgradeClaim(upgrade);
                else
                    TutorialController.Current?.GameGuideAdviseUpgradeBuy(upgrade);
                menus.OpenUpgrades();
                // The part is picked after the window has been opened, the same order in which
                // OpenTanks and OpenCustoms show their items.
                menus.UpgradeList.ShowPart(upgrade.PartName);
                break;
        }
    }
}
