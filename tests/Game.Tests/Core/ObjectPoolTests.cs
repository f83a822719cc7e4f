/*
 * Checks that the object pool hands out copies of a template, takes them back and resets them, at
 * once or after a delay. The tests use a Shell component that counts its starts and resets, which
 * shows whether a copy was new or used again. Delayed returns, repeated starts and the switching
 * of colliders happen in Process, so the Frame overload here runs an engine frame and then the
 * pool. The last test covers the pool that belongs to a scene and processes itself with the
 * ordinary frames.
 */
using Duskroll.Core.Unused.Pools;
using Duskroll.Engine.Physics;

namespace Duskroll.Tests.Core;

public sealed class ObjectPoolTests : RunTest
{
    /// <summary>
    /// The function runs for each copy that has to be made, so an object seen again must have come
    /// from the pool.
    /// </summary>
    private readonly Template _shell = new("shell", () => new Shell().Object);

    [Fact]
    public void CopiesAreMadeAheadAndUsedAgain()
    {
        var pool = new ObjectPool();
        pool.PreparePool([new(_shell, 3)]);
        var copies = Enumerable.Range(0, 3).Select(_ => pool.Instantiate<Shell>(_shell)!).ToArray();
        // Three were prepared and three taken, so none is left. The count of three in the scene
        // shows that no further copy was made.
        Assert.False(pool.Contains(_shell));
        Assert.Equal(3, Host.Scenes.FindAll<Shell>(inactive: true).Count);
        Assert.All(copies, c => Assert.Equal((1, true), (c.Resets, c.ActiveInScene)));

        pool.DestroyImmediate(copies[1].Object);
        Assert.False(copies[1].ActiveInScene);
        // A second return would put one object into the pool twice and so hand it to two holders;
        // it must throw instead.
        Assert.Throws<InvalidOperationException>(() => pool.DestroyImmediate(copies[1].Object));
        var again = pool.Instantiate(_shell, new Vector3(1, 2, 3), Quaternion.Identity);
        Assert.Same(copies[1].Object, again);
        Assert.Equal(new Vector3(1, 2, 3), again.Position);
        // The pool is empty again, so this one has to be made on demand.
        Assert.NotSame(again, pool.Instantiate(_shell));
    }

    [Fact]
    public void AUsedCopyStartsAgainButANewOneOnlyOnce()
    {
        var pool = new ObjectPool();
        pool.PreparePool(_shell, 1);
        var copy = pool.Instantiate<Shell>(_shell)!;
        Frame(pool);
        // The second frame gives a doubled start the time to show itself.
        Frame(pool);
        Assert.Equal(1, copy.Starts);
        pool.DestroyImmediate(copy.Object);
        // The engine starts a component once in its life, so for a used copy the pool has to call
        // for the start again; it follows in the next frame.
        pool.Instantiate(_shell);
        Frame(pool);
        Assert.Equal(2, copy.Starts);
    }

    [Fact]
    public void ACopyComesBackWhenItsTimeIsUp()
    {
        var pool = new ObjectPool();
        var now = pool.Instantiate(_shell);
        var later = pool.Instantiate(_shell);
        var gone = pool.Instantiate(_shell);
        var foreign = Host.Scenes.Current.Add(new SceneObject());
        // Without a delay the return still waits for the next Process, which is why the copy is
        // active below.
        pool.Destroy(now);
        pool.Destroy(gone, 0.1f);
        // An object that the pool did not make is destroyed for good when its time is up.
        pool.Destroy(foreign, 0.1f);
        pool.Destroy(later, 0.5f);
        // Destroyed by someone else while its delay runs, so the pool must cope with an entry
        // whose object is gone.
        gone.DestroyNow();
        Assert.True(now.Active);
        Frame(pool, 0.2);
        Assert.False(now.Active || foreign.Exists());
        // Now 0.4 s have passed, less than the 0.5 asked for; the next step brings 0.6.
        Frame(pool, 0.2);
        Assert.True(later.Active);
        Frame(pool, 0.2);
        Assert.False(later.Active);
    }

