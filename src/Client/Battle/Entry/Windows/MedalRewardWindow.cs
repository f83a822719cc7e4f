/*
 * Covers the screen with a dark panel and rays, and shows a medal's picture and title above a
 * button that closes the window. Build creates the icon and the title label, and Setup fills them,
 * so Setup has to come after Build. The animation runs when the window is enabled and calls
 * PlaySound by itself.
 */
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Shows a medal that the player has earned for the first time.</summary>
public sealed class MedalRewardWindow : Window
{
    private Image _icon = null!;
    private Label _title = null!;

    /// <summary>
    /// Both fields are null until Build has run.
    /// </summary>
    public void Setup(MedalData medal) => (_icon.Picture, _title.Text) = (medal.Sprite, medal.Title);

    public void Disable() => Back();

    public void PlaySound() => App.GarageAudio?.PlayeMedalRewardSound();

    protected override void Build()
    {
        (StopsPointer, CoversGround) = (true, true);
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.95f))) { Anchor = Anchor.Fill, Margins = new(-400) },
            new Rays { Position = new(0, 90), Size = new(4000) },
            new Label(Texts.NewMedal, Look.Title with { Size = 72, Weight = 900, Color = Look.Gold, Align = TextAlign.Centre })
            {
                Anchor = Anchor.Top, Position = new(0, -90), Wraps = false,
            },
            _icon = new Image { Position = new(0, 90), Size = new(420), StopsPointer = false },
            _title = new Label(Look.Title with { Size = 50, Weight = 900, Align = TextAlign.Centre })
            {
                Position = new(0, -190), Wraps = false,
            },
            new MainButton(Texts.Continue) { IsInMiddle = true, Clicked = Disable },
        ];
        // The icon starts at zoom 2.6, dips to 0.92 at 0.2 and settles at 1 at 0.32. The sound at
        // 0.16 comes just before the icon is at its smallest.
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Come") { { Curve.Smooth((0, 2.6f), (0.2f, 0.92f), (0.32f, 1)), zoom => _icon.Zoom = zoom }, { 0.16f, PlaySound } },
            },
        });
    }
}
