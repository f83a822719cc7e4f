/*
 * Puts the lifecycle of components under random stress. MakeTrouble adds an actor or changes an
 * existing one, and each actor may call it again from its own steps and coroutines, so changes
 * nest inside other changes. Actor.Step throws when a step comes out of order, and the test
 * compares the actors' own records with the state of the host. The random source, the list of
 * actors and the nesting depth are shared by all of this.
 */
using System.Collections;

namespace Duskroll.Engine.Tests;

/// <summary>Actors create, move, switch and destroy each other at random from within their own lifecycle steps and coroutines. Each must
/// still go through one complete lifecycle.</summary>
public sealed class LifeTests : HostTest
{
    private readonly List<Actor> _actors = [];
    private RandomSource _random = new(0);
    private int _depth;

    [Fact]
    public void EveryComponentLivesOneWholeLife()
    {
        for (ulong seed = 0; seed < 300; seed++)
        {
            _random = new RandomSource(seed);
            _actors.Clear();
            // The host must be disposed before the last check, which expects that this has ended
            // all lives.
            using (var host = new Host(Time))
            {
                host.Logged += (_, text) => Assert.Fail($"Seed {seed}: {text}");
                for (var i = 0; i < 100; i++)
                {
                    MakeTrouble();
                    // The host steps in one of four rounds, so several changes pile up between
                    // frames.
                    if (i % 4 != 0)
                        continue;
                    Time.Advance(0.03);
                    host.Step();
                    // This holds in both directions: an actor that should be on has been told so,
                    // and one that shouldn't be has been turned off.
                    Assert.True(
                        _actors.TrueForAll(a => a.IsOn == (a.Exists() && a.ActiveInScene && a.Enabled)),
                        $"Seed {seed}: a step is missing");
                    // Enabled plays no part here: a disabled component may keep its routines while
                    // its object is active.
                    Assert.True(
                        _actors.TrueForAll(a => a.RoutineCount == 0 || a.ActiveInScene),
                        $"Seed {seed}: a routine outlived its object");
                }
            }
            // An actor that was never created must not have an end either.
            Assert.True(
                _actors.TrueForAll(a => a is { IsOn: false, RoutineCount: 0 } && a.WasCreated == a.HasEnded),
                $"Seed {seed}: a life has no end");
        }
    }

    private void MakeTrouble()
    {
        // Calls enter at depths 0 to 3, so at most four are nested. Without a limit, actors could
        // set each other off endlessly.
        if (_depth > 3)
            return;
        _depth++;
        if (_actors.Count < 50 && (_actors.Count == 0 || _random.Value < 0.2f))
            Add();
        else
            Change(Pick(), Pick());
        _depth--;
    }

    private Actor Pick() => _actors[_random.Range(0, _actors.Count)];

    private void Add()
    {
        var actor = new Actor(() =>
        {
            if (_random.Value < 0.3f)
                MakeTrouble();
        });
        // The actor is listed before it gets a place, because placing it can run its steps, and
        // these may pick from the list. Pick can therefore return the new actor itself, which then
        // goes into the scene.
        _actors.Add(actor);
        if (Pick() is var parent && parent != actor && parent.Exists())
            parent.Object.AddChild(actor.Object);
        else
            Host.Current.Scenes.Current.Add(actor);
    }

    private void Change(Actor one, Actor other)
    {
        // Actors stay listed after their destruction, so changes also hit dead ones. If the guard
        // of case 8 fails, the default starts a routine instead.
        switch (_random.Range(0, 10))
        {
            case 0: one.Active = !one.Active; break;
            case 1: one.Enabled = !one.Enabled; break;
            case 2: one.Object.Destroy(); break;
            case 3: one.Object.DestroyNow(); break;
            case 4: one.Destroy(); break;
            case 5: one.Object.SetParent(null); break;
            case 6: one.Object.SiblingIndex = _random.Range(0, 4); break;
            case 7: one.StopRoutines(); break;
            case 8 when other.Object.Exists() && !other.Object.IsWithin(one.Object): one.Object.SetParent(other.Object); break;
            default: one.StartRoutine(one.Run()); break;
        }
    }

    private sealed class Actor(Action act) : Component
    {
        public bool WasCreated { get; private set; }

        public bool IsOn { get; private set; }

        public bool HasEnded { get; private set; }

        public int RoutineCount { get; private set; }

        /// <summary>
        /// The count rises at the first advance, not when Run is called. The finally block needs
        /// the enumerator to be disposed, so a routine that is dropped without that stays counted.
        /// </summary>
        public IEnumerator Run()
        {
            RoutineCount++;
            try
            {
                while (true)
                {
                    yield return null;
                    act();
                }
            }
            finally
            {
                RoutineCount--;
                act();
            }
        }

        protected override void OnCreated() => Step(!WasCreated, () => WasCreated = true);

        protected override void OnEnabled() => Step(WasCreated && !IsOn && !HasEnded, () => IsOn = true);

        protected override void OnStart() => Step(IsOn);

        protected override void OnFrame() => Step(IsOn);

        protected override void OnDisabled() => Step(IsOn, () => IsOn = false);

        protected override void OnDestroyed() => Step(WasCreated && !IsOn && !HasEnded, () => HasEnded = true);

        /// <summary>
        /// The change is recorded before act, since act may trigger the next step of the same
        /// actor. If OnEnabled leads to its own disabling, OnDisabled must already find IsOn true.
        /// </summary>
        private void Step(bool isInOrder, Action? change = null)
        {
            if (!isInOrder)
                throw new InvalidOperationException("This step is out of order");
            change?.Invoke();
            act();
        }
    }
}