    [Fact]
    public void ADelayEndsWithTheHolderWhoSetIt()
    {
        var pool = new ObjectPool();
        var copy = pool.Instantiate(_shell);
        pool.Destroy(copy, 0.1f);
        pool.DestroyImmediate(copy);
        // The new holder gets the same object within the 0.1 s. The old delay must be forgotten,
        // or it would take the copy away from them.
        Assert.Same(copy, pool.Instantiate(_shell));
        Frame(pool, 0.2);
        Assert.True(copy.Active);
    }

    [Fact]
    public void CollidersAreSwitchedAFewAtATime()
    {
        var pool = new ObjectPool(useCollidersQueues: true);
        var wreck = new Template("wreck", () =>
        {
            var made = new SceneObject();
            for (var i = 0; i < 5; i++)
                made.AddChild(new BoxCollider().Object);
            return made;
        });
        var copy = pool.Instantiate(wreck);
        pool.Destroy(copy);
        // Two colliders are switched in each step, so five take three steps: 3, 1 and 0 remain.
        // The copy goes inactive when they are done.
        Assert.Equal([3, 1, 0], Enumerable.Range(0, 3).Select(_ => Step()));
        Assert.False(copy.Active);
        Assert.Same(copy, pool.Instantiate(wreck));
        Assert.Equal([2, 4, 5], Enumerable.Range(0, 3).Select(_ => Step()));

        pool.Destroy(copy);
        // The return is interrupted with three colliders still on. Taking the copy again right
        // after must switch on all five at once and drop the rest of the queue, or later steps
        // would switch some off.
        Assert.Equal(3, Step());
        pool.DestroyImmediate(copy);
        Assert.Same(copy, pool.Instantiate(wreck));
        Assert.Equal([5, 5, 5], Enumerable.Range(0, 3).Select(_ => Step()));
        Assert.True(copy.Active);

        int Step()
        {
            Frame(pool);
            // Inactive objects are included, since the copy is inactive once it has been returned.
            return copy.GetAllBelow<BoxCollider>(inactive: true).Count(c => c.Enabled);
        }
    }

    [Fact]
    public void ASpawnerTakesItsCopyFromThePoolOfItsScene()
    {
        var nest = new Template("nest", () => new TemplateSpawner { Template = _shell }.Object);
        Host.Scenes.Current.Add(new SceneObjectPool { InitialPool = { new(nest, 1) } });
        var pool = SceneObjectPool.Pool!;
        // Just the nest was asked for, but the pool also prepares what the spawner inside it will
        // need.
        Assert.True(pool.Contains(_shell));
        var copy = pool.Instantiate(nest);
        Frame();
        // The spawner took the prepared shell during the frame and placed it below the nest.
        Assert.False(pool.Contains(_shell));
        Assert.Same(copy, copy.GetBelow<Shell>()?.Object.Parent);

        pool.DestroyImmediate(copy);
        Frame();
        // Returning the nest gives back the shell it had taken as well, each to its own template.
        Assert.True(pool.Contains(_shell) && pool.Contains(nest));

        var out1 = pool.Instantiate(_shell);
        SceneObjectPool.Reset();
        Assert.Throws<ObjectDisposedException>(() => pool.Instantiate(nest));
        // After the reset no pool can take the copy back, so returning it destroys it.
        pool.Destroy(out1);
        Assert.False(out1.Exists());
    }

    private void Frame(ObjectPool pool, double seconds = 0.01)
    {
        // The frame comes first so that its time has passed when the pool looks for delays that
        // are over.
        Frame(seconds);
        pool.Process();
    }

    private sealed class Shell : Component, IPoolable
    {
        public int Starts { get; private set; }

        public int Resets { get; private set; }

        /// <summary>
        /// Required by the interface; the tests call the pool directly, so the value is ignored.
        /// </summary>
        public ObjectPool Pool
        {
            set { }
        }

        public void PoolReset(SceneObject original) => Resets++;

        protected override void OnStart() => Starts++;
    }
}
