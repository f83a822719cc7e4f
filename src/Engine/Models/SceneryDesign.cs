namespace Duskroll.Engine.Models;

/// A thing on a map that is no tank, as map makers write it. It stands on its object's origin; its sizes are metres, and 0
/// takes the kind's own. The same numbers always give the same thing; another seed gives a sibling.
public sealed class SceneryDesign
{
    public Kind Type;

    public float Width;
    public float Height;

    /// Along z.
    public float Length;

    public int Seed;

    /// The main colour as #RRGGBB, empty for the kind's own.
    public string Paint = "";

    /// The colour of roofs and other second parts.
    public string Trim = "";

    /// Width, height and length as it will be built.
    public Vector3 Measure()
    {
        var usual = SceneryKit.UsualSize(Type);
        return new Vector3(Width > 0 ? Width : usual.X, Height > 0 ? Height : usual.Y, Length > 0 ? Length : usual.Z);
    }

    public enum Kind
    {
        /// A dwelling with a gabled roof, door, windows and chimney.
        House,
        /// Tall, of boards, with a wide gate.
        Barn,
        /// A nave with a pointed tower.
        Church,
        /// What is left of a house: broken walls that shells and tanks can't pass.
        Ruin,
        /// A wall of stone, higher than a tank.
        Wall,
        /// A low wall: it stops tanks, but no shells.
        LowWall,
        Sandbags,
        /// Crossed steel beams.
        Barrier,
        Crate,
        Crates,
        Barrel,
        Fence,
        Tree,
        Pine,
        /// Can be driven through.
        Bush,
        Rock,
        Well,
        LampPost,
        Haystack,
        /// A round tower with four sails.
        Windmill,
        /// Two wheels and a load of hay.
        Cart,
        /// An earth bank with shrubs on it: tanks and shells stay outside.
        Hedge,
        /// A round bale that shells don't get through.
        HayBale,
        Woodpile,
        /// A table with goods under a cloth roof.
        Stall,
        Signpost,
        /// Can be driven through.
        Reeds,
        /// A face of broken rock, to be set end to end.
        Cliff,
        /// A heap of gravel; shells don't get through.
        Gravel,
        /// A steel box of the kind that ships carry.
        Container,
        /// A tall gantry with a jib.
        Crane,
        /// A goods wagon.
        Wagon,
        /// A tank on four legs; tanks can't pass below, shells can.
        WaterTower,
        /// A small vessel that was pulled ashore.
        Boat,
        /// A lorry with an open bed.
        Truck,
        /// Big tubes in a stack.
        Pipes,
        /// A tree that died long ago.
        DeadTree,
        /// Steps up to a long low floor of stone: it stops tanks, but no shells.
        Platform,
    }
}
