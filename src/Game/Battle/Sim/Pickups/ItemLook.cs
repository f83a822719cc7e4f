using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>What players see of an item. The item switches the parts.</summary>
public class ItemLook : Component
{
    /// <summary>What it comes down with.</summary>
    public required SceneObject SpawnerObject { get; init; }

    /// <summary>Shows from afar that it lies there.</summary>
    public required SceneObject HighlightEffect { get; init; }

    /// <summary>What is left for a moment where it was taken.</summary>
    public required Template PickedUpFeedback { get; init; }

    public static string TemplateOf(ItemType type) => $"Pickups/{type}";
}
