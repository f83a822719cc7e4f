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
            new PopUpStaticLabel("Part upgrade"),
            new PopUpStaticLabel("Turret level 5 → 6 raises the reload speed by 4 %.\nThe work takes 2h 30m."),
            new PopUpButtonData(PopUpButtonData.StyleType.OK, null, new PopUpImgElement(Store.Currency.Soft), new PopUpStaticLabel("12,500")).WithCaption(new PopUpStaticLabel("Upgrade")),
            null)
        .Show();
}

public sealed class ActivityPage : WindowPage
{
    private float _left = 90;

    public override string Name => "windows/popup-activity";

    protected override void Open(ScreenManager manager) => PopUp.Build()
        .WithConfirmation(
            new PopUpStaticLabel("Half price"),
            new PopUpDynamicLabel(() => $"This offer ends in {_left -= manager.Clock.Delta:0.0} seconds."),
            new PopUpButtonData(
                PopUpButtonData.StyleType.Activity,
                null,
                new PopUpImgElement(Store.Currency.Hard),
                new PopUpStaticLabel("80"),
                new PopUpImgElement(Store.Currency.Hard),
                new PopUpStaticLabel("40")).WithCaption(new PopUpStaticLabel("Buy now")),
            null)
        .Show();
}
