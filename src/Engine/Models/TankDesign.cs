using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Models;

/// <summary>Appearance of a tank, as designers write it (content/data/models): dimensions in metres, and blocks. A file lists only what
/// differs from the defaults here. Hull, turret, tracks and gun are placed automatically: all values in the given ranges fit together.
/// Blocks make the tank unlike all others, and show its upgrades.
///
/// The silhouette tells role, tier and tank from 60 m away:
/// - scouts are flat and long-nosed: low hull, small turret far forward or back, thin gun, few large wheels, no skirts;
/// - all-rounders are balanced: sloped nose, turret in the middle, long gun;
/// - heavies are tall slabs: wide tracks, many wheels, skirts, big turret with a bustle, thick gun with a brake.
/// With each tier, length, width and height grow by about 5 %, the gun by more.</summary>
public sealed class TankDesign
{
    public string Name = "Tank";

    /// <summary>Main colour as #RRGGBB, muted. Two tanks of a tier never share a tone.</summary>
    public string Paint = "#6B7A54";

    /// <summary>Secondary colour, for fittings and a few plates.</summary>
    public string Trim = "#56633F";

    public HullDesign Hull = new();
    public TrackDesign Tracks = new();
    public TurretDesign Turret = new();
    public GunDesign Gun = new();

    /// <summary>Equipment on hull and turret that the tank has from the first day.</summary>
    public List<Fitting> Fittings = [];

    /// <summary>Standard equipment that the tank doesn't have.</summary>
    public List<Standard> Without = [];

    /// <summary>Number of upgrade levels that each part has.</summary>
    public int Levels = 3;

    /// <summary>What makes the tank unlike all others, and what its upgrades bring.</summary>
    public List<Block> Blocks = [];

    /// <summary>Positions of the exhausts' ends in metres, from the ground below the tank; null for two at the tail.</summary>
    public float[][]? Exhausts;

    /// <summary>The exhausts stand on the turret, and their positions count from its ring.</summary>
    public bool ExhaustsTurn;

    /// <summary>Flames flicker above the exhausts.</summary>
    public bool HasFlames;

    /// <summary>Asset type of design files; a missing file gives a default tank.</summary>
    public static AssetKind<TankDesign> Kind { get; } = new()
    {
        Folder = "data/models/",
        Endings = [".json"],
        Load = static (_, file) => Json.Read<TankDesign>(Json.Parse(file)),
        StandIn = static () => new TankDesign { Paint = "#B03A8C", Trim = "#802868" },
        LoadsApart = true,
    };

    /// <summary>Width, height and length of the tank's collider.</summary>
    [ForTests]
    public Vector3 BoxSize => new(Hull.Width, MathF.Max(1.5f, Hull.Height + (Turret.Height * 0.8f)) - 0.15f, Hull.Length);

    /// <summary>Centre of the turret ring.</summary>
    public Vector3 TurretPlace => new(0, Hull.Height, Turret.Place * Hull.Length);

    /// <summary>Distance from the tank's centre to the muzzle of a gun that points forward, in metres.</summary>
    public float Reach => TurretPlace.Z + Turret.Front + Gun.Length;

    public enum TurretForm
    {
        /// <summary>Low and many-sided, as on light or old tanks.</summary>
        Round,
        /// <summary>Sloped plates on all sides.</summary>
        Sloped,
        /// <summary>Arrow-shaped: long cheeks that meet at the gun.</summary>
        Wedge,
        /// <summary>Upright slabs with small chamfers.</summary>
        Box,
    }

    public enum MuzzleForm { Plain, Collar, Brake, DoubleBrake }

    /// <summary>Equipment that finds its own place on hull and turret.</summary>
    public enum Fitting
    {
        /// <summary>Head lamps on the front fenders.</summary>
        Lamps,
        /// <summary>A bin at the turret's back.</summary>
        Stowage,
        /// <summary>Smoke tubes on the turret's cheeks.</summary>
        SmokeTubes,
        /// <summary>A machine gun on the roof.</summary>
        RoofGun,
        /// <summary>A shovel and an axe on the deck.</summary>
        Tools,
        /// <summary>A tow cable and spare links on the tail.</summary>
        TowGear,
        /// <summary>Exhaust pipes at the tail.</summary>
        Pipes,
    }

    /// <summary>What every tank has unless its design says otherwise.</summary>
    public enum Standard
    {
        TailLamps,
        /// <summary>Plates over the tracks where the hull doesn't cover them.</summary>
        Fenders,
        /// <summary>The engine deck with its grilles.</summary>
        Deck,
        /// <summary>The driver's hatch, and the hook plate at the tail.</summary>
        Hatch,
        /// <summary>The hull above the tracks, with all that is on it: blocks take its place.</summary>
        UpperHull,
        /// <summary>The hull between the tracks.</summary>
        LowerHull,
        /// <summary>The shield around the gun's root.</summary>
        Mantlet,
    }

    /// <summary>A part with upgrades.</summary>
    public enum Part { Muzzle, Turret, Chassis, Engine, Track }

    /// <summary>A convex block on the hull or the turret: a box, a wedge, a drum, a plate, a cone.</summary>
    public sealed class Block
    {
        /// <summary>The part whose upgrades bring the block, or take it away; null when it is always there.</summary>
        public Part? Part;

        /// <summary>Levels of the part at which the block is there, both inclusive; 0 for a new tank.</summary>
        public int Level = 1;

        public int LastLevel = int.MaxValue;

        /// <summary>A fitting instead of a shape; all other values but the levels are ignored.</summary>
        public Fitting? Fitting;

        /// <summary>On the turret instead of the hull.</summary>
        public bool Turns;

