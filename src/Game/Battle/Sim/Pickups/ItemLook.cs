using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

/// What players see of an item. The item switches the parts.
public class ItemLook : Component
{
    /// What it comes down with.
    public required SceneObject SpawnerObject { get; init; }

    /// Shows from afar that it lies there.
    public required SceneObject HighlightEffect { get; init; }

    /// What is left for a moment where it was taken.
    public required Template PickedUpFeedback { get; init; }

    public static string TemplateOf(ItemType type) => $"Pickups/{type}";
}
