/*
 * Checks which tank a spectator watches and how the camera gets to it. The constructor sets up a
 * battlefield with a camera, a spectator controller and four tanks in a row. The tests kill,
 * remove or revive tanks, call the controller and step the simulation, then compare the watched
 * tank by its index in the tank array.
 */
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Cameras;
using Duskroll.Engine.Drawing;

namespace Duskroll.Tests.Battle.View;

public sealed class SpectatorTests : IDisposable
{
    private readonly Battlefield _field = new();
    private readonly GameCamera _camera;
    private readonly SpectatorController _spectator;
    private readonly TankController[] _tanks;

    public SpectatorTests()
    {
        _camera = _field.Host.Scenes.Current.Add(new GameCamera { Components = { new Camera() } });
        _spectator = _field.Host.Scenes.Current.Add(new SpectatorController(_camera));
        _tanks = [.. Enumerable.Range(0, 4).Select(i => _field.Place(new(i * 12, 0, 0)))];
    }

    public void Dispose() => _field.Dispose();

    [Fact]
    public void OnlyLivingTanksAreWatched()
    {
        Kill(0, 3);
        _spectator.InitSpectator();
        Assert.Equal(1, Watched);
        _spectator.MoveToNext();
        Assert.Equal(2, Watched);
        // Tanks 0 and 3 are dead, so going on from 2 wraps round to 1, and going back from 1 wraps
        // round to 2.
        _spectator.MoveToNext();
        Assert.Equal(1, Watched);
        _spectator.MoveToPrev();
        Assert.Equal(2, Watched);
        Kill(1);
        _spectator.MoveToNext();
        Assert.Equal(2, Watched);
        _tanks[2].TurretAngle(60);
        _field.StepSeconds(3);
        Assert.Equal(60, _camera.Object.Angles.Y, 1f);
    }

    [Fact]
    public void ItGoesOnWhenTheTankIsGone()
    {
        _spectator.InitSpectator();
        Kill(0);
        // A killed tank stays in view for about two seconds: it is still watched after 1.9 s and
        // replaced by 2.2 s.
        _field.StepSeconds(1.9f);
        Assert.Equal(0, Watched);
        _field.StepSeconds(0.3f);
        Assert.Equal(1, Watched);

        // When the watched tank is removed, the camera switches at once.
        _field.Manager.SpawnedOnClient.Remove(_tanks[1]);
        _tanks[1].Object.Destroy();
        _field.Step(2);
        Assert.Equal(2, Watched);
        _spectator.StopSpectating();
        // Once spectating has stopped, moving on has no effect, so the index stays 2 although tank
        // 3 lives.
        _spectator.MoveToNext();
        Assert.Equal(2, Watched);
    }

    [Fact]
    public void ItWaitsForATankThatLives()
    {
        Kill(0, 1, 2, 3);
        _spectator.InitSpectator();
        _field.Step(3);
        Assert.Null(_spectator.CurrentSpectator);
        _tanks[2].Reset();
        // The controller isn't called again after the revival, so it has to find the living tank
        // by itself during a step.
        _field.Step();
        Assert.Equal(2, Watched);
    }

    /// <summary>The camera would otherwise show the next tank from any side, and swing around it.</summary>
    [Fact]
    public void ItBeginsBehindTheNextTank()
    {
        _spectator.InitSpectator();
        _field.Step(3);
        _tanks[1].TurretAngle(150);
        _field.StepSeconds(3);
        _spectator.MoveToNext();
        // One step leaves no time for a gradual turn: the camera must start at the turret's 150
        // degrees.
        _field.Step();
        Assert.Equal(150, _camera.Object.Angles.Y, 1f);
    }

    /// <summary>
    /// The index is -1 while nothing is watched.
    /// </summary>
    private int Watched => Array.IndexOf(_tanks, _spectator.CurrentSpectator);

    private void Kill(params int[] tanks)
    {
        foreach (var tank in tanks)
            _tanks[tank].Energy = 0;
    }
}
