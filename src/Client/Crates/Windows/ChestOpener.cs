using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Animated 3D crate: it can fall, shake and open with light and sparks.</summary>
public sealed class ChestOpener : Widget, IPointerClick
{
    private const float RattleTime = 0.35f;
    private const float BounceTime = 0.16f;

    private const float FallHeight = 1100;
    private const float Gravity = 5200;
    private const float LidTime = 0.576f;
    private const float WidestLid = 100;

    private readonly Image _ground = new(Icons.Get("glow"))
    {
        Anchor = Anchor.BottomEdge, StopsPointer = false, Color = Look.Amber.Fade(0.3f), KeepsShape = false,
    };
    private readonly Burst _dust = MakeDust(1);
    private readonly ModelView _box = new()
    {
        Anchor = Anchor.Fill, Margins = default, StandsBelow = true, Yaw = 180, Pitch = 26, StopsPointer = false,
    };
    private readonly Image _light = new(Icons.Get("glow")) { StopsPointer = false, Color = Look.AmberLight, Alpha = 0 };
    private readonly Image _shine = new(Icons.Get("glow")) { StopsPointer = false, Color = new(0xFFE8BE), Alpha = 0, KeepsShape = false };
    private readonly Burst _sparks = new() { Slice = new(30, 150), Speed = new(500, 2100) };
    private SceneObject? _lid;
    private float _strength;
    private float _rattle;

    public ChestOpener() => Children = [_ground, _dust, _light, _box, _shine, _sparks];

    /// <summary>True when a crate is shown and has landed.</summary>
    public bool IsLanded { get; private set; }

    /// <summary>Opening of the lid, 0 to 1.</summary>
    public float Lid
    {
        get;
        set
        {
            field = value;
            _lid?.LocalRotation = Maths.Euler(-WidestLid * value, 0, 0);
            _light.Alpha = Maths.Clamp01(value * 3);
            // Light from the contents on the inside of the lid.
            _shine.Alpha = Maths.Clamp01((value * 2) - 1);
            Repaint();
        }
    }

    /// <summary>Opening of the lid at rest, 0 to 1, so that light comes out.</summary>
    public float Gap
    {
        get;
        set => Lid = field = value;
    }

    /// <summary>Strength of the shaking, 0 to 1.</summary>
    public float Shaking { get; set; }

    /// <summary>True when the player can rotate and shake the crate.</summary>
    public bool CanTurn
    {
        get => _box.CanTurn;
        set => _box.CanTurn = value;
    }

    /// <summary>Rotation in degrees; 180 shows the front with the lock.</summary>
    public float Yaw
    {
        get => _box.Yaw;
        set => _box.Yaw = value;
    }

    /// <summary>Camera angle from above, in degrees.</summary>
    public float Pitch
    {
        get => _box.Pitch;
        set => _box.Pitch = value;
    }

    /// <summary>Shows a closed crate; null removes it.</summary>
    public void Show(ChestData? chest)
    {
        _box.Model = chest == null ? null : Fill(Host.Get<ModelKit>(), chest);
        _box.KeepSize();
        _lid = _box.Model?.Find("Lid");
        (Gap, Shaking, IsLanded) = (0, 0, chest != null);
        _ground.Active = chest != null;
    }

    /// <summary>Lets a crate fall from above.</summary>
    public Routine Drop(ChestData chest)
    {
        Show(chest);
        return StartRoutine(Fall());
    }

    /// <summary>Creates the dust of a landing crate; 1 is its normal size.</summary>
    public static Burst MakeDust(float size) => new()
    {
        Anchor = Anchor.Bottom, Color = new(0xB9A48C, 0.5f), Speed = new Vector2(200, 900) * size, Slice = new(-12, 192),
        Gravity = -30, Drag = 4, Sizes = new Vector2(60, 150) * size, Growth = 2.2f, Life = 0.8f,
    };

    public Routine StartOpening(bool playAudio) => StartRoutine(Open(playAudio));

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!CanTurn)
            return;
        _rattle = RattleTime;
        App.GarageAudio?.PlayCrateRattle();
    }

    protected override void OnFrame()
    {
        if (!IsLanded)
            return;
        _rattle = MathF.Max(0, _rattle - Clock.UnscaledDelta);
        _strength = Maths.MoveTowards(_strength, _rattle > 0 ? 0.8f : Shaking, Clock.UnscaledDelta * 8);
        if (_strength == 0 && _box.Angle == 0)
            return;
        var time = (float)(Clock.UnscaledTime % 60);
        _box.Angle = _strength * 3.2f * MathF.Sin(time * 52);
        _box.Position = new(_strength * 5 * MathF.Sin(time * 71), _strength * 16 * MathF.Abs(MathF.Sin(time * 19)));
        // Opens the lid slightly while shaking.
        if (Lid < 0.1f)
            Lid = MathF.Max(Gap, _strength * 0.045f * MathF.Max(0, MathF.Sin(time * 19)));
    }

    protected override void OnResized()
    {
        (_ground.Margins, _ground.Height) = (new(-Width * 1.1f, 0, -Width * 1.1f, -Height * 0.18f), Height * 0.6f);
        _dust.Position = new(0, Height * 0.08f);
        (_light.Size, _light.Position) = (new(Width * 2.1f, Height * 1.7f), new(0, Height * 0.3f));
        (_shine.Size, _shine.Position) = (new(Width * 1.1f, Height * 0.9f), new(0, Height * 0.66f));
        _sparks.Position = _light.Position;
    }

    protected override void OnDisabled() => (_strength, _box.Angle, _box.Position) = (0, 0, default);

    private static SceneObject Fill(ModelKit kit, ChestData chest)
    {
        var crate = kit.MakeCrate(chest.Design);
        kit.FillWithSilver(crate);
        return crate;
    }

    private IEnumerator Fall()
    {
        IsLanded = false;
        var speed = 0f;
        for (var height = FallHeight; height > 0; height -= speed * Clock.UnscaledDelta)
        {
            _box.Position = new(0, height);
            speed += Gravity * Clock.UnscaledDelta;
            yield return null;
        }
        App.GarageAudio?.PlayCrateLanding();
        _dust.Play(26);
        // Bounces with random height and tilt.
        var (jump, tilt) = (Host.Random.Range(14f, 46f), Host.Random.Range(-7f, 7f));
        for (var passed = 0f; passed < BounceTime; passed += Clock.UnscaledDelta)
        {
            var arc = MathF.Sin(passed / BounceTime * MathF.PI);
            (_box.Position, _box.Angle) = (new(0, jump * arc), tilt * arc);
            yield return null;
        }
        (_box.Position, _box.Angle, IsLanded) = (default, 0, true);
    }

    /// <summary>Opens the lid, which swings too far and back.</summary>
    private IEnumerator Open(bool playAudio)
    {
        Shaking = _strength = 0;
        if (playAudio)
            App.GarageAudio?.PlayCrateOpening();
        _sparks.Play(70);
        for (var passed = 0f; passed < LidTime; passed += Clock.UnscaledDelta)
        {
            var part = passed / LidTime;
            Lid = 1 - (MathF.Exp(-6 * part) * MathF.Cos(part * 7.5f));
            yield return null;
        }
        Lid = 1;
    }
}
