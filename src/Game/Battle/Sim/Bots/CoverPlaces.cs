using Duskroll.Engine.Navigation;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.Sim.Bots;

/// <summary>Positions on the loaded map next to obstacles that stop shells. Bots move between them.</summary>
internal sealed class CoverPlaces(Host host)
{
    /// <summary>Number of directions that are checked for cover.</summary>
    private const int Directions = 16;

    /// <summary>Maximum distance of cover in metres. There must be free ground behind it, so that the map's edge doesn't count.</summary>
    private const float Reach = 8;
    private static readonly float[] _beyond = [10, 14, 18, 22, 26];

    /// <summary>Limits for the number of covered directions: fewer is a tree, more is a dead end.</summary>
    private const int MinDirections = 2;
    private const int MaxDirections = 10;

    private const float Raster = 2;
    private const float Apart = 7;
    private const float GunHeight = 1.4f;

    private readonly PhysicsWorld _physics = host.Get<PhysicsWorld>();
    private readonly NavigationMap _ground = host.Get<NavigationMap>();
    private readonly List<Place> _places = [];
    private int _version = -1;

    /// <summary>Recomputed when walls have changed.</summary>
    public List<Place> All
    {
        get
        {
            if (_version != _ground.Version)
            {
                _version = _ground.Version;
                Find();
            }
            return _places;
        }
    }

    private void Find()
    {
        var free = new List<Vector3>();
        _ground.FindBesideWalls(_ground.Clearance + 2.5f, Raster, free);
        var found = free.Select(at => new Place(at, FindWalls(at))).Where(place => place.Covered is >= MinDirections and <= MaxDirections)
            .OrderByDescending(place => Math.Min(place.Covered, 4)).ThenBy(place => place.At.LengthSquared()).ToList();
        _places.Clear();
        foreach (var place in found)
        {
            if (!_places.Exists(other => Vector3.DistanceSquared(other.At, place.At) < Apart * Apart))
                _places.Add(place);
        }
    }

    /// <summary>Bit mask of the directions that are covered.</summary>
    private int FindWalls(Vector3 at)
    {
        var walls = 0;
        for (var i = 0; i < Directions; i++)
        {
            var way = Maths.Euler(0, i * 360f / Directions, 0).Rotate(Vector3.UnitZ);
            if (_physics.RayCast(at with { Y = GunHeight }, way, out _, Reach, Layers.Mask(Layers.Wall)) && HasOtherSide(at, way))
                walls |= 1 << i;
        }
        return walls;
    }

    private bool HasOtherSide(Vector3 at, Vector3 way)
    {
        foreach (var distance in _beyond)
        {
            if (_ground.AreJoined(at, at + (way * distance)))
                return true;
        }
        return false;
    }

    internal readonly record struct Place(Vector3 At, int Walls)
    {
        public int Covered => int.PopCount(Walls);

        /// <summary>True when there is cover in the direction of a point.</summary>
        public bool Hides(Vector3 from)
        {
            var way = from - At;
            var turn = MathF.Atan2(way.X, way.Z) / MathF.Tau * Directions;
            return (Walls & (1 << (((int)MathF.Round(turn) + Directions) % Directions))) != 0;
        }
    }
}
