/*
 * Keeps 10,000 routines waiting at the same time: Make adds a Sleepers component, which starts
 * them all in OnCreated, and a canvas with nothing but a heading.
 */
using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Gallery.Costs;

/// <summary>10,000 sleeping coroutines.</summary>
internal sealed class RoutinesPage : GalleryPage
{
    public override string Name => "benchmark/routines";

    public override void Make(Scene scene)
    {
        scene.Add(new Canvas { Children = [new Label("10,000 routines sleep", Look.Heading)] });
        scene.Add(new Sleepers());
    }

    private sealed class Sleepers : Component
    {
        protected override void OnCreated()
        {
            for (var i = 0; i < 10_000; i++)
                StartRoutine(Sleep());
        }

        private static IEnumerator Sleep()
        {
            // One day, so that none wakes up while the page is shown.
            yield return Wait.Seconds(86_400);
        }
    }
}
