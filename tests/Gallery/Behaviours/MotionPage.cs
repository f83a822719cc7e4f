/*
 * Fills a grid with one cell per animation component, each kept going without input. Make adds the
 * grid to the scene and then calls the local Show for each component. Show creates a cell with a
 * star and a caption, attaches it to the grid, and hands both to a callback that adds the
 * component. Some components are restarted through OnFinish or driven by a timer on the cell,
 * while others rely on their own loop settings.
 */
using System.Numerics;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Behaviours;

/// <summary>All widget animations in a loop, and other automatic changes.</summary>
public sealed class MotionPage : GalleryPage
{
    public override string Name => "behaviours/motion";

    public override float ShotAfter => 0.7f;

    public override void Make(Scene scene)
    {
        // Fifteen cells in five columns make three rows, 1,796 by 888 with the gaps. Check a
        // further row or another cell size against the room inside the margins.
        var grid = new GridLayout { Anchor = Anchor.Fill, Margins = new(60), CellSize = new(340, 280), Spacing = new(24, 24), Columns = 5 };
        scene.Add(new Canvas { Children = [new Panel(new PanelStyle(Look.Steel)) { Anchor = Anchor.Fill }, grid] });

        Show("LerpPosition", (cell, star) =>
        {
            var (from, to) = (Point(cell, -110, -40), Point(cell, 110, 60));
            var lerp = new LerpPosition { From = from, To = to, Target = star.Object, Curve = Curve.Ease(0, 1, 1) };
            // Swapping the ends before the restart sends the star back the way it came, so it
            // shuttles between the two points.
            lerp.OnFinish = () =>
            {
                (lerp.From, lerp.To) = (lerp.To, lerp.From);
                lerp.StartLerp();
            };
            // The start waits for a later tick, so it does not run while the page is still being
            // built.
            cell.Object.Add(lerp).After(0, lerp.StartLerp);
        });
        Show("LerpPositionAndScale", (cell, star) =>
        {
            var lerp = new LerpPositionAndScale
            {
                PositionFrom = Point(cell, -110, 0), PositionTo = Point(cell, 110, 0), ScaleTo = new(0.3f), Target = star.Object,
            };
            // Restarts with the same ends, so unlike in the cell before, the star jumps back to
            // the left for each run.
            lerp.OnFinish = lerp.StartLerp;
            cell.Object.Add(lerp).After(0, lerp.StartLerp);
        });
        Show(
            "LerpScale",
            (cell, star) => cell.Object.Add(new LerpScale
            {
                LerpOnStart = true, ScaleFrom = Vector3.Zero, Target = star.Object, ScaleCurve = Curve.Smooth((0, 0), (0.6f, 1), (1, 1)),
            }));
        Show("ScaleLerpAnim", (_, star) => star.Object.Add(new ScaleLerpAnim { From = new(0.7f), AutoStart = true, Loop = true }));
        // Takes plain offsets, so no marker widgets are needed. The repeat comes from the curve,
        // which PingPong runs forwards and then back.
        Show(
            "LerpPositionNoTransform",
            (_, star) => star.Object.Add(new LerpPositionNoTransform
            {
                StartPosition = new(-100, 0, 0), EndPosition = new(100, 0, 0),
                Curve = new Curve { Keys = Curve.Ease(0, 1, 1).Keys, Repeat = Curve.RepeatMode.PingPong },
            }));
        Show(
            "ColorLerpAnim",
            (_, star) => star.Object.Add(new ColorLerpAnim
            {
                To = Look.Bad, Curve = new Curve { Keys = Curve.Ease(0, 1, 0.6f).Keys, Repeat = Curve.RepeatMode.PingPong },
            }));
        Show("RotateLerpAnimator", (_, star) => star.Object.Add(new RotateLerpAnimator { Angle = 15 }));
        Show("LoopLerpScale", (_, star) => star.Object.Add(new LoopLerpScale { Target = star.Object, MinScale = 0.8f, MaxScale = 1.15f }));
        Show("FadeInOnEnable", (_, star) =>
        {
            var fade = new FadeInOnEnable { Time = 0.8f };
            // Starts as true because the component begins by fading in. The first finish flips it
            // to false and fades out, the next flips it back and fades in.
            var shown = true;
            fade.OnFinish = () =>
            {
                shown = !shown;
                (shown ? (Action)fade.FadeIn : fade.FadeOut)();
            };
            star.Object.Add(fade);
        });
        Show("OutlineBlink", (_, star) =>
        {
            star.Object.Add(new OutlineEffect());
            star.Object.Add(new OutlineBlink { Time = 20 });
        });
        Show("ChildrenAlphaModifier", (cell, _) =>
        {
            var modifier = cell.Object.Add(new ChildrenAlphaModifier());
            // The sine keeps the alpha between 0.2 and 1, and the factor 3 gives a cycle of about
            // 2.1 seconds.
            cell.Every(0, 0.02f, () => modifier.Modify(0.6f + (0.4f * MathF.Sin((float)cell.Host.Clock.Time * 3))));
        });
        Show("LightButton", (_, star) =>
        {
            // Brightness rises from 0.4 to 1 in 0.3 seconds and is back at 0.4 by 1.2. Equal ends
            // let the loop run without a jump.
            var light = new AnimationClip("light002") { Loops = true };
            light.Add(
                Curve.Smooth((0, 0.4f), (0.3f, 1), (1.2f, 0.4f)), bright => star.Color = Color.Lerp(Color.Black, Color.White, bright));
            star.Object.Add(new AnimationPlayer()).Clips.Add(light);
            // Added last, when the player already holds the clip.
            star.Object.Add(new LightButton());
        });
        Show("ObjectiveCheckBox", (cell, star) =>
        {
            star.Active = false;
            Image[] marks =
            [
                .. Enumerable.Range(-1, 3).Select(i => new Image(Icons.Get("selected")) { Size = new(64, 64), Position = new(i * 84, 0) }),
            ];
            cell.Children = marks;
            var row = cell.Object.Add(new ObjectiveCheckBox(marks));
            // Runs at 0.4, 1.0 and 1.6 seconds and so on, so the screenshot at 0.7 falls after the
            // first call.
            cell.Every(0.4f, 0.6f, row.Complete);
        });
        Show("RandomChildrenEnabler", (cell, star) =>
        {
            star.Active = false;
            var some = new Widget
            {
                Children = [.. new[] { "shield", "missions", "fuel" }.Select(icon => new Image(Icons.Get(icon)) { Size = new(120, 120) })],
            };
            some.Components.Add(new RandomChildrenEnabler { ExclusiveChance = 1 });
            cell.Children = [some];
        });
        Show("TemporaryActivation", (cell, star) =>
        {
            star.Object.Add(new TemporaryActivation());
            // The timer sits on the cell, which stays active while the star is off, and brings the
            // star back for the component to act on again.
            cell.Every(2, 2, () => star.Active = true);
        });

        void Show(string name, Action<Widget, Image> move)
        {
            var star = new Image(Icons.Get("missions")) { Size = new(120, 120) };
            var cell = new Panel(Look.Plate)
            {
                Children = [star, new Label(name, Look.Small) { Anchor = Anchor.Bottom, Position = new(0, 14) }],
            };
            // The cell joins the grid before move runs, so callbacks work on an object that is
            // already in the scene and can read its clock. The order of the Show calls is the
            // order of the cells.
            grid.Object.AddChild(cell.Object);
            move(cell, star);
        }

        static SceneObject Point(Widget cell, float x, float y)
        {
            // An empty widget serves as a marker. As a child of the cell it keeps its offset
            // wherever the grid puts the cell.
            var point = new Widget { Position = new(x, y) };
            cell.Object.AddChild(point.Object);
            return point.Object;
        }
    }
}
