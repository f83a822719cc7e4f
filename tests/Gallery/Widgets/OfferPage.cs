/*
 * Opens a window that holds a sample starter pack with a turnable tank, its contents, the time
 * left and a price. Open appends the nested Sample window to the screen manager, and Build fills
 * it with a single OfferFrame.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>A limited offer.</summary>
public sealed class OfferPage : WindowPage
{
    public override string Name => "widgets/offer";

    protected override void Open(ScreenManager manager) => manager.AppendNewWindow(new Sample());

    private sealed class Sample : Window
    {
        protected override void Build()
        {
            // The tank and the price are made before the frame, since each needs a method call
            // that an object initializer can't hold.
            var tank = new ModelView { Anchor = Anchor.Fill, CanTurn = true, Fill = 0.95f };
            tank.Show(Host.Get<AssetStore>().Load<TankDesign>("bramble-mk-ii"));
            var price = new PriceButton("", Look.Main) { Size = new(520, 94) };
            // Both amounts are finished strings, so currency sign and decimals are shown as
            // written here.
            price.ShowMoney("€ 2.99", "€ 7.49");
            Children =
            [
                new OfferFrame(this, "Starter pack", "For a good first week on the battlefield")
                {
                    // Counted from the server's time: 59 hours are 2 days and 11 hours.
                    Time = { Until = App.ServerTime.AddHours(59) },
                    Stage =
                    {
                        Children = [tank, new Ribbon("−60 %", isPraise: true) { Scale = 2.2f, Angle = 6, Position = new(-30, -20) }],
                    },
                    Contents = { Children =
                    [
                        new GainTile(Icons.Get("gold"), "Gold") { Number = { Value = 200 } },
                        new GainTile(Icons.Get("silver"), "Silver") { Number = { Value = 2000 } },
                        new GainTile(new("cards/shield"), "Shield") { Number = { Text = "×5" } },
                        new GainTile(new("patterns/ember"), "Ember paint") { Number = { Text = "7 days" } },
                    ] },
                    Actions = { Children = [price] },
                },
            ];
        }
    }
}
