using Duskroll.Engine.Assets;

namespace Duskroll.Engine.Models;

/// What a tank looks like, as designers write it (content/data/models): measures in metres, and what is mounted on it.
/// A file tells only what differs from the values here. The kit places every part by itself, so that any measures in
/// the given ranges fit together.
///
/// A silhouette tells role and tier from 60 m:
/// - scouts are flat and long-nosed: low hull, small turret far forward or back, thin gun, few large wheels, no skirts;
/// - all-rounders are balanced: sloped nose, turret in the middle, long gun;
/// - heavies are tall slabs: wide tracks, many wheels, skirts, big turret with a bustle, thick gun with a brake.
/// From tier to tier length, width and height grow by about 5 %, the gun by more, and fittings are added.
public sealed class TankDesign
{
    public string Name = "Tank";

    /// The colour of the steel as #RRGGBB: muted green-grey, a little different for each family.
    public string Paint = "#6B7A54";

    /// The second colour, for fittings and a few plates.
    public string Trim = "#56633F";

    public HullDesign Hull = new();
    public TrackDesign Tracks = new();
    public TurretDesign Turret = new();
    public GunDesign Gun = new();

    /// What is mounted on hull and turret; each kind once. Higher tiers carry more.
    public List<Fitting> Fittings = [];

    /// How the asset store reads designs; a missing one becomes a plain tank.
    public static AssetKind<TankDesign> Kind { get; } = new()
    {
        Folder = "data/models/",
        Endings = [".json"],
        Load = static (_, file) => Json.Read<TankDesign>(Json.Parse(file)),
        StandIn = static () => new TankDesign { Paint = "#B03A8C", Trim = "#802868" },
        LoadsApart = true,
    };

    /// The width, height and length of its body.
    public Vector3 BoxSize => new(Hull.Width, MathF.Max(1.5f, Hull.Height + (Turret.Height * 0.8f)) - 0.15f, Hull.Length);

    /// The middle of the turret's ring.
    public Vector3 TurretPlace => new(0, Hull.Height, Turret.Place * Hull.Length);

    public enum TurretForm
    {
        /// A low many-sided pot, as on light or old tanks.
        Round,
        /// Sloped plates on all sides.
        Sloped,
        /// An arrow head: long cheeks that meet at the gun.
        Wedge,
        /// Upright slabs with small chamfers.
        Box,
    }

    public enum MuzzleForm { Plain, Collar, Brake, DoubleBrake }

    public enum Fitting
    {
        /// A bin at the turret's back.
        Stowage,
        /// A basket rail around the turret's back.
        Basket,
        /// Two fuel drums across the tail.
        Drums,
        Antenna,
        TwinAntennas,
        /// Head lamps on the front fenders.
        Lamps,
        Searchlight,
        /// Smoke tubes on the turret's cheeks.
        SmokeTubes,
        /// A machine gun on the roof.
        RoofGun,
        /// Spare track links on the nose.
        SpareLinks,
        /// Bolted extra plates on nose and cheeks.
        ExtraPlates,
        /// Rows of armour blocks on nose and turret.
        ArmourBlocks,
        /// A rolled tarpaulin and boxes on the engine deck.
        Cargo,
        /// Thick upright exhaust stacks in place of flat ones.
        Stacks,
        /// Tow cables along the sides.
        Cables,
        /// A periscope head high on the roof.
        Optics,
    }

    public sealed class HullDesign
    {
        /// 3.4 (light scout) to 7.4 (heavy of tier 10).
        public float Length = 5.4f;

        /// Over the tracks: 2.1 to 4.
        public float Width = 3;

        /// From the ground to the deck: 1.0 to 2.1.
        public float Height = 1.45f;

        /// How much of the length the sloped nose takes: 0.12 (a wall) to 0.45 (a blade).
        public float Nose = 0.25f;

        /// How high the nose's foremost edge lies, as a part of the height: 0.35 (wedge from below) to 0.8.
        public float NoseEdge = 0.55f;

        /// How much of the length the sloped tail takes.
        public float Tail = 0.12f;

        /// How far the upper sides lean inwards: 0 (upright) to 0.3.
        public float SideSlope = 0.1f;

        /// Side plates over the wheels: 0 for none, 0.5 for half, 1 down to the axles.
        public float Skirts;

        /// A raised engine deck behind the turret, in metres: 0 to 0.3.
        public float EngineDeck = 0.08f;
    }

    public sealed class TrackDesign
    {
        /// 0.28 to 0.75.
        public float Width = 0.45f;

        /// Road wheels on each side: 4 to 8.
        public int Wheels = 6;

        /// 0.2 to 0.42; they are drawn smaller when so many don't fit.
        public float WheelRadius = 0.3f;

        /// From the ground to the upper run of the belt: 0.6 to 1.2.
        public float Height = 0.8f;
    }

    public sealed class TurretDesign
    {
        public TurretForm Form = TurretForm.Sloped;

        /// 1.2 to 3.6, bustle included.
        public float Length = 2.3f;

        /// 1 to 2.9; it may be a little wider than the space between the tracks.
        public float Width = 1.9f;

        /// 0.45 to 1.1.
        public float Height = 0.7f;

        /// Where its ring sits along the hull: -0.5 (far back) to 0.5 (far forward).
        public float Place = 0.05f;

        /// How much narrower the roof is than the foot: 0.05 to 0.5.
        public float Slope = 0.25f;

        /// How much of its length hangs over behind the ring: 0 to 0.45.
        public float Bustle = 0.2f;

        /// Commander's cupolas: 0 to 2.
        public int Cupolas = 1;
    }

    public sealed class GunDesign
    {
        /// From the turret's front to the muzzle: 1.2 to 4.6.
        public float Length = 2.6f;

        /// The barrel's outer radius: 0.045 to 0.16.
        public float Radius = 0.075f;

        /// 1, or 2 side by side.
        public int Barrels = 1;

        public MuzzleForm Muzzle = MuzzleForm.Collar;

        /// A thicker sleeve in the barrel's middle.
        public bool Sleeve;

        /// The shield around the barrel's root, as a part of the turret's width: 0.2 to 0.7.
        public float Mantlet = 0.35f;
    }
}
