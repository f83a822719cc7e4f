/*
 * Opens a sample upgrade window through the screen manager, to show the usual frame with text,
 * comparison rows and action buttons. Sample builds its content from fixed texts, so no game data
 * is needed.
 */
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>A typical window over a screen.</summary>
public sealed class FramePage : WindowPage
{
    public override string Name => "widgets/frame";

    protected override void Open(ScreenManager manager) => manager.AppendNewWindow(new Sample());

    private sealed class Sample : Window
    {
        /// <summary>
        /// The figures are literals that have to agree with each other: 3.4 s at 4% more speed is
        /// 3.4 / 1.04 ≈ 3.27, shown as 3.3 s, and the VIP time is half of 2h 30m.
        /// </summary>
        protected override void Build() => Children =
        [
            new WindowFrame(
                this,
                "Part upgrade",
                new Label("Turret level 5 → 6 raises the reload speed by 4%.", Look.Note),
                new InfoRow("Reload time", "", new Label("3.4 s", Look.Note), new Label("3.3 s", Look.Value with { Color = Look.Good })),
                new InfoRow(
                    "Build time", "", new Label("2h 30m", Look.Note), new Label("VIP 1h 15m", Look.Value with { Color = Look.Gold })))
            {
                Actions =
                [
                    new Button("Cancel"),
                    Show(new("", Look.Premium), b => b.ShowPrice(Store.Currency.Hard, 40)),
                    Show(new("", Look.Main), b => b.ShowPrice(Store.Currency.Soft, 12500)),
                ],
            },
        ];

        /// <summary>
        /// Returns the button it was given, so that ShowPrice can be called within the list of
        /// actions. The buttons start with an empty text because the price is set here.
        /// </summary>
        private static PriceButton Show(PriceButton button, Action<PriceButton> show)
        {
            show(button);
            return button;
        }
    }
}
