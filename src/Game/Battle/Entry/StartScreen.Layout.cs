/*
 * Lays out the screen before a battle: logo, controls, the tank's name, the button to fight and
 * the one to quit. Build reads the offline battle, the tank and the last result once and puts them
 * into the labels. Changes to them afterwards are not followed by the widgets made here.
 */
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Shell;

namespace Duskroll.Battle.Entry;

public sealed partial class StartScreen
{
    protected override void Build()
    {
        var play = GameData.Current.OfflineBattle;
        Anchor = Anchor.Fill;
        // All children are created even without a tank. The block with its name is then inactive,
        // and its labels get empty strings instead of failing on null.
        Children =
        [
            new Logo { Anchor = Anchor.Top, Position = new(0, -50), Scale = 0.62f },
            new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(470, 300), Children =
                [
                    new Label(Texts.Controls, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(24, -18) },
                    new VerticalLayout { Anchor = Anchor.Fill, Margins = new(20, 52, 20, 12), Spacing = 6, Children = ControlRow.OfTank(Device.IsPhone) },
                ],
            },
            new VerticalLayout
            {
                Anchor = Anchor.Bottom, Position = new(0, 56), Spacing = 2, Align = Anchor.Centre, Active = tank != null, Children =
                [
                    new Label(tank?.Data.Title ?? "", Look.Title) { Align = Anchor.Centre }, new Label(tank?.Data.TypeDescription ?? "", Look.Caption) { Align = Anchor.Centre },
                ],
            },
            new Button(Look.Main with { Panel = Look.Main.Panel with { Cut = Look.CutLarge, TopLine = 4, TopLineColor = Color.White.Fade(0.6f), Shadow = 24, ShadowDrop = 6 } })
            {
                // The caption depends on whether the network manager holds a result: none reads as
                // a first battle, any other as another one.
                Anchor = Anchor.BottomRight, Position = new(-40, 40), Size = new(450, 160), Clicked = Fight, Children =
                [
                    new Label(App.NetworkManager.Result == null ? Texts.Battle : Texts.AnotherBattle, Look.Action with { Size = 54, Weight = 900, Color = Look.OnAmber, Spacing = 4 })
                    {
                        // The bottom margin of 56 keeps the large caption clear of the line with
                        // mode and play. Of the 160 in height, 14 above and 56 below leave 90 for
                        // letters of size 54.
                        Anchor = Anchor.Fill, Margins = new(24, 14, 24, 56), Align = Anchor.Centre, Wraps = false,
                    },
                    new Label($"{play.Mode.Title} · {play.Name}", Look.Value with { Size = 24, Color = new(0x4A2C07) }) { Anchor = Anchor.Bottom, Position = new(0, 22) },
                ],
            },
            new Button(Texts.Quit) { Anchor = Anchor.TopRight, Position = new(-40, -40), Size = new(300, 72), Clicked = static () => App.Quit(fadeOut: true) },
        ];
    }
}
