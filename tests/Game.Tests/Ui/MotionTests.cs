/*
 * Checks small animation components for scale, fade, angle, colour and material by stepping frames
 * and reading the value they drive. The finish callbacks write to a log that is new for each test,
 * so its length tells how often a motion has ended. Most tests look at a value shortly before and
 * after a turning point, or check that the animated object gets its own values back.
 */
using System.Numerics;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Interface;
using Duskroll.Ui.Unused;

namespace Duskroll.Tests.Ui;

public sealed class MotionTests : IDisposable
{
    private readonly Player _player = new();
    private readonly List<string> _log = [];

    public void Dispose() => _player.Dispose();

    [Fact]
    public void ATimedMotionGoesOneStepBeyondItsEndAndThenTellsIt()
    {
        var widget = _player.Show(new Widget());
        var motion =
            widget.Object.Add(new ScaleLerpAnim { From = Vector3.Zero, To = Vector3.One, Time = 1, OnFinish = () => _log.Add("finished") });
        _player.Step(1, 0.25);
        motion.StartLerp();
        // StartLerp applies the current frame's quarter second at once, before the next step.
        Assert.Equal(0.25f, widget.Scale);
        var scales = new List<float>();
        while (_log.Count == 0)
        {
            _player.Step(1, 0.25);
            scales.Add(widget.Scale);
        }
        // The end is reached at 1, held for one more step, and reported on the step after that.
        Assert.Equal([0.5f, 0.75f, 1, 1, 1], scales);
        motion.StartLerp();
        widget.Active = false;
        _player.Step(10, 0.25);
        // Switching the widget off cancels the motion: it never reports its end.
        Assert.Single(_log);
        (motion.AutoStart, motion.Loop) = (true, true);
        widget.Active = true;
        _player.Step(15, 0.25);
        // A round takes five steps of a quarter second, so 15 steps add three endings to the
        // first.
        Assert.Equal(4, _log.Count);
    }

    [Fact]
    public void AFadeEndsAtOneAndGoesBothWays()
    {
        var image = new Image { Color = new(1, 0, 0, 0.8f) };
        var fade = new FadeInOnEnable { Time = 1, OnFinish = () => _log.Add("finished") };
        image.Components.Add(fade);
        _player.Show(image);
        Assert.True(image.Color.A < 0.1f);
        _player.Step(60);
        // The fade ends at the image's own alpha of 0.8, not at full opacity.
        Assert.Equal(new(1, 0, 0, 0.8f), image.Color);
        fade.FadeOut();
        _player.Step(60);
        Assert.Equal(Color.Clear, image.Color);
        Assert.Equal(2, _log.Count);
    }

    [Fact]
    public void AWiggleLeavesItsObjectAsItWas()
    {
        var widget = _player.Show(new Widget { Angle = 10 });
        var wiggle = widget.Object.Add(new RotateLerpAnimator());
        _player.Step(4);
        Assert.NotEqual(10, widget.Angle, 1);
        wiggle.Enabled = false;
        Assert.Equal(10, widget.Angle, 3);
    }

    [Fact]
    public void ABreathStartsHalfWayAndTurnsAtBothEnds()
    {
        var widget = _player.Show(new Widget());
        widget.Object.Add(new LoopLerpScale { Target = widget.Object });
        _player.Step(25);
        // The upper end comes after 25 frames and the lower one 50 frames later. A full way thus
        // takes 50, so the motion began in the middle.
        Assert.Equal(1.5f, widget.Scale, 2);
        _player.Step(50);
        Assert.Equal(0.5f, widget.Scale, 2);
    }

    [Fact]
    public void AFlashSwitchesItselfOffAtTheEndOfItsCurve()
    {
        var image = new Image();
        // The curve ends at 0.5 seconds, which is 25 frames: the image is still active after 23
        // and off after 26.
        image.Components.Add(new ColorLerpAnim { To = Look.Bad, ResetWhenFinished = true, Curve = Curve.Linear((0, 0), (0.5f, 1)) });
        _player.Show(image);
        _player.Step(23);
        Assert.True(image.Active);
        _player.Step(3);
        Assert.False(image.Active);
        image.Active = true;
        _player.Step();
        // A high green value shows that the flash starts again from the image's own colour, not
        // from where it ended.
        Assert.True(image.Active && image.Color.G > 0.9f);
    }

    [Fact]
    public void MaterialsFadeBeforeTheirObjectGoes()
    {
        var shared = new Material(Shader.Clear) { Color = new(1, 1, 1, 0.5f) };
        var renderer = new MeshRenderer { Material = shared };
        var fader = renderer.Object.Add(new AlphaAnimator { WhenDisabled = { Enable = true, Alpha1 = 1, Alpha2 = 0 } });
        _player.Host.Scenes.Current.Add(renderer);
        _player.Step(5);
        Assert.Equal(0.5f, renderer.Material!.Color.A);
        // Starts the fade and leaves the object active until it is over.
        fader.Disable();
        _player.Step(25);
        // The fade multiplies the material's own alpha: half way, 0.5 * 0.5 = 0.25.
        Assert.InRange(renderer.Material.Color.A, 0.2f, 0.3f);
        // The renderer fades a material of its own, so others that use the shared one don't
        // change.
        Assert.Equal(0.5f, shared.Color.A);
        _player.Step(30);
        Assert.False(renderer.Active);
        // The alpha is restored once the object is off, so that it isn't invisible when shown
        // again.
        Assert.Equal(0.5f, renderer.Material.Color.A);
    }
}
