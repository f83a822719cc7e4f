using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// What is seen while a scene is made: the game's name, and on the way into a battle where it is fought and what for.
public sealed class Loading : Widget
{
    private Image _map = null!;
    private Widget _battle = null!;
    private Label _place = null!;
    private Label _mode = null!;
    private Label _goal = null!;
    private Logo _logo = null!;

    /// From now on it announces this battle.
    public void ShowBattle(PlayData play, MapSceneData map)
    {
        _map.Picture = map.BlurredThumbnail;
        (_place.Text, _mode.Text, _goal.Text) = (map.Name, play.Mode.Title, play.Mode.Goal);
        SetBattle(true);
    }

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        StopsPointer = true;
        Children =
        [
            new Panel(new PanelStyle(new(0x2A2733), Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _map = new Image { Anchor = Anchor.Fill, Margins = new(-600, -200), KeepsShape = false, Color = new(0x9A9A9A), StopsPointer = false, Active = false },
            _logo = new Logo(),
            _battle = new Widget
            {
                Anchor = Anchor.BottomLeft, Position = new(90, 90), Size = new(1200, 220), Active = false, Children =
                [
                    _mode = new Label(Look.Caption with { Size = 26, Color = Look.Amber }) { Anchor = Anchor.TopLeft },
                    _place = new Label(Look.Title with { Size = 84, Weight = 900, Spacing = 6 }) { Anchor = Anchor.TopLeft, Position = new(0, -36) },
                    _goal = new Label(Look.Strong) { Anchor = Anchor.TopLeft, Position = new(0, -146) },
                ],
            },
        ];
    }

    /// The next change may lead elsewhere.
    protected override void OnDisabled() => SetBattle(false);

    private void SetBattle(bool isKnown) => (_map.Active, _battle.Active, _logo.Active) = (isKnown, isKnown, !isKnown);
}
