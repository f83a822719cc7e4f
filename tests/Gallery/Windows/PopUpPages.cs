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

public sealed class ActivityPage : WindowPage
{
    public override string Name => "windows/popup-activity";

    protected override void Open(ScreenManager manager)
    {
        var end = App.ServerTime.AddSeconds(90);
        PopUp.Build()
            .WithConfirmation(
                "Half price",
                new PopUpDynamicLabel(() => $"This offer ends in {Utils.FormatTimeSpanShorter(end - App.ServerTime)}."),
                new PopUpButtonData(
                    PopUpButtonData.StyleType.Activity,
                    null,
                    new PopUpImgElement(Store.Currency.Hard),
                    "80",
                    new PopUpImgElement(Store.Currency.Hard),
                    "40").WithCaption("Buy now"),
                null)
            .Show();
    }
}
