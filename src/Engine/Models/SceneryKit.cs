/*
 * Turns the design of one map object into a mesh and colliders. The constructor does the whole
 * job: it seeds the random source, takes the size from the design and the colours from the design
 * or the table in Usual, sets up one mesh builder, chooses layer and fade mode, and then has Build
 * call the maker for the kind. The makers return nothing and work through the fields and
 * properties set up here, so a caller constructs the kit and then reads its properties. UsualSize
 * answers from the table without building anything.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;
using static Duskroll.Engine.Models.SceneryDesign;

namespace Duskroll.Engine.Models;

/// <summary>Builds the mesh and the colliders of one object on a map.</summary>
internal sealed partial class SceneryKit
{
    /// <summary>Tolerance of simplified meshes, in metres.</summary>
    private const float Hand = 0.09f;

    /// <summary>
    /// Static, so one set of fixed colours serves every kit, while paint and trim are worked out
    /// for each object.
    /// </summary>
    private static readonly Color _stone = new(0x8B8577);
    private static readonly Color _wood = new(0x6E5540);
    private static readonly Color _darkWood = new(0x4A3A2E);
    private static readonly Color _glass = new(0x2C3438);
    private static readonly Color _litGlass = new(0xFFC873);
    private static readonly Color _iron = new(0x4B4744);

    /// <summary>
    /// One stream serves the whole object in a fixed order: the tint of the paint, that of the
    /// trim, then whatever the makers draw. An extra draw early on shifts the results of the later
    /// ones.
    /// </summary>
    private readonly RandomSource _random;
    /// <summary>
    /// Its Shade function multiplies brightness by height and direction: a wall at y = 1 gets 0.72
    /// + 0.3 / 2 = 0.87, and a face that points down there gets 0.87 * 0.7 = 0.61.
    /// </summary>
    private readonly MeshBuilder _mesh;
    private readonly Color _paint;
    private readonly Color _trim;
    /// <summary>
    /// Full extents along x, y and z, with the origin on the ground in the middle. A crate 1.3 m
    /// high therefore gets a collider centred at y = 0.65.
    /// </summary>
    private readonly float _width;
    private readonly float _height;
    private readonly float _length;

    /// <summary>With <paramref name="blank"/>, only colliders are built.</summary>
    public SceneryKit(SceneryDesign design, bool coarse = false, bool far = false, bool blank = false)
    {
        _random = new RandomSource((ulong)design.Seed + 1);
        // Only the colours come from the table here; the dimensions are those that the design
        // measures.
        var (_, _, _, paint, trim) = Usual(design.Type);
        var size = design.Measure();
        (_width, _height, _length) = (size.X, size.Y, size.Z);
        // A colour that parses is used exactly as given; otherwise the table's colour is tinted at
        // random. The random source must already exist, and a design with its own paint skips that
        // draw, which moves the trim and the makers to earlier numbers of the stream.
        _paint = Color.TryParse(design.Paint, out var own) ? own : Vary(new Color(paint));
        _trim = Color.TryParse(design.Trim, out own) ? own : Vary(new Color(trim));
        // Baked ambient occlusion: walls darken towards the ground.
        _mesh = new MeshBuilder
        {
            Coarse = coarse,
            Tolerance = far ? Hand : 0,
            Blank = blank,
            Bevel = 0.04f,
            Color = _paint,
            Shade = (place, normal) => Maths.Lerp(0.72f, 1.02f, place.Y / 2) * (normal.Y < -0.3f ? 0.7f : 1),
        };
        // Lower than a gun, or open at its height.
        Layer = design.Type is Kind.LowWall or Kind.Sandbags or Kind.Barrier or Kind.Crate or Kind.Barrel or Kind.Fence or Kind.Well
            or Kind.Stall or Kind.Signpost or Kind.WaterTower or Kind.Platform || (design.Type == Kind.Boat && !IsShip)
            ? Layers.ShortWall
            : Layers.Wall;
        OcclusionFade = design.Type is Kind.Tree or Kind.Pine or Kind.DeadTree or Kind.Bush or Kind.Reeds or Kind.LampPost or Kind.Signpost
            or Kind.Stall
            or Kind.Crane
            ? OcclusionFade.Close
            : OcclusionFade.Between;
        // Must stay last: the makers need the sizes, colours and mesh assigned above. The collider
        // lists exist already, because property initialisers run before the constructor's body.
        Build(design.Type);
    }

    /// <summary>Small boats lie ashore, ships in the water.</summary>
    private bool IsShip => _length > 10;

    public MeshBuilder Mesh => _mesh;

    /// <summary>A part that rotates around <see cref="Hub"/>, or null.</summary>
    public MeshBuilder? Wheel { get; private set; }

    /// <summary>
    /// Stays at zero unless a maker sets it, so it has a meaning only when Wheel isn't null.
    /// </summary>
    public Vector3 Hub { get; private set; }

    /// <summary>Collider boxes. They stop tanks, and shells as well unless <see cref="Layer"/> is that of short walls.</summary>
    public List<Block> Solids { get; } = [];

    /// <summary>Collider boxes that stop only cameras, above tanks and shells, with their angles.</summary>
    public List<(Block Block, Vector3 Angles)> Roofs { get; } = [];

    /// <summary>
    /// Boats depend on their length: the usual one of 5.6 m counts as a short wall, one longer than
    /// 10 m as a full wall. The length must be known before this is set.
    /// </summary>
    public int Layer { get; }

    /// <summary>Thin or open objects don't push the camera away, so they fade close to it, too.</summary>
    public OcclusionFade OcclusionFade { get; }

    /// <summary>
    /// The pattern is there to take the tuple apart within one expression. It matches any tuple, so
    /// the default branch is never reached.
    /// </summary>
    public static Vector3 UsualSize(Kind type) => Usual(type) is var (width, height, length, _, _) ? new(width, height, length) : default;

    /// <summary>
    /// Size in metres, then paint and trim as RGB. Haystack has no row of its own and gets the last
    /// one, as would any kind that is added without a row.
    /// </summary>
    private static (float Width, float Height, float Length, uint Paint, uint Trim) Usual(Kind type) => type switch
    {
        Kind.House => (7, 3.4f, 9, 0xB3A083, 0x7B4636),
        Kind.Barn => (9, 4.4f, 13, 0x7A4C3A, 0x5B5550),
        Kind.Church => (8, 6, 15, 0xBDB09A, 0x4F5358),
        Kind.Ruin => (8, 3.6f, 9, 0x9C8B74, 0x6E5540),
        Kind.Wall => (0.7f, 3, 8, 0x8F8774, 0x7A7365),
        Kind.LowWall => (0.6f, 1.1f, 6, 0x8F8774, 0x7A7365),
        Kind.Sandbags => (1.1f, 1, 4, 0x8C7F5F, 0x776C52),
        Kind.Barrier => (1.8f, 1.6f, 1.8f, 0x6B4B3C, 0x4B4744),
        Kind.Crate => (1.3f, 1.3f, 1.3f, 0x8A6D4B, 0x6A5138),
        Kind.Crates => (2.8f, 2.7f, 2.8f, 0x8A6D4B, 0x6A5138),
        Kind.Barrel => (0.8f, 1.15f, 0.8f, 0x5D6B5B, 0x4B4744),
        Kind.Fence => (0.2f, 1.2f, 6, 0x77624B, 0x5F4D3B),
        Kind.Tree => (5, 7.5f, 5, 0x5F6B38, 0x5A4636),
        Kind.Pine => (3.8f, 9, 3.8f, 0x3F5238, 0x513F31),
        Kind.Bush => (1.8f, 1.3f, 1.8f, 0x66703C, 0x5A4636),
        Kind.Rock => (3, 2.4f, 3, 0x7F7B70, 0x7F7B70),
        Kind.Well => (1.9f, 2.6f, 1.9f, 0x8B8577, 0x6E4535),
        Kind.LampPost => (0.3f, 4.6f, 0.3f, 0x3C3F40, 0xFFC873),
        Kind.Windmill => (6, 10, 6, 0xB9AC93, 0x6A4A3A),
        Kind.Cart => (1.9f, 1.9f, 3.2f, 0x7A5F43, 0xB59A55),
        Kind.Hedge => (1.8f, 2.1f, 5, 0x5B6634, 0x6B5B41),
        Kind.HayBale => (1.7f, 1.7f, 1.5f, 0xB89C58, 0x9A8348),
        Kind.Woodpile => (1.2f, 1.7f, 4, 0x8D6F4E, 0xB8976B),
        Kind.Stall => (3.4f, 2.5f, 2.2f, 0x7A5F43, 0x9C4636),
        Kind.Signpost => (0.3f, 2.4f, 0.3f, 0x6E5540, 0xB0A284),
        Kind.Reeds => (1.4f, 1.2f, 1.4f, 0x8A8448, 0x6B5A33),
        Kind.Cliff => (4, 6, 8, 0x8C8272, 0x7B7264),
        Kind.Gravel => (8, 3.4f, 8, 0x9A8D78, 0x8A7D69),
        Kind.Container => (2.6f, 2.7f, 6.5f, 0x7A4436, 0x5E3A30),
        Kind.Crane => (7, 15, 7, 0xA5713A, 0x4B4744),
        Kind.Wagon => (3, 3.7f, 11, 0x6B4A3A, 0x3F3C3A),
        Kind.WaterTower => (4.6f, 9, 4.6f, 0x76604C, 0x4B4744),
        Kind.Boat => (2.2f, 1.1f, 5.6f, 0x5D6E73, 0xA08A68),
        Kind.Truck => (2.6f, 2.7f, 6.6f, 0x6F6A4C, 0x3F3C3A),
        Kind.Pipes => (3.2f, 2.6f, 6, 0x8B8B84, 0x6E6E68),
        Kind.DeadTree => (4, 6, 4, 0x7A6C5C, 0x7A6C5C),
        Kind.Platform => (4, 0.9f, 10, 0x8E897D, 0xA59F90),
        _ => (2.6f, 2.2f, 2.6f, 0xB59A55, 0x9A8348),
    };

    /// <summary>
    /// Draws one new factor per call, up to 7 percent darker or lighter, so paint and trim differ
    /// independently.
    /// </summary>
    private Color Vary(Color color) => MeshBuilder.Scale(color, _random.Range(0.93f, 1.07f));

    /// <summary>
    /// A kind without a case here raises no error: it ends up with an empty mesh and no colliders.
    /// A new kind needs a case here and, unless the last row suits it, a row in Usual.
    /// </summary>
    private void Build(Kind type)
    {
        switch (type)
        {
            case Kind.House: MakeHouse(); break;
            case Kind.Barn: MakeBarn(); break;
            case Kind.Church: MakeChurch(); break;
            case Kind.Ruin: MakeRuin(); break;
            // One maker serves both; they differ in size and in the layer set by the constructor.
            case Kind.Wall or Kind.LowWall: MakeWall(); break;
            case Kind.Sandbags: MakeSandbags(); break;
            case Kind.Barrier: MakeBarrier(); break;
            // The maker is given only the width, whereas the collider uses all three dimensions.
            case Kind.Crate: MakeCrate(new(0, 0, 0), _width, 0); StopAll(); break;
            case Kind.Crates: MakeCrates(); break;
            case Kind.Barrel: MakeBarrel(); break;
            case Kind.Fence: MakeFence(); break;
            case Kind.Tree: MakeTree(); break;
            case Kind.Pine: MakePine(); break;
            case Kind.Bush: MakeBush(); break;
            case Kind.Rock: MakeRock(); break;
            case Kind.Well: MakeWell(); break;
            case Kind.LampPost: MakeLampPost(); break;
            case Kind.Haystack: MakeHaystack(); break;
            case Kind.Windmill: MakeWindmill(); break;
            case Kind.Cart: MakeCart(); break;
            case Kind.Hedge: MakeHedge(); break;
            case Kind.HayBale: MakeHayBale(); break;
            case Kind.Woodpile: MakeWoodpile(); break;
            case Kind.Stall: MakeStall(); break;
            case Kind.Signpost: MakeSignpost(); break;
            case Kind.Reeds: MakeReeds(); break;
            case Kind.Cliff: MakeCliff(); break;
            case Kind.Gravel: MakeGravel(); break;
            case Kind.Container: MakeContainer(); break;
            case Kind.Crane: MakeCrane(); break;
            case Kind.Wagon: MakeWagon(); break;
            case Kind.WaterTower: MakeWaterTower(); break;
            case Kind.Boat: MakeBoat(); break;
            case Kind.Truck: MakeTruck(); break;
            case Kind.Pipes: MakePipes(); break;
            case Kind.DeadTree: MakeDeadTree(); break;
            case Kind.Platform: MakePlatform(); break;
        }
    }

    /// <summary>One collider around everything, its width and length scaled by <paramref name="part"/>.</summary>
    private void StopAll(float part = 1) => Solids.Add(new Block(new(0, _height / 2, 0), new(_width * part, _height, _length * part)));

    private MeshBuilder At(float x, float y, float z) => _mesh.At(x, y, z);

    /// <summary>A collider box in the object's coordinates.</summary>
    internal readonly record struct Block(Vector3 Center, Vector3 Size);
}
