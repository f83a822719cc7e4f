namespace Duskroll.Engine.Models;

/// <summary>An object on a map, as map files describe it. Stands on its origin. Sizes are in metres; 0 means the kind's default. The same
/// values always give the same mesh; another seed gives a variation.</summary>
public sealed class SceneryDesign
{
    public Kind Type;

    public float Width;
    public float Height;

    /// <summary>Along z.</summary>
    public float Length;

    public int Seed;

    /// <summary>Main colour as #RRGGBB; empty for the kind's default.</summary>
    public string Paint = "";

    /// <summary>Colour of roofs and other secondary parts.</summary>
    public string Trim = "";

    /// <summary>Width, height and length, with defaults filled in.</summary>
    public Vector3 Measure()
    {
        var usual = SceneryKit.UsualSize(Type);
        return new Vector3(Width > 0 ? Width : usual.X, Height > 0 ? Height : usual.Y, Length > 0 ? Length : usual.Z);
    }

    public enum Kind
    {
        /// <summary>A house with a gabled roof, door, windows and chimney.</summary>
        House,
        /// <summary>Tall and wooden, with a wide gate.</summary>
        Barn,
        /// <summary>A nave with a pointed tower.</summary>
        Church,
        /// <summary>Broken walls of a house, which stop shells and tanks.</summary>
        Ruin,
        /// <summary>A stone wall, higher than a tank.</summary>
        Wall,
        /// <summary>Stops tanks, but no shells.</summary>
        LowWall,
        Sandbags,
        /// <summary>Crossed steel beams.</summary>
        Barrier,
        Crate,
        Crates,
        Barrel,
        Fence,
        Tree,
        Pine,
        /// <summary>Stops neither tanks nor shells.</summary>
        Bush,
        Rock,
        Well,
        LampPost,
        Haystack,
        /// <summary>A round tower with four sails.</summary>
        Windmill,
        /// <summary>Two-wheeled, with a load of hay.</summary>
        Cart,
        /// <summary>An earth bank with shrubs, which stops tanks and shells.</summary>
        Hedge,
        /// <summary>A round bale, which stops shells.</summary>
        HayBale,
        Woodpile,
        /// <summary>A table with goods under a canopy.</summary>
        Stall,
        Signpost,
        /// <summary>Stops neither tanks nor shells.</summary>
        Reeds,
        /// <summary>A rock face, to be placed end to end.</summary>
        Cliff,
        /// <summary>A heap, which stops shells.</summary>
        Gravel,
        /// <summary>A shipping container.</summary>
        Container,
        /// <summary>A tall gantry with a jib.</summary>
        Crane,
        /// <summary>A goods wagon.</summary>
        Wagon,
        /// <summary>A tank on four legs; stops tanks, but no shells.</summary>
        WaterTower,
        /// <summary>A small boat ashore; longer than ten metres, a ship in the water.</summary>
        Boat,
        /// <summary>A lorry with an open bed.</summary>
        Truck,
        /// <summary>A stack of large pipes.</summary>
        Pipes,
        DeadTree,
        /// <summary>A long low stone floor with steps; stops tanks, but no shells.</summary>
        Platform,
    }
}
