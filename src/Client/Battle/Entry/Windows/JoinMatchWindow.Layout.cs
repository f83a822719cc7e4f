/*
 * Builds the widgets of the matchmaking screen and animates them frame by frame. Build fills the
 * fields; from then on the screen changes by switching Active on the groups for searching,
 * downloading, failure and departure, which share one window. ShowMates and ShowTank prepare a new
 * showing. Departure starts when Begin activates _arrival: OnFrame takes that as its signal to
 * drive the tank off and fade the posters other than the one at _cursor, while GrowingPicture
 * enlarges that poster's picture on its own timer.
 */
using Duskroll.Battle.View;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

public sealed partial class JoinMatchWindow
{
    /// <summary>
    /// Longer than GrowingPicture.GrowTime, so the tank is still moving when the picture already
    /// fills the window.
    /// </summary>
    private const float DriveOffTime = 0.9f;
    private const float DriveOffWay = 1500;

    private static readonly Color _glow = new(0xB86F43);
    private static readonly Color _ground = new(0x5B423B);
    private static readonly Color _near = new(0x25252A);
    private static readonly TextStyle _centred = Look.Strong with { Align = TextAlign.Centre, Shadow = new(0, 2) };

    private readonly RowList<MapListItem> _maps = new(
        () => new MapListItem(),
        new HorizontalLayout { Spacing = 20, Align = Anchor.Centre, Stretch = false });
    private readonly ModelView _tank = new()
    {
        Anchor = Anchor.Bottom, Size = new(720, 330), Position = new(0, 56), Yaw = 62, Pitch = 8, StandsBelow = true, GoesAhead = true,
        CastsShadow = true,
    };
    /// <summary>
    /// Filled in this order: the first mate stands on the left, the second on the right, the third
    /// above the first.
    /// </summary>
    private readonly SquadSlot[] _mates =
    [
        new() { Anchor = Anchor.BottomLeft, Position = new(72, 78) }, new() { Anchor = Anchor.BottomRight, Position = new(-72, 78) },
        new() { Anchor = Anchor.BottomLeft, Position = new(72, 210) },
    ];

    /// <summary>
    /// Assigned in Build and used without null checks, so Build has to run before anything shows or
    /// updates the window.
    /// </summary>
    private Label _title = null!;
    private Label _subtitle = null!;
    private Label _failure = null!;
    private Widget _join = null!;
    private Widget _download = null!;
    private MapListItem _wantedMap = null!;
    private GrowingPicture _arrival = null!;
    private Label _downloadStatus = null!;
    private Gauge _progressBar = null!;
    /// <summary>
    /// Progress of the drive from 0 to 1. At 1 OnFrame has nothing left to do until ShowTank resets
    /// it.
    /// </summary>
    private float _driven;

    protected override void Build()
    {
        StopsPointer = true;
        // Listed from back to front, so the growing picture covers the posters but not the tank,
        // the mates or the failure text. The background bands are stacked by bottom margin plus
        // height: 0 + 250 = 250, 250 + 140 = 390, 390 + 412 = 802, which overlaps the night panel
        // from 800 up. Changing one height means moving the bands above it. Neighbouring gradients
        // share a colour where they meet.
        Children =
        [
            new Panel(new PanelStyle(Look.Night)) { Anchor = Anchor.Fill, Margins = new(-600, -300, -600, 800) },
            new Panel(new PanelStyle(Look.Night, _glow)) { Anchor = Anchor.BottomEdge, Margins = new(-600, 0, -600, 390), Height = 412 },
            // The ground, which soon gets dark in front of the horizon.
            new Panel(new PanelStyle(_glow, _ground)) { Anchor = Anchor.BottomEdge, Margins = new(-600, 0, -600, 250), Height = 140 },
            new Panel(new PanelStyle(_ground, _near)) { Anchor = Anchor.BottomEdge, Margins = new(-600, 0, -600, 0), Height = 250 },
            new Panel(new PanelStyle(_near)) { Anchor = Anchor.BottomEdge, Margins = new(-600, 0, -600, -400), Height = 400 },
            _title = new Label(Look.Title with { Size = 52, Weight = 900, Spacing = 5, Align = TextAlign.Centre, Shadow = new(0, 3) })
            {
                Anchor = Anchor.Top, Position = new(0, -48), Wraps = false,
            },
            _subtitle = new Label(_centred) { Anchor = Anchor.Top, Position = new(0, -114), Wraps = false },
            new Searching { Anchor = Anchor.Top, Position = new(0, -160), Size = new(400, 6) },
            _join = new Widget { Anchor = Anchor.TopEdge, Margins = new(0, 190, 0, 0), Height = 520, Children = [FillParent(_maps)] },
            _download = new Widget
            {
                Anchor = Anchor.Top, Position = new(0, -210), Size = new(640, 750), Active = false, Children =
                [
                    _wantedMap = new MapListItem { Anchor = Anchor.Top },
                    _progressBar = new Gauge { Anchor = Anchor.TopEdge, Margins = new(0, 530, 0, 0), Height = 16 },
                    _downloadStatus = new Label(_centred) { Anchor = Anchor.Top, Position = new(0, -566), Wraps = false },
                    new Button(Ui.Texts.Cancel, Look.Plain)
                    {
                        Anchor = Anchor.Bottom, Size = new(320, 88),
                        Clicked = static () => App.ScreenManager?.StartBattle.CancelDownloadMap(),
                    },
                ],
            },
            _arrival = new GrowingPicture { Anchor = Anchor.Fill, Active = false },
            _tank,
            .. _mates,
            _failure = new Label(Look.Heading with { Size = 38, Align = TextAlign.Centre, Shadow = new(0, 3) })
            {
                Anchor = Anchor.Top, Position = new(0, -400), Size = new(1200, 110), Align = Anchor.Centre, Active = false,
            },
        ];
    }

