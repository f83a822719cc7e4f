/*
 * Lays out the start screen: logo, controls, the tank's title, the button that leads to Fight and
 * the way out. Profile, battle data and the last result are read once, in Build, so the texts
 * don't follow later changes.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

public sealed partial class StartScreen
{
    /// <summary>
    /// Without a tank the title column is inactive and its labels get empty texts; the rest is
    /// built as usual.
    /// </summary>
    protected override void Build()
    {
        var play = GameData.Current.OfflineBattle;
        // Fight calls NextMap again with the same arguments. The button names the right map only
        // as long as both calls give the same answer, so NextMap must not move on by being asked.
        var map = App.UserProfile is { } player ? OfflineBattle.NextMap(player, play) : play.MapSceneData;
        Anchor = Anchor.Fill;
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
            new MainButton(App.NetworkManager.Result == null ? Texts.Battle : Texts.AnotherBattle) { Note = $"{play.Mode.Title} · {map.Name}", Clicked = Fight },
            new Button(Texts.Quit) { Anchor = Anchor.TopRight, Position = new(-40, -40), Size = new(300, 72), Clicked = static () => App.Quit(fadeOut: true) },
        ];
    }
}
