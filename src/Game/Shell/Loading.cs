/*
 * Builds one screen with two faces, the logo and the announcement of a battle, and switches
 * between them. ShowBattle fills in the map's pictures and the play's texts and turns to the
 * battle, and hiding the screen turns back to the logo. ShowBattle is therefore needed again
 * before each battle's loading, and only works once Build has made the widgets.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;

namespace Duskroll.Shell;

/// What is seen while a scene is made: the game's name, and on the way into a battle where it is fought and what for.
public sealed class Loading : Widget, IBattleAnnouncer
{
    /// <summary>
    /// Chosen once, when the screen is made, by whether the device is a phone.
    /// </summary>
    private readonly ControlRow[] _controls = ControlRow.OfTank(Device.IsPhone);
    private Image _ground = null!;
    private Image _map = null!;
    private Widget _battle = null!;
    private Label _place = null!;
    private Label _mode = null!;
    private Label _goal = null!;
    private Logo _logo = null!;

    /// From now on it announces this battle.
    public void ShowBattle(PlayData play, MapSceneData map)
    {
        (_ground.Picture, _map.Picture) = (map.BlurredThumbnail, map.Thumbnail);
        (_place.Text, _mode.Text, _goal.Text) = (map.Name, play.Mode.Title, play.Mode.Goal);
        // Comes last, so that the battle's face is switched on with the new pictures and texts
        // already in it.
        SetBattle(true);
    }

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        // Keeps presses from what lies behind while the scene is made.
        StopsPointer = true;
        // In the block of 1640 the map's plate takes 820 from the left and the controls 700 from
        // the right, which leaves 120 between them.
        Children =
        [
            new Panel(new PanelStyle(new(0x2A2733), Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _ground = new Image { Anchor = Anchor.Fill, Margins = new(-600, -200), KeepsShape = false, Color = new(0x8A8A8A), StopsPointer = false, Active = false },
            _logo = new Logo(),
            _battle = new Widget
            {
                Size = new(1640, 700), Active = false, Children =
                [
                    _mode = new Label(Look.Caption with { Size = 26, Color = Look.Amber }) { Anchor = Anchor.TopLeft },
                    _place = new Label(Look.Title with { Size = 76, Weight = 900, Spacing = 4 }) { Anchor = Anchor.TopLeft, Position = new(0, -40), Size = new(1640, 92) },
                    _goal = new Label(Look.Strong) { Anchor = Anchor.TopLeft, Position = new(0, -146), Size = new(1640, 40) },
                    new Panel(Look.Plate)
                    {
                        Anchor = Anchor.BottomLeft, Size = new(820, 470), Children = [_map = new Image { Anchor = Anchor.Fill, Margins = new(5), StopsPointer = false }],
                    },
                    new VerticalLayout { Anchor = Anchor.BottomRight, Size = new(700, 250), Spacing = 14, Children = _controls },
                ],
            },
        ];
    }

    /// The next change may lead elsewhere.
    protected override void OnDisabled() => SetBattle(false);

    /// <summary>
    /// The logo is always the opposite of the other two. The plain panel isn't switched, so there
    /// is a backdrop on both faces.
    /// </summary>
    private void SetBattle(bool isKnown) => (_ground.Active, _battle.Active, _logo.Active) = (isKnown, isKnown, !isKnown);
}