    protected override void OnFrame()
    {
        if (!_arrival.Active || _driven >= 1)
            return;
        _driven = MathF.Min(1, _driven + (Clock.UnscaledDelta / DriveOffTime));
        // Squaring the progress makes the tank accelerate: after 0.45 s _driven is 0.5 and the
        // tank has moved 375 of 1500 units.
        _tank.Position = new(DriveOffWay * _driven * _driven, 56);
        for (var i = 0; i < _maps.Count; i++)
        {
            // The chosen poster stays opaque because the picture grows out of it. ListMaps sets
            // the others back to full alpha at the next showing.
            if (i != _cursor)
                _maps[i].Alpha = 1 - _driven;
        }
    }

    private static RowList<MapListItem> FillParent(RowList<MapListItem> maps)
    {
        maps.Anchor = Anchor.Fill;
        return maps;
    }

    /// <summary>Shows the other squad members beside the tank.</summary>
    private void ShowMates(Players.LocalProfile? player)
    {
        // Without a profile, squad or member list this is empty, which hides all slots and leaves
        // the plain mode title.
        var mates = player?.CurrentParty?.members?.FindAll(member => member.publicId != player.PublicId) ?? [];
        for (var i = 0; i < _mates.Length; i++)
        {
            _mates[i].Active = i < mates.Count;
            if (i < mates.Count)
                _mates[i].ShowOnTheWay(mates[i]);
        }
        // Adds one for the player, who was filtered out above: two mates fill two slots and give a
        // squad of 3.
        _subtitle.Text = mates.Count > 0 ? Texts.ModeOfSquad.GetLocalized(_mode?.Title ?? "", $"{mates.Count + 1}") : _mode?.Title ?? "";
    }

    /// <summary>
    /// Puts the tank back at its starting place and makes it visible again, since a departure moves
    /// it away and a download hides it.
    /// </summary>
    private void ShowTank()
    {
        (_driven, _tank.Position, _tank.Active) = (0, new(0, 56), true);
        _tank.ShowOwnTank();
    }

    /// <summary>Zooms a map's picture from its poster to the whole window.</summary>
    private sealed class GrowingPicture : Widget
    {
        public const float GrowTime = 0.7f;

        private Picture? _picture;
        private Rect _from;
        private float _time;

        public void Begin(MapListItem poster)
        {
            (_picture, _time, Active) = (poster.Picture, 0, true);
            // Start of the zoom. Paint interpolates from here to Rect, so both must be in the same
            // coordinates.
            _from = Placement.Locate(poster);
        }

        protected override void OnFrame()
        {
            _time += Clock.UnscaledDelta;
            Repaint();
        }

        protected override void Paint(Engine.Interface.Painting.Painter painter)
        {
            // A poster without a picture paints nothing here, yet the tank still drives off, as
            // that depends on Active alone.
            if (_picture == null)
                return;
            var part = MathF.Min(1, _time / GrowTime);
            // Eases in and out: a quarter of the time gives about 0.16 of the way, half gives 0.5.
            // The cut corners shrink to nothing over the same course.
            part *= part * (3 - (2 * part));
            painter.PictureInCut(
                Rect.Between(Vector2.Lerp(_from.Min, Rect.Min, part), Vector2.Lerp(_from.Max, Rect.Max, part)),
                Look.Cut * (1 - part), _picture, Color.White);
        }
    }

    /// <summary>Indeterminate progress bar: a light that runs back and forth.</summary>
    private sealed class Searching : Widget
    {
        private const float Part = 0.32f;
        private const float TurnsASecond = 0.55f;

        private static readonly PanelStyle _light = new(Look.Amber) { Radius = 3 };

        protected override void OnFrame() => Repaint();

        protected override void Paint(Engine.Interface.Painting.Painter painter)
        {
            painter.Panel(Rect, Look.Bar);
            // Runs from 0 to 1 and back within a turn, slowing at both ends; a turn takes about
            // 1.8 s. Taking the fraction of the turn before the cast keeps the cosine's argument
            // small however long the game runs.
            var way = 0.5f - (0.5f * MathF.Cos((float)(Clock.UnscaledTime * TurnsASecond % 1) * 2 * MathF.PI));
            // The light travels only the width it doesn't occupy itself: in a bar of 400 it is 128
            // wide and moves by up to 272, so it ends flush with the right edge.
            painter.Panel(new(Rect.X + (Rect.Width * (1 - Part) * way), Rect.Y, Rect.Width * Part, Rect.Height), _light);
        }
    }
}