        /// <summary>A second one stands mirrored on the other side.</summary>
        public bool IsPair;

        /// <summary>Middle of the foot: x, y and z in metres, from the ground below the tank or from the turret's ring.</summary>
        public float[] Place = [0, 0, 0];

        /// <summary>Width, height and length in metres.</summary>
        public float[] Size = [0.5f, 0.5f, 0.5f];

        /// <summary>The roof's width and length as shares of the foot's, and its shift forwards in metres.</summary>
        public float[] Roof = [1, 1, 0];

        /// <summary>Rotation in degrees.</summary>
        public float[] Turn = [0, 0, 0];

        /// <summary>4 for a rectangle, more for a round one.</summary>
        public int Sides = 4;

        /// <summary>Corners of a convex foot that is neither a rectangle nor round: x and z from its middle, as shares of the
        /// size.</summary>
        public float[][]? Outline;

        /// <summary>Colour as #RRGGBB, which patterns don't cover; null for the tank's paint. "Trim" is the secondary colour.</summary>
        public string? Paint;

        /// <summary>Width of the bevels in metres: 0 for none, large ones make a block look cast. Null for 2 cm on large blocks.</summary>
        public float? Bevel;

        /// <summary>The sides curve into the roof like a dome, without an edge: for cast steel, stones and sandbags. With 4 sides the foot
        /// is a rectangle with round corners. <see cref="Bevel"/> is ignored.</summary>
        public bool IsCast;

        /// <summary>The block glows in its colour, as a lamp that is lit.</summary>
        public bool IsLit;

        /// <summary>Part of a fan on the hull that turns as the tank drives. Its axis points forward, through the middle of all these
        /// blocks.</summary>
        public bool Spins;

        internal bool IsThere(TankBuild build, int levels) =>
            Part is not { } part || ((int)MathF.Round(build.Of(part) * levels) is var level && level >= Level && level <= LastLevel);
    }

    public sealed class HullDesign
    {
        /// <summary>3.4 (light scout) to 7.4 (heavy of tier 10).</summary>
        public float Length = 5.4f;

        /// <summary>Over the tracks: 2.1 to 4.</summary>
        public float Width = 3;

        /// <summary>From the ground to the deck: 1.0 to 2.1.</summary>
        public float Height = 1.45f;

        /// <summary>The sloped nose's share of the length: 0.12 (a wall) to 0.45 (a blade).</summary>
        public float Nose = 0.25f;

        /// <summary>Height of the nose's foremost edge, as a share of the hull's: 0.35 (wedge from below) to 0.8.</summary>
        public float NoseEdge = 0.55f;

        /// <summary>The sloped tail's share of the length.</summary>
        public float Tail = 0.12f;

        /// <summary>Inward slope of the upper sides: 0 (upright) to 0.3.</summary>
        public float SideSlope = 0.1f;

        /// <summary>Side plates over the wheels: 0 for none, 0.5 for half, 1 down to the axles.</summary>
        public float Skirts;

        /// <summary>A raised engine deck behind the turret, in metres: 0 to 0.3.</summary>
        public float EngineDeck = 0.08f;

        /// <summary>Width of the bevels in metres; 0.1 to 0.3 makes it look cast. Null for a welded hull's.</summary>
        public float? Bevel;
    }

    public sealed class TrackDesign
    {
        /// <summary>0.28 to 0.75.</summary>
        public float Width = 0.45f;

        /// <summary>Road wheels on each side: 4 to 8.</summary>
        public int Wheels = 6;

        /// <summary>0.2 to 0.42; reduced when the wheels don't fit.</summary>
        public float WheelRadius = 0.3f;

        /// <summary>From the ground to the upper run of the belt: 0.6 to 1.2.</summary>
        public float Height = 0.8f;

        /// <summary>Large wheels in two rows that overlap.</summary>
        public bool Overlaps;
    }

    public sealed class TurretDesign
    {
        public TurretForm Form = TurretForm.Sloped;

        /// <summary>1.2 to 3.6, bustle included.</summary>
        public float Length = 2.3f;

        /// <summary>1 to 2.9; may be a little wider than the space between the tracks.</summary>
        public float Width = 1.9f;

        /// <summary>0.45 to 1.1.</summary>
        public float Height = 0.7f;

        /// <summary>Position of the ring along the hull: -0.5 (far back) to 0.5 (far forward).</summary>
        public float Place = 0.05f;

        /// <summary>Share by which the roof is narrower than the base: 0.05 to 0.5.</summary>
        public float Slope = 0.25f;

        /// <summary>Share of the length that hangs over behind the ring: 0 to 0.45.</summary>
        public float Bustle = 0.2f;

        /// <summary>Commander's cupolas: 0 to 2.</summary>
        public int Cupolas = 1;

        /// <summary>Width of the bevels in metres; 0.1 to 0.3 makes it look cast. Null for a welded turret's.</summary>
        public float? Bevel;

        /// <summary>Distance of the front from the ring's centre.</summary>
        public float Front => Length * (0.5f - (Bustle / 2));
    }

    public sealed class GunDesign
    {
        /// <summary>From the turret's front to the muzzle: 1.2 to 4.6.</summary>
        public float Length = 2.6f;

        /// <summary>The barrel's outer radius: 0.045 to 0.16.</summary>
        public float Radius = 0.075f;

        /// <summary>1, or 2 side by side.</summary>
        public int Barrels = 1;

        public MuzzleForm Muzzle = MuzzleForm.Collar;

        /// <summary>A thicker sleeve in the barrel's middle.</summary>
        public bool Sleeve;

        /// <summary>Width of the shield around the barrel's root, as a share of the turret's: 0.2 to 0.7.</summary>
        public float Mantlet = 0.35f;
    }
}
