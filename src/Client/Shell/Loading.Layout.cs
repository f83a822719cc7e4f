using Duskroll.Battle.View.Hud;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;

namespace Duskroll.Shell;

public sealed partial class Loading
{
    private DuskScene _dusk = null!;
    private Widget _battle = null!;
    private Image _ground = null!;
    private Label _mode = null!;
    private Label _place = null!;
    private Label _goal = null!;
    private LoadingRoad _road = null!;
    private Widget _words = null!;
    private Panel _iconPlate = null!;
    private Image _icon = null!;
    private Label _tip = null!;
    private ControlRow[] _controls = null!;

    protected override void Build()
    {
        (Anchor, StopsPointer) = (Anchor.Fill, true);
        Components.Add(_dissolve);
        _controls = ControlRow.OfTank(Device.IsPhone)[..2];
        Children =
        [
            new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600) },
            _dusk = new DuskScene(),
            _battle = new Widget
            {
                Anchor = Anchor.Fill, Children =
                [
                    _ground = new Image { Size = new(2240, 1260), KeepsShape = false, StopsPointer = false },
                    new Image(new("dusk/stage") { PointsAhead = true })
                    {
                        KeepsShape = false, Size = new(2600, 1300), Alpha = 0.7f, StopsPointer = false,
                    },
                    new Panel(new PanelStyle(Look.Night.Fade(0), Look.Night.Fade(0.9f)))
                    {
                        Size = new(4000, 500), Position = new(0, -350), StopsPointer = false,
                    },
                    new Panel(new PanelStyle(Look.Night)) { Size = new(4000, 600), Position = new(0, -900), StopsPointer = false },
                    _mode = new Label(Look.Caption with { Size = 30, Weight = 800, Color = Look.AmberLight })
                    {
                        Anchor = Anchor.TopLeft, Position = new(82, -108), Wraps = false,
                    },
                    new VerticalLayout
                    {
                        Anchor = Anchor.TopLeft, Position = new(80, -160), Width = 860, Spacing = 20, Stretch = false,
                        Align = Anchor.TopLeft, Children =
                        [
                            _place = new Label(Look.Title with { Size = 144, Weight = 900, Spacing = 0, LineHeight = 1.04f })
                            {
                                Width = 860,
                            }, _goal = new Label(Look.Strong with { Size = 27 }) { Width = 860 },
                        ],
                    },
                    _road = new LoadingRoad { Anchor = Anchor.BottomEdge, Margins = new(80, 0, 80, 202), Height = 300 },
                    _words = new HorizontalLayout
                    {
                        Anchor = Anchor.BottomLeft, Position = new(80, 46), Height = 104, Spacing = 28, Align = Anchor.Left,
                        Stretch = false, Children =
                        [
                            _iconPlate = new Panel(Look.Icon.Panel)
                            {
                                Size = new(104),
                                Children = [_icon = new Image { Anchor = Anchor.Fill, Margins = new(16), StopsPointer = false }],
                            },
                            new VerticalLayout
                            {
                                Spacing = 6, Align = Anchor.Left, Children =
                                [
                                    new Label(Texts.GoodToKnow, Look.Caption with { Size = 19, Weight = 800, Color = Look.AmberLight }),
                                    _tip = new Label(Look.Strong with { Size = 31 }) { Wraps = false },
                                ],
                            },
                            .. _controls,
                        ],
                    },
                ],
            },
        ];
        foreach (var row in _controls)
            row.Width = 760;
        Arrange();
    }

    /// <summary>On the way home there is no battle to tell of: the same tank in the same dusk as at the start.</summary>
    private void Arrange() => (_battle.Active, _dusk.Object.Active) = (_goingToBattle, !_goingToBattle);

    private void ShowTip(LoadingMessageData? tip)
    {
        _words.Active = tip != null;
        if (tip == null)
            return;
        var row = tip.Mode switch
        {
            LoadingMessageData.ExhibitionMode.Control => _controls[0],
            LoadingMessageData.ExhibitionMode.Drag => _controls[1],
            _ => null,
        };
        foreach (var control in _controls)
            control.Active = control == row;
        _tip.Object.Parent!.Active = row == null;
        (_tip.Text, _icon.Picture) = (tip.Message, tip.Icon);
        _iconPlate.Active = row == null && tip.Icon != null;
    }
}
