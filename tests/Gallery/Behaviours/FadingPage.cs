/*
 * Shows three boxes, each with an AlphaAnimator set up for another phase: being enabled, staying
 * there, or being disabled. The local Show builds the box and its caption and returns the
 * animator, and timers on two of the animators trigger their phase again.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Behaviours;

/// <summary>Materials that fade in, pulsate, and fade out and in.</summary>
public sealed class FadingPage : GalleryPage
{
    public override string Name => "behaviours/fading";

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 5, -18), new(0, 2, 0), 40);
        var appearing = Show(-6, "Appears", new AlphaAnimator { WhenEnabled = { Enable = true, Alpha1 = 0, Speed = 0.5f } });
        // Off and on within one call, so the box is enabled afresh and its fade starts again every
        // 3 seconds.
        appearing.Every(3, 3, () =>
        {
            appearing.Active = false;
            appearing.Active = true;
        });
        // The curve ends at the value it starts with, so the pulse can repeat without a jump.
        Show(
            0, "Breathes",
            new AlphaAnimator
            {
                WhileThere = { Enable = true, Alpha1 = 0.3f, Curve = Engine.Animation.Curve.Smooth((0, 0), (0.5f, 1), (1, 0)) },
            });
        var leaving = Show(6, "Leaves", new AlphaAnimator { WhenDisabled = { Enable = true, Alpha2 = 0, Speed = 0.5f } });
        // It must be active again before Disable, or there would be nothing left to fade out.
        leaving.Every(0.1f, 3, () =>
        {
            leaving.Active = true;
            leaving.Disable();
        });

        AlphaAnimator Show(float x, string name, AlphaAnimator animator)
        {
            var ball = scene.Add(new MeshRenderer(
                new MeshBuilder().Box(3, 3, 3).ToMesh("Box"), new Material(Shader.Clear) { Color = Look.Ally.Fade(0.8f) }));
            ball.Object.Position = new(x, 2, 0);
            // The caption's offset is the world position times 90: x = -6 gives -540, which keeps
            // it near its box.
            scene.Add(new Canvas { Children = [new Label(name, Look.Heading) { Anchor = Anchor.Bottom, Position = new(x * 90, 120) }] });
            return ball.Object.Add(animator);
        }
    }
}
