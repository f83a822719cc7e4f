/*
 * Builds a layered picture whose change from sunset to night hangs on one number, _darkness, from
 * 0 to 1. IsNight only sets the target: OnFrame moves _darkness towards it, and Light derives the
 * sun's position and the layers' opacity and activity from it. The tank is loaded by a coroutine
 * once the widget is enabled and is coloured as a silhouette. The nested aerial widget repaints
 * itself from the clock while it is visible.
 */
using System.Collections;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Models;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shell;

/// <summary>The title picture: a 3D tank in front of the sunset. At night its aerial blinks and sends out waves.</summary>
public sealed class DuskScene : Widget
{
    /// <summary>Height of the horizon, measured from the centre of the screen.</summary>
    public const float Horizon = -201;

    /// <summary>Asset id of the tank shown.</summary>
    public const string Sign = "bramble-mk-ii";

    /// <summary>Placement of the sky above the horizon; wider than the screen.</summary>
    internal static readonly (Anchor Anchor, Vector2 Size, Vector2 Pivot) Sky = (
        new(new Vector2(0, 0.5f), new Vector2(1, 0.5f)), new(680, 1008), new(0.5f, 0));

    private const float SunHeight = 350;
    private const float TimeToSet = 1;

    private static readonly Color _silhouette = new(0x0B0B09);

    private readonly Image _night = new(new("dusk/night")) { KeepsShape = false };

    /// <summary>Continues the night sky above its picture on portrait screens.</summary>
    private readonly Panel _nightAbove = new(new PanelStyle(new Color(0x0A0E14))) { Anchor = Anchor.Fill };
    private readonly WorldMapConection _lights = new() { Size = new(1900, 520), Pivot = new(0.5f, 0), Position = new(0, Horizon + 210) };
    private readonly Image _sun = new(new("dusk/sun")) { Size = new(2 * SunHeight, SunHeight), Pivot = new(0.5f, 0) };
    private readonly Image _glow = new(new("dusk/ground")) { KeepsShape = false };
    private readonly Image _beam = new(new("dusk/beam")) { Size = new(640, 180), Pivot = new(0, 0.59f), Position = new(250, -100) };
    private readonly ModelView _tank = new()
    {
        Size = new(676, 500), Pivot = new(0.5f, 0), Yaw = 90, Pitch = 0, Position = new(8, Horizon), StandsBelow = true,
    };
    /// <summary>
    /// The position is a fixed offset, not derived from the model: when _tank is moved, turned or
    /// resized, this has to be adjusted too.
    /// </summary>
    private readonly AerialCall _aerial = new() { Position = new(-111, 166), Size = new(200, 200) };
    private float _darkness;

    /// <summary>True once the sun shall set, which takes a second.</summary>
    public bool IsNight { get; set; }

    protected override void Build()
    {
        (Anchor, KeepsSides) = (Anchor.Fill, true);
        // Later children cover earlier ones. The ground panel has to follow the sun, which sets by
        // sliding down behind it, and the glow has to follow the ground that it lies on.
        Children =
        [
            new Panel(new PanelStyle(new Color(0x161C28))) { Anchor = Anchor.Fill }, _nightAbove,
            Above(new Image(new("dusk/sky")) { KeepsShape = false }), Above(_night), _lights, _sun, _beam, _tank, _aerial,
            new Panel(new PanelStyle(new(0x0F141A), new(0x0E131C)))
            {
                Size = new(4000, 3000), Pivot = new(0.5f, 1), Position = new(0, Horizon),
            },
            _glow,
        ];
        (_glow.Size, _glow.Pivot, _glow.Position) = (new(1920, 336), new(0.5f, 1), new(0, Horizon));
        // OnFrame skips Light while the darkness doesn't change, so the initial state has to be
        // applied here.
        Light();
    }

    protected override void OnEnabled()
    {
        // Enabling the widget again keeps a tank that is already loaded.
        if (_tank.Model == null)
            StartRoutine(ShowTank(isFirstPicture: Clock.Frame <= 1));
    }

