/*
 * Builds the widgets of the result screen, which the Show method of this class fills and
 * activates. Build leaves the screen inactive, with an empty _resultBoard into which Show hangs
 * the score table. Activating the screen plays the Come clip, so the entrance needs no call of its
 * own. The main button reads Continue at the click, so the callback can be set after Build.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

public sealed partial class MachResultScreen
{
    private static readonly TextStyle _message =
        Look.Title with { Size = 96, Weight = 900, Spacing = 10, Outline = 3, OutlineColor = Look.Night, Align = TextAlign.Centre };
    private static readonly TextStyle _numbers = Look.Heading with { Size = 64, Weight = 900 };

    private Label _finalMessage = null!;
    private Label _alliesScore = null!;
    private Label _enemiesScore = null!;
    private Label _chestTip = null!;
    private Widget _teamScorePanel = null!;
    private Widget _resultBoard = null!;

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Active = false;
        StopsPointer = true;
        Widget card;
        // The heading starts as BattleOver and keeps that text without teams, since Show replaces
        // it only for teams. The score labels are pivoted at their inner edges, 36 from the
        // centre, so longer numbers grow outwards.
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.35f), Look.Night.Fade(0.75f))) { Anchor = Anchor.Fill, Margins = new(-200) },
            _finalMessage = new Label(Texts.BattleOver, _message)
            {
                Anchor = Anchor.Top, Position = new(0, -70), Wraps = false, Shrinks = false,
            },
            _teamScorePanel = new Widget
            {
                Anchor = Anchor.Top, Position = new(0, -240), Children =
                [
                    _alliesScore = new Label(_numbers with { Color = Look.Ally }) { Pivot = new(1, 0.5f), Position = new(-36, 0) },
                    new Label(":", _numbers with { Color = Look.Muted }),
                    _enemiesScore = new Label(_numbers with { Color = Look.Enemy }) { Pivot = new(0, 0.5f), Position = new(36, 0) },
                ],
            },
            card = new Panel(Look.Plate)
            {
                Size = new(1240, 530), Position = new(0, -60),
                Children = [_resultBoard = new Widget { Anchor = Anchor.Fill, Margins = new(32, 24, 32, 24) }],
            },
            _chestTip = new Label(Look.Body) { Anchor = Anchor.Bottom, Position = new(0, 150) },
            new MainButton(Texts.Continue) { Clicked = () => Continue?.Invoke(), ReadTime = 1 },
        ];
        // The heading shrinks from 2.2 to 1 within 0.28 seconds, while the card stays invisible
        // for 0.25 and is opaque at 0.6, so the result is seen before the scores.
        Components.Add(new AnimationPlayer
        {
            PlaysWhenEnabled = true,
            Clips =
            {
                new("Come")
                {
                    { Curve.Smooth((0, 2.2f), (0.16f, 0.95f), (0.28f, 1)), zoom => _finalMessage.Placement.Zoom = zoom },
                    { Curve.Smooth((0, 0), (0.25f, 0), (0.6f, 1)), alpha => card.Alpha = alpha },
                    { Curve.Ease(0, 1, 0.2f), alpha => Alpha = alpha },
                },
            },
        });
    }
}
