namespace Duskroll.Engine.Models;

/// <summary>A thing on a map that is no tank, as map makers write it. It stands on its object's origin; its sizes are metres, and 0
/// takes the kind's own. The same numbers always give the same thing; another seed gives a sibling.</summary>
public sealed class SceneryDesign
{
    public Kind Type;

    public float Width;
    public float Height;

    /// <summary>Along z.</summary>
    public float Length;

    public int Seed;

    /// <summary>The main colour as #RRGGBB, empty for the kind's own.</summary>
    public string Paint = "";

    /// <summary>The colour of roofs and other second parts.</summary>
    public string Trim = "";

    /// <summary>Width, height and length as it will be built.</summary>
    public Vector3 Measure()
    {
        var usual = SceneryKit.UsualSize(Type);
        return new Vector3(Width > 0 ? Width : usual.X, Height > 0 ? Height : usual.Y, Length > 0 ? Length : usual.Z);
    }

    public enum Kind
    {
        /// <summary>A dwelling with a gabled roof, door, windows and chimney.</summary>
        House,
        /// <summary>Tall, of boards, with a wide gate.</summary>
        Barn,
        /// <summary>A nave with a pointed tower.</summary>
        Church,
        /// <summary>What is left of a house: broken walls that shells and tanks can't pass.</summary>
        Ruin,
        /// <summary>A wall of stone, higher than a tank.</summary>
        Wall,
        /// <summary>A low wall: it stops tanks, but no shells.</summary>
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
        /// <summary>Can be driven through.</summary>
        Bush,
        Rock,
        Well,
        LampPost,
        Haystack,
        /// <summary>A round tower with four sails.</summary>
        Windmill,
        /// <summary>Two wheels and a load of hay.</summary>
        Cart,
        /// <summary>An earth bank with shrubs on it: tanks and shells stay outside.</summary>
        Hedge,
        /// <summary>A round bale that shells don't get through.</summary>
        HayBale,
        Woodpile,
        /// <summary>A table with goods under a cloth roof.</summary>
        Stall,
        Signpost,
        /// <summary>Can be driven through.</summary>
        Reeds,
        /// <summary>A face of broken rock, to be set end to end.</summary>
        Cliff,
        /// <summary>A heap of gravel; shells don't get through.</summary>
        Gravel,
        /// <summary>A steel box of the kind that ships carry.</summary>
        Container,
        /// <summary>A tall gantry with a jib.</summary>
        Crane,
        /// <summary>A goods wagon.</summary>
        Wagon,
        /// <summary>A tank on four legs; tanks can't pass below, shells can.</summary>
        WaterTower,
        /// <summary>A small vessel that was pulled ashore.</summary>
        Boat,
        /// <summary>A lorry with an open bed.</summary>
        Truck,
        /// <summary>Big tubes in a stack.</summary>
        Pipes,
        /// <summary>A tree that died long ago.</summary>
        DeadTree,
        /// <summary>Steps up to a long low floor of stone: it stops tanks, but no shells.</summary>
        Platform,
    }
}
