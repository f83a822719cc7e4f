/*
 * Checks the three kinds of managers of which a run has one each: made on demand, loaded from a
 * template, or placed in a scene. All are reached through a static Instance that belongs to the
 * entered host. The private classes at the end are the smallest managers of each kind, and Finder
 * asks for one while objects are being created.
 */
namespace Duskroll.Tests.Core;

public sealed class SingletonTests : RunTest
{
    [Fact]
    public void AManagerIsMadeOnceForEachRunAndSurvivesSceneLoads()
    {
        var made = Service.Instance;
        Assert.Same(made, Service.Instance);
        Assert.Equal(typeof(Service).FullName, made!.Name);
        // Another host is another run and gets its own manager, although the property is static.
        using (var other = new Host(new ManualTime()))
        using (other.Enter())
            Assert.NotSame(made, Service.Instance);

        Host.Scenes.Register("next", _ => { });
        Host.Scenes.Load("next");
        Host.Step();
        // The scene change takes effect in the step before, and the manager outlives it.
        Assert.Same(made, Service.Instance);

        made.Object.DestroyNow();
        Assert.False(Service.IsValid);
        Assert.NotSame(made, Service.Instance);
        Host.Quit();
        // Even after a reset, a run that is quitting makes no new manager.
        Service.Reset();
        Assert.Null(Service.Instance);
    }

    [Fact]
    public void ASecondManagerIsRefusedAndDoesNothing()
    {
        var first = Host.Scenes.Current.Add(new Placed());
        // IsValid does not search the scene. Only Instance finds the placed manager and remembers
        // it.
        Assert.False(Placed.IsValid);
        Assert.Same(first, Placed.Instance);
        var second = Host.Scenes.Current.Add(new Placed());
        Assert.True(first.Created);
        Assert.False(second.Created);
        Assert.Same(first, Placed.Instance);
    }

    [Fact]
    public void AManagerThatIsFoundBeforeItsOwnCreationIsNoDuplicate()
    {
        var item = new SceneObject("both");
        // Added before the manager, so that its OnCreated asks for Instance first. The manager is
        // then already known when its own creation comes, and must not take itself for a second
        // one.
        item.Add(new Finder());
        var placed = item.Add(new Placed());
        Host.Scenes.Current.Add(item);
        Assert.True(placed.Created);
    }

    [Fact]
    public void ALoadedManagerNeedsItsTemplate()
    {
        Assert.Null(Loaded.Instance);
        // The template is looked up by the full name of the type. The failed attempt before is not
        // remembered, so the next one succeeds.
        Host.Get<Templates>().Register(new Template(typeof(Loaded).FullName!, () => new Loaded().Object));
        Assert.NotNull(Loaded.Instance);
        Assert.Same(Host.Scenes.Lasting, Loaded.Instance.Object.Scene);
    }

    private sealed class Service : AutoCreateManager<Service>;

    private sealed class Loaded : AutoLoadManager<Loaded>;

    private sealed class Placed : Manager<Placed>
    {
        public bool Created { get; private set; }

        protected override void OnCreated()
        {
            base.OnCreated();
            // Set only if the creation gets this far, which it does not for a refused duplicate.
            Created = true;
        }
    }

    private sealed class Finder : Component
    {
        protected override void OnCreated() => _ = Placed.Instance;
    }
}
