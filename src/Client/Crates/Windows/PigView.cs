/*
 * Draws the piggy bank between heaps of gold and animates it: a fading wobble, a coin falling into
 * the slot, and the break with its burst of gold. Build fetches the model and keeps its helmet,
 * coin and slot position, so it has to run before the members that move them. The animations ask
 * for a wobble by setting _wobble, which OnFrame turns into the angle of the pig. Breaking ends
 * with Renew, which builds a fresh model; _isSmashed stays set until then, so that OnEnabled can
 * catch up on a break that was cut short.
 */
using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>3D model of the piggy bank, which grows with its contents. Clicks make it grunt.</summary>
public sealed class PigView : Widget, IPointerClick
{
    private const float Yaw = 238;
    private const float Thinnest = 0.85f;
    private const float Fattest = 1.1f;

    /// <summary>
    /// The model lets the pointer through, so that a click on the pig reaches this widget and its
    /// OnPointerClick.
    /// </summary>
    private readonly ModelView _pig = new()
    {
        Anchor = Anchor.Fill, Margins = default, StandsBelow = true, Yaw = Yaw, Pitch = 5, StopsPointer = false,
    };
    private readonly Burst _gold = new(Icons.Get("gold"))
    {
        Sizes = new(40, 90), Speed = new(500, 1900), Slice = new(10, 170), Gravity = 1500, Life = 1.2f, Growth = 0.8f,
    };
    private SceneObject _helmet = null!;
    private SceneObject _coin = null!;
    private Vector3 _slot;
    private float _wobble;
    private bool _isSmashed;

    public PigView()
    {
        StopsPointer = true;
        // Glow and shadows on the ground.
        Children =
        [
            MakeSpot(new(60, -260), new(1700, 640), Look.Amber.Fade(0.6f)),
            .. MakeHeap(new(-130, 92), new(400, 170), 3), .. MakeHeap(new(400, 40), new(560, 230), 5),
            MakeSpot(new(40, -70), new(900, 170), Look.Night), _pig,
            .. MakeHeap(new(-190, -130), new(560, 240), 9), _gold,
        ];
    }

    /// <summary>How full the bank is, 0 to 1.</summary>
    public float Load
    {
        // A half-full bank gives 0.85 + 0.25 * 0.5 = 0.975, so even an empty pig keeps some girth.
        set => _pig.Fill = Maths.Lerp(Thinnest, Fattest, value);
    }

    /// <summary>A full pig's helmet is tilted.</summary>
    public bool IsFull
    {
        set
        {
            _helmet.LocalRotation = value ? Maths.Euler(-14, 0, 16) : Quaternion.Identity;
            Repaint();
        }
    }

    public void OnPointerClick(PointerEvent pointer) => Shake();

    /// <summary>Shakes the pig when it can't be opened yet.</summary>
    public void Shake()
    {
        _wobble = 0.5f;
        App.GarageAudio?.PlayPiggyGrunt();
    }

    /// <summary>Drops a coin into the slot.</summary>
    public void DropCoin() => StartRoutine(Drop());

    /// <summary>Breaks the pig; a new, empty one follows.</summary>
    public Routine Smash() => StartRoutine(Burst());

    protected override void Build()
    {
        var pig = Host.Current.Get<ModelKit>().MakePig();
        (_helmet, _coin) = (pig.Find("Helmet")!, pig.Find("Coin")!);
        // Drop adds its height to this fixed position and not to the coin's current one, so
        // overlapping drops can't shift the coin for good.
        _slot = _coin.LocalPosition;
        _pig.Model = pig;
    }

    /// <summary>Replaces a pig whose breaking was interrupted.</summary>
    protected override void OnEnabled()
    {
        if (_isSmashed)
            Renew();
        _isSmashed = false;
    }

    protected override void OnFrame()
    {
        if (_wobble <= 0 && _pig.Angle == 0)
            return;
        _wobble = MathF.Max(0, _wobble - Clock.UnscaledDelta);
        // The swing shrinks with the time left: a wobble of 0.5 starts with at most 4, one of 0.2
        // with at most 1.6. At zero the product is 0, so the pig ends upright and the check above
        // skips later frames.
        _pig.Angle = _wobble * 8 * MathF.Sin(_wobble * 60);
    }

    private static Image MakeSpot(Vector2 place, Vector2 size, Color color) => new(Icons.Get("glow"))
    {
        Anchor = Anchor.Bottom, Position = place, Size = size, Color = color, KeepsShape = false, StopsPointer = false,
    };

    private static Widget[] MakeHeap(Vector2 place, Vector2 size, int seed)
    {
        var heap = new ModelView
        {
            Anchor = Anchor.Bottom, Position = place, Size = size, StandsBelow = true, Pitch = 12, StopsPointer = false,
        };
        heap.Model = Host.Current.Get<ModelKit>().MakeGold(new(1, 0.9f), 0.62f, seed);
        // The shadow is derived from the heap: a size of 400 x 170 gives a spot of 480 x 102,
        // moved by (20, -34).
        return [MakeSpot(place - new Vector2(-20, size.Y * 0.2f), new(size.X * 1.2f, size.Y * 0.6f), Look.Night), heap];
    }

    private IEnumerator Drop()
    {
        // Falls for 1 / 2.4, or about 0.42 seconds. The offset is squared: halfway through, the
        // coin is 0.25 above the slot.
        for (var height = 1f; height > 0; height -= Clock.UnscaledDelta * 2.4f)
        {
            _coin.LocalPosition = _slot + new Vector3(0, height * height, 0);
            Repaint();
            yield return null;
        }
        _coin.LocalPosition = _slot;
        _wobble = 0.2f;
        Repaint();
    }

    private void Renew()
    {
        // Build brings a new model with helmet and coin in place, but _pig is the same view, so
        // what Burst changed on it has to be reset as well.
        Build();
        (_pig.Active, _pig.Scale, _pig.Position) = (true, 1, default);
    }

    private IEnumerator Burst()
    {
        _isSmashed = true;
        for (var passed = 0f; passed < 0.5f; passed += Clock.UnscaledDelta)
        {
            _helmet.LocalPosition += new Vector3(0, 5 * Clock.UnscaledDelta, 0);
            _pig.Scale = 1 + (0.12f * passed);
            // Set again in each frame, since OnFrame would otherwise run the wobble down before
            // the half second is over.
            _wobble = 0.3f;
            Repaint();
            yield return null;
        }
        App.GarageAudio?.PlayPiggyReward();
        _gold.Play(60);
        FlyingGain.Show(_pig, Icons.Get("gold"), 16);
        _pig.Active = false;
        yield return Wait.Seconds(1.2f);

        // Keeps clear of the numbers on the left.
        Renew();
        // The window doesn't set the load once the bank is opened, so the new pig is emptied here.
        Load = 0;
        for (var way = 1f; way > 0; way -= Clock.UnscaledDelta)
        {
            // The new pig comes in from 1300 to the right within a second. 22 radians are about
            // seven half waves, which makes seven hops that start and end near the ground.
            _pig.Position = new(1300 * way, 22 * MathF.Abs(MathF.Sin(way * 22)));
            yield return null;
        }
        (_pig.Position, _isSmashed) = (default, false);
    }
}