    protected override void OnFrame()
    {
        var darkness = Maths.MoveTowards(_darkness, IsNight ? 1 : 0, Clock.UnscaledDelta / TimeToSet);
        // The comparison is exact because MoveTowards ends on the target itself. A change of
        // IsNight halfway turns back from the current darkness without a jump.
        if (darkness == _darkness)
            return;
        _darkness = darkness;
        Light();
    }

    /// <summary>
    /// Changes the given picture and returns it. Day and night sky share this placement, so they
    /// coincide during the crossfade.
    /// </summary>
    private static Image Above(Image picture)
    {
        ((picture.Anchor, picture.Size, picture.Pivot), picture.Position) = (Sky, new(0, Horizon));
        return picture;
    }

    /// <summary>Loads the tank after the first frame, which doesn't wait for it.</summary>
    private IEnumerator ShowTank(bool isFirstPicture)
    {
        if (isFirstPicture)
        {
            yield return Wait.EndOfFrame;
            yield return null;
        }
        var tank = _tank.Show(Host.Get<AssetStore>().Load<TankDesign>(Sign));
        foreach (var material in (ReadOnlySpan<Material>)[tank.BodyMaterial, tank.TrackMaterial, tank.PlainMaterial])
        {
            material.Color = _silhouette;
            material.SetFloat("_Gloss", 0);
        }
    }

    private void Light()
    {
        // Smooth start and end: a darkness of 0.25 gives 0.16, 0.5 gives 0.5. The glow falls to
        // 0.15 and never vanishes.
        var eased = _darkness * _darkness * (3 - (2 * _darkness));
        (_night.Alpha, _nightAbove.Alpha, _lights.Alpha, _glow.Alpha, _beam.Alpha, _aerial.Alpha) =
            (eased, eased, eased, 1 - (0.85f * eased), eased, eased);
        // The pivot is the sun's lower edge: it rests on the horizon by day, and at full darkness
        // the sun lies its whole height below.
        _sun.Position = new(0, Horizon - (SunHeight * eased));
        (_sun.Active, _night.Active, _lights.Active, _beam.Active, _aerial.Active) =
            (_darkness < 1, _darkness > 0, _darkness > 0, _darkness > 0, _darkness > 0);
    }

    /// <summary>A red light at the tip of the aerial that emits a wave each second.</summary>
    private sealed class AerialCall : Widget
    {
        private const int Waves = 3;

        private static readonly PanelStyle _lamp = new(new(0xFF8A80)) { Radius = 8 };

        protected override void OnFrame()
        {
            // The animation depends on the clock alone, so each frame has to request its own
            // painting.
            if (Alpha > 0)
                Repaint();
        }

        protected override void Paint(Painter painter)
        {
            var phase = (float)(Clock.UnscaledTime % 1);
            var tip = Rect.Centre;
            var shine = 1 - phase;
            // Five discs with radii from 40 down to 8 overlap, which makes the light strongest in
            // the middle. They fade out over each second, while the lamp painted over them stays
            // constant.
            for (var halo = 5; halo > 0; halo--)
                painter.Panel(
                    new(tip.X - (8 * halo), tip.Y - (8 * halo), 16 * halo, 16 * halo),
                    _lamp with { Radius = 8 * halo },
                    Look.Bad.Fade(0.16f * shine));
            painter.Panel(new(tip.X - 7, tip.Y - 7, 14, 14), _lamp);
            for (var wave = 0; wave < Waves; wave++)
            {
                // Wave n, counted from 0, peaks at phase (n + 1) / 4, so the waves light up from
                // the inside outwards. At phase 0.5 the strengths are 0.6, 1 and 0.6; the
                // weakening with distance then makes them 0.6, 0.72 and 0.26.
                var strength = Maths.Clamp01(1.6f - MathF.Abs((phase * (Waves + 1)) - wave - 1));
                painter.Arc(tip, 56 + (34 * wave), 7, -44, 44, Look.Bad.Fade(strength * (1 - (0.28f * wave))));
            }
        }
    }
}
