/*
 * Shows four pop-ups for the gallery: what the screen manager does on Escape, two hand-built
 * confirmations, and a purchase question asked through the store's clerk. A page supplies a name
 * and an Open override, which brings up its pop-up. Most texts and prices are literals;
 * PurchasePage takes its item name from the game data, the packs and the player's equipped tank.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class QuestionPage : WindowPage
{
    public override string Name => "windows/popup-question";

    protected override void Open(ScreenManager manager) => manager.Escape();
}

public sealed class PricePage : WindowPage
{
    public override string Name => "windows/popup-price";

    protected override void Open(ScreenManager manager) => PopUp.Build()
        .WithConfirmation(
            "Part upgrade",
            "Turret level 5 → 6 raises the reload speed by 4 %.\nThe work takes 2h 30m.",
            new PopUpButtonData(PopUpButtonData.StyleType.OK, null, new PopUpImgElement(Store.Currency.Soft), "12,500")
                .WithCaption("Upgrade"),
            null)
        .Show();
}

/// <summary>A purchase of the item with the longest name.</summary>
public sealed class PurchasePage : WindowPage
{
    public override string Name => "windows/popup-purchase";

    protected override void Open(ScreenManager manager)
    {
        var (data, driven) = (GameData.Current, App.UserProfile!.EquippedTank!);
        // The last two groups are upgrades of the equipped tank, so a profile with an equipped
        // tank must be loaded first. Dynamic packs are dropped before CreatePackItem is called.
        Store.IBuyable[] sold =
        [
            .. data.Tanks.Select(static tank => tank.CreateItem()), .. data.Patterns.Select(static pattern => pattern.CreateItem()),
            .. data.Decals.Select(static decal => decal.CreateItem()),
            .. App.Packs.Where(static pack => pack is not PackDynamicItemData).Select(static pack => pack.CreatePackItem()),
            .. driven.Parts.Select(part => driven.GetBuyablePartUpgrade(part.Name, part.Part.Count)),
            .. driven.TechTreeInfo.AllNodes.Select(driven.GetBuyableTechTreeUpgrade),
        ];
        // MaxBy compares character counts, not drawn widths. The last callback is empty, so the
        // answer triggers nothing in this page.
        manager.Host.Find<Store.IClerk>()!.Ask(
            sold.Select(static thing => Store.NameOf(thing)).MaxBy(static name => name.Length)!, null,
            [new(Store.Currency.Soft, static () => 120_000, 150_000)], static _ => { });
    }
}

public sealed class ActivityPage : WindowPage
{
    public override string Name => "windows/popup-activity";

    protected override void Open(ScreenManager manager)
    {
        // Fixed once, outside the label's function, which reads the server time at each call; the
        // countdown thus falls from 90 seconds instead of standing still.
        var end = App.ServerTime.AddSeconds(90);
        PopUp.Build()
            .WithConfirmation(
                "Half price",
                new PopUpDynamicLabel(() => $"This offer ends in {Utils.FormatTimeSpanShorter(end - App.ServerTime)}."),
                new PopUpButtonData(
                    PopUpButtonData.StyleType.Activity,
                    null,
                    new PopUpImgElement(Store.Currency.Hard),
                    "40",
                    new PopUpImgElement(Store.Currency.Hard),
                    "80").WithCaption("Buy now"),
                null)
            .Show();
    }
}
