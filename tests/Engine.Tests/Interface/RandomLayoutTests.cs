/*
 * Builds random widget trees, changes them at random and checks that the cached layout and
 * painting match a fresh computation. For each seed, Make supplies eight widgets below the canvas
 * and Change alters one of them at a time. The result is read, all the caches are dropped, and the
 * result is read again. Each change works on the tree that the former ones left, so stale state
 * can also come from a combination of changes.
 */
using System.Numerics;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Interface;

/// <summary>Sizes, positions and triangles are cached until something that they depend on changes. After random changes they must equal
/// those of a layout from scratch.</summary>
public sealed class RandomLayoutTests
{
    [Fact]
    public void NoChangeLeavesAnythingStale()
    {
        for (ulong seed = 0; seed < 150; seed++)
        {
            // The seed determines the tree and all changes, so the seed in a failure message is
            // enough to replay it. Adding or removing a draw gives each seed another course.
            var random = new RandomSource(seed);
            using var player = new Player(1280, 720);
            var widgets = new List<Widget> { player.Canvas };
            for (var i = 0; i < 8; i++)
            {
                var made = Make(random);
                // The parent comes from the widgets already in the list, so each new one hangs
                // below the canvas, directly or not.
                widgets[random.Range(0, widgets.Count)].Object.AddChild(made.Object);
                widgets.Add(made);
            }
            for (var i = 0; i < 20; i++)
            {
                var change = random.Range(0, 18);
                // The changed widget is never the canvas at index 0, but the second one, a
                // possible new parent, can be.
                Change(change, widgets[random.Range(1, 9)], widgets[random.Range(0, 9)], random);
                player.Step(2);
                // Read copies into arrays, so the second layout can't alter the first reading.
                var (places, painted) = Read();
                // All widgets are invalidated, not just those near the change; otherwise a missed
                // dependency would be stale in both readings and go unnoticed.
                foreach (var widget in widgets)
                    widget.Placement.ContentChanged();
                foreach (var widget in widgets)
                    widget.Placement.Invalidate();
                player.Step(2);
                var (freshPlaces, freshlyPainted) = Read();
                Assert.True(
                    places.Zip(freshPlaces).All(p => Vector4.Distance(p.First, p.Second) < 0.1f),
                    $"Seed {seed}: change {change} left a stale layout");
                // Vertices must agree exactly and in order, while places may differ by rounding.
                Assert.True(painted.SequenceEqual(freshlyPainted), $"Seed {seed}: change {change} was not painted");
            }

            (Vector4[], Engine.Interface.Painting.PaintVertex[]) Read() => (
                [.. widgets.Where(w => w.ActiveInScene)
                    .Select(w => new Vector4(w.Object.Position.X, w.Object.Position.Y, w.Rect.Width, w.Rect.Height))],
                player.Display.Paintings[0].Vertices.ToArray());
        }
    }

    private static Widget Make(RandomSource random)
    {
        // Rolls 6 and 7 both give a Panel.
        Widget made = random.Range(0, 8) switch
        {
            0 => new VerticalLayout { Spacing = 5 },
            1 => new HorizontalLayout { Padding = new(5) },
            2 => new GridLayout { CellSize = new(50, 30) },
            3 => new Label("some text to show"),
            4 => new Gauge(),
            5 => new Button("Go"),
            _ => new Panel(),
        };
        if (random.Value < 0.5f)
            made.Size = new(random.Range(10, 500), random.Range(10, 500));
        return made;
    }

    private static void Change(int change, Widget one, Widget other, RandomSource random)
    {
        var amount = random.Range(10, 400);
        switch (change)
        {
            case 0: one.Size = new(amount, 80); break;
            case 1: one.Width = amount; break;
            case 2: one.Height = amount; break;
            case 3: one.Anchor = random.Value < 0.5f ? Anchor.Fill : Anchor.TopLeft; break;
            case 4: one.Pivot = new(random.Value); break;
            case 5: one.Margins = new(amount / 10, 3); break;
            case 6: one.Placement.FitWidth = !one.Placement.FitWidth; break;
            case 7: one.Placement.FitHeight = !one.Placement.FitHeight; break;
            case 8: one.IgnoresLayout = !one.IgnoresLayout; break;
            case 9: one.Grow = random.Range(0, 3); break;
            case 10: one.Active = !one.Active; break;
            case 11: one.Object.SiblingIndex = random.Range(0, 3); break;
            // Without the guard a widget could become a child of its own descendant. Where a guard
            // fails, here or for a Label below, the change does nothing.
            case 12 when !other.Object.IsWithin(one.Object): other.Object.AddChild(one.Object); break;
            // Amounts from 10 to 399 give scales from 0.05 to just under 2.
            case 13: one.Scale = amount / 200f; break;
            case 14: one.Alpha = random.Range(0, 3) / 2f; break;
            case 15: one.Interactable = !one.Interactable; break;
            case 16: one.Masks = !one.Masks; break;
            case 17 when one is Label label: label.Text = new string('x', amount / 10); break;
        }
    }
}
